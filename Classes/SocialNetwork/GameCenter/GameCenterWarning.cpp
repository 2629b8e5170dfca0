/*
 * Builds the warning window with its button to the games service, and decides from a stored time
 * whether another one is due. The constructor stores the server's time, which needToShowWarning
 * later compares with the current one, so building the window is what starts the next wait.
 */
#include "Classes/SocialNetwork/GameCenter/GameCenterWarning.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/UserController/ServerTime.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQSettings.h"

static constexpr const char* kLastShownSetting = "last_gamecenter_warning_shown";

static int secondsBetweenWarnings() {
    // Reports the reason and falls back to 2 * 24 * 3600 = 172800 seconds.
    const auto twoDays = [](int line, const char* reason) {
        reportErrorAt("Classes/SocialNetwork/GameCenter/GameCenterWarning", line, "needToShowWarning",
                      reason);
        return 172800;
    };
    const NQ::NQAmfCpp* const settings = DataHolder::instance()->settings;
    if (!settings) return twoDays(56, "NQSettings are NULL");
    if (!settings->isSet("userLoseWarningTime")) return twoDays(59, "userLoseWarningTime is not set");
    const int seconds = settings->at("userLoseWarningTime").intValue();
    // Zero or a negative number would make the warning due again almost at once, so it counts as a
    // wrong setting.
    return seconds > 0 ? seconds : twoDays(66, "userLoseWarningTime is set incorrectly");
}

bool GameCenterWarning::needToShowWarning() {
    const long long lastShown = NQ::NQSettings::instance()->intForKey(kLastShownSetting);
    // The wait has to be exceeded: with 172800, a warning is not due at exactly two days but a
    // second later.
    return serverTime() - lastShown > secondsBetweenWarnings();
}

GameCenterWarning::GameCenterWarning() {
    initWithSize(1150, 628);
    setTitle(phrase("gamecenter_warning_title"));
    const auto [width, height] = innerSize;
    addLabel(this, phrase("gamecenter_warning_text"), Font::Description,
             at(0.175f * width, height / 2 - 7 * frameMargin).whole().anchor(0.5f, 1), 0.6f * width);
    addPicture(batch, "gc_bober.png",
               at(-0.3f * width, height / 2 - 5 * frameMargin).whole().anchor(0.5f, 1));
    const engine::Size body = baseSkin->getContentSize();
    addButton(this, &GameCenterWarning::onOpenGameCenterClick, batch, "btn_create_new_sale.png",
              phrase("gamecenter_go_to_gc"), at(0.165f * body.width, -0.205f * body.height));
    // Counts from the building of the window, whichever way the player leaves it.
    NQ::NQSettings::instance()->setInt(serverTime(), kLastShownSetting);
}

void GameCenterWarning::onOpenGameCenterClick(Node* sender) {
    SocialNetworkPlatform::instance()->openGameCenter();
    clcClose(sender);
}
