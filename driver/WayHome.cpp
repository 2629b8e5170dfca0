/*
 * Plays moves until nothing stands between the player and the free view of his farm. The function
 * whatKeepsHim both tells whether he has arrived and words the failure if he never does; walkHome
 * asks it, then plays what WayHome::nextMoves gives for the present obstacle, and repeats. After
 * that walk, goHome tries out a few taps and has the view freed again after each, while clearView
 * does the walk alone.
 */
#include "driver/WayHome.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/UserController/User.h"
#include "driver/Commands.h"
#include "driver/Failure.h"
#include "driver/Farm.h"
#include "driver/Game.h"
#include "driver/Map.h"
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
    // The first obstacle that holds is the one named, so the order decides what a failure says.
    if (!farm::isLoaded()) return "the farm does not load";
    if (isLessonRunning())
        return "the lessons stand still at step " + std::to_string(user().getTutorialStep());
    // The free view counts as one window itself.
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
    // Gets the key alone, as going through the ways below would in time tap each of its buttons.
    if (window == "ConfirmClosingGame") return "key back";
    Moves ways{"key back"};
    if (screen::findButton("btn_close_window")) ways.push_back("try press btn_close_window");
    // One that has no such button asks for a choice, or for a tap anywhere.
    if (ways.size() == 1 || window == "FortuneWindow") {
        for (const screen::Button& button : screen::buttons())
            ways.push_back("tap " + wordsFor(button.centre));
        ways.push_back("tap 5 160");
    }
    // Each try in the same window takes the next way, and after the last it begins again: with 3
    // ways, tries 0 to 3 take ways 0, 1, 2 and 0. The list is built anew each time, so its length
    // may differ between tries.
    return ways[triesByWindow_[window]++ % ways.size()];
}

Moves WayHome::nextMoves() {
    const std::string window = screen::topWindow();
    // The tutor's words keep the key from the windows below them.
    if (window == "TutorialBubble" || window == "TutorialDemoWindow") return movesForLesson();
    // Has to come before the test for a lesson, which would otherwise choose the moves while one
    // is running.
    if (window == "TutorialMan" && screen::hasWindow("ConfirmClosingGame")) return {"key back"};
    if (isLessonRunning() && farm::isLoaded() && window != "Alerts") return movesForLesson();
    if (screen::windows().size() > 1) return {wayOutOf(window)};
    // All windows are left, so each starts with its first way if it comes back.
    triesByWindow_.clear();
    if (!farm::isLoaded()) return {};
    if (SowingFan::existing()) return {"key back"};
    if (MainMap::instance()->getCurSessionMovingObject()) return {"tap 5 160"};
    // Nothing is played on his own farm either: a locked map, for one, can only be waited for.
    return user().getIsUserFarm() ? Moves() : Moves{"try press btn_back_to_home"};
}

static void walkHome(Game& game, double quietSeconds, bool tellsMoves) {
    WayHome way;
    // Ends once no obstacle has shown for quietSeconds; one that comes up within that time starts
    // another round.
    for (int tries = 0; game.waitUntil([] { return !whatKeepsHim().empty(); }, quietSeconds); ++tries) {
        if (tries == kMostTries) throw Failure("there is no way home: " + whatKeepsHim());
        for (const std::string& move : way.nextMoves()) {
            if (tellsMoves) std::fprintf(stderr, "going home: %s\n", move.c_str());
            perform(game, move);
        }
        game.wait(kPauseSeconds);
    }
}

// Null if there is no bed. Otherwise it is the first one found on the screen or, if none is there,
// the last one among the records.
static std::shared_ptr<MapObjectDataBase> anyBed() {
    std::shared_ptr<MapObjectDataBase> bed;
    for (const auto& [id, record] : *user().getMapObjects()) {
        if (record->typeChoice != "bed") continue;
        bed = record;
        // The view is not to be scrolled if there is one on the screen.
        const BaseMapObject* const object = MapController::instance()->getObjectFromContainer(id);
        if (object && screen::placeOf(*object)) break;
    }
    return bed;
}

// Something else may come at the moment in which he taps.
static void tryOut(Game& game, const std::string& what, const std::function<void()>& tap,
                   const std::function<bool()>& hasAnswered) {
    for (int tries = 0; tries < 3; ++tries) {
        tap();
        const bool isFine = game.waitUntil(hasAnswered, kQuietSeconds);
        // Runs after a failed try too, so that the next begins with a free view. The result is
        // taken before it, as the walk closes what the tap has opened.
        walkHome(game, 0, false);
        if (isFine) return;
    }
    throw Failure(what + " does not answer");
}

static void tryOutFarm(Game& game) {
    const auto button = [&game](const char* name) {
        return [&game, name] { perform(game, std::string("try press ") + name); };
    };
    const auto window = [](const char* name) { return [name] { return screen::hasWindow(name); }; };
    tryOut(game, "the shop", button("btn_shop"), window("Shop"));
    tryOut(game, "the settings' button", button("btn_settings"), window("NewSettings"));
    // A farm without a bed passes; this part is just left out.
    const auto bed = anyBed();
    if (!bed) return;
    // The bed's place is looked up within the tap, so each try finds it anew.
    tryOut(
        game, "a bed", [&] { game.tap(map::reachObject(game, *bed)); },
        [] { return SowingFan::existing() || GrowProgress::existing(); });
}

void goHome(Game& game) {
    walkHome(game, kQuietSeconds, true);
    tryOutFarm(game);
}

void clearView(Game& game) { walkHome(game, 0, false); }

}
