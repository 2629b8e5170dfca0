#include "driver/WayHome.h"

#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/UserController/User.h"
#include "driver/Commands.h"
#include "driver/Failure.h"
#include "driver/Farm.h"
#include "driver/Game.h"
#include "driver/Pupil.h"
#include "driver/Screen.h"

#include <cstdio>

namespace driver {

// Enough for all of the opening.
static constexpr int kMostTries = 200;
static constexpr double kPauseSeconds = 0.7;
// The next window or lesson may come a moment after the last.
static constexpr double kQuietSeconds = 1.5;

// Empty for nothing.
static std::string whatKeepsHim() {
    if (!farm::isLoaded()) return "the farm does not load";
    if (isLessonRunning())
        return "the lessons stand still at step " + std::to_string(user().getTutorialStep());
    if (screen::windows().size() > 1) return screen::topWindow() + " can't be left";
    if (!user().getIsUserFarm()) return "the visit does not end";
    const MainMap& map = *MainMap::instance();
    if (SowingFan::existing()) return "the fan stays open";
    if (map.getCurSessionMovingObject()) return "an object stays lifted";
    if (map.getLockMapClicking()) return "the map takes no touches";
    if (!map.getLockMapScrollingTargets().empty()) return "the map can't be scrolled";
    if (!screen::findButton("btn_shop")) return "the shop can't be opened";
    return "";
}

std::string WayHome::wayOutOf(const std::string& window) {
    if (window == "ConfirmClosingGame") return "key back";
    Moves ways{"key back"};
    if (screen::findButton("btn_close_window")) ways.push_back("try press btn_close_window");
    // One that has no such button asks for a choice, or for a tap anywhere.
    if (ways.size() == 1 || window == "FortuneWindow") {
        for (const screen::Button& button : screen::buttons())
            ways.push_back("tap " + wordsFor(button.centre));
        ways.push_back("tap 5 160");
    }
    return ways[triesByWindow_[window]++ % ways.size()];
}

Moves WayHome::nextMoves() {
    const std::string window = screen::topWindow();
    // The tutor's words keep the key from the windows below them.
    if (window == "TutorialBubble" || window == "TutorialDemoWindow") return movesForLesson();
    if (window == "TutorialMan" && screen::hasWindow("ConfirmClosingGame")) return {"key back"};
    if (isLessonRunning() && farm::isLoaded() && window != "Alerts") return movesForLesson();
    if (screen::windows().size() > 1) return {wayOutOf(window)};
    triesByWindow_.clear();
    if (!farm::isLoaded()) return {};
    if (SowingFan::existing()) return {"key back"};
    if (MainMap::instance()->getCurSessionMovingObject()) return {"tap 5 160"};
    return user().getIsUserFarm() ? Moves() : Moves{"try press btn_back_to_home"};
}

static void walkHome(Game& game, double quietSeconds, bool tellsMoves) {
    WayHome way;
    for (int tries = 0; game.waitUntil([] { return !whatKeepsHim().empty(); }, quietSeconds); ++tries) {
        if (tries == kMostTries) throw Failure("there is no way home: " + whatKeepsHim());
        for (const std::string& move : way.nextMoves()) {
            if (tellsMoves) std::fprintf(stderr, "going home: %s\n", move.c_str());
            perform(game, move);
        }
        game.wait(kPauseSeconds);
    }
}

void goHome(Game& game) { walkHome(game, kQuietSeconds, true); }

void clearView(Game& game) { walkHome(game, 0, false); }

}
