/*
 * Gets a game back onto its farm after trouble, by a loop that waits, taps the reconnect button if
 * one shows, and looks whether all seems well. It returns only at the second good look, because a
 * command that tests the link is sent after the first, and throws when the time is up.
 */
#include "driver/Recovery.h"

#include "Classes/Network/ServerConnection.h"
#include "NQ/Localization/Phrase.h"
#include "driver/Clock.h"
#include "driver/Failure.h"
#include "driver/Farm.h"
#include "driver/Game.h"
#include "driver/Screen.h"

#include <chrono>

namespace driver {

static constexpr double kGlanceSeconds = 0.5;

static bool seemsWell() {
    const auto waits = [](const char* window) { return screen::hasWindow(window); };
    return farm::isLoaded() && isAllConfirmed() && !waits("Alerts") && !waits("SilenceAlert") &&
           !waits("LoadingCircle");
}

void recover(Game& game, double seconds) {
    const auto end = clock::now() + std::chrono::duration<double>(seconds);
    bool isLinkTried = false;
    while (clock::now() < end) {
        game.wait(kGlanceSeconds);
        if (const auto button = screen::findButton(phrase("error_reconnect"))) game.tap(button->centre);
        if (!seemsWell()) continue;
        if (isLinkTried) return;
        // The game learns that its link is gone only from a command, as the player's next tap would send one.
        ServerConnection::instance()->markRatingChangeSeen();
        // Set only after a good look, so a link that proves dead needs no second try: the loop
        // goes on until all is well again.
        isLinkTried = true;
    }
    throw Failure("the game does not come back");
}

}
