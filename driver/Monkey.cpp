#include "driver/Monkey.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/UserController/User.h"
#include "driver/Commands.h"
#include "driver/Cover.h"
#include "driver/Failure.h"
#include "driver/Farm.h"
#include "driver/Game.h"
#include "driver/Pupil.h"
#include "driver/Reports.h"
#include "driver/Screen.h"
#include "driver/WayHome.h"
#include "engine/director/Director.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <map>
#include <random>
#include <set>
#include <string>
#include <vector>

namespace driver {

// Most of what is made to happen comes whether or not the level allows it.
static constexpr int kLevelOfAllCallers = 20;
static constexpr double kSlidingSeconds = 0.5;
static constexpr float kWidestButton = 100; // pixels

namespace {

// It is curious: it prefers what it has tried least, and tires of a window in which it has been long.
class Monkey {
public:
    explicit Monkey(unsigned seed) : random_(seed) {}

    Moves nextMoves();
    // In a window little is under way: it leaves most of them.
    Moves nextMovesToDeed();
    // Ends with something that the very next moment may undo.
    Moves deed();
    std::string nextPause() { return "wait " + oneOf({"0", "0.1", "0.1", "0.3", "0.6", "1"}); }
    std::string whereItHasBeen() const;

private:
    // The generator's numbers are the same everywhere; those of the standard distributions are not.
    std::size_t below(std::size_t limit) { return random_() % limit; }
    bool inPercent(std::size_t percent) { return below(100) < percent; }
    std::string oneOf(const std::vector<std::string>& choices) { return choices[below(choices.size())]; }
    // The index of the least tried among a few that are drawn.
    std::size_t leastTried(const std::vector<std::string>& names);

    std::string anywhere();
    std::string anyButton();
    std::string anyObjectInView();
    std::string gesture();
    std::string surprise();
    std::string tapOnAnyKindOfObject();
    std::string useOfFan(const SowingFan& fan);

    std::mt19937 random_;
    // One that is let loose again remembers.
    static inline std::map<std::string, std::size_t> tries_;         // by a button's or a kind's name
    static inline std::map<std::string, std::size_t> movesByWindow_; // the top one
    WayHome wayHome_;
};

}

static std::string placeOfObject(const nlohmann::json& object) {
    return object.at("x").dump() + " " + object.at("y").dump();
}

std::size_t Monkey::leastTried(const std::vector<std::string>& names) {
    std::size_t best = below(names.size());
    for (int draws = 2; draws > 0; --draws) {
        const std::size_t other = below(names.size());
        if (tries_[names[other]] < tries_[names[best]]) best = other;
    }
    ++tries_[names[best]];
    return best;
}

std::string Monkey::anywhere() {
    const engine::Size size = engine::Director::instance().getWindowSizeInPixels();
    const auto x = static_cast<float>(below(static_cast<std::size_t>(size.width)));
    const auto y = static_cast<float>(below(static_cast<std::size_t>(size.height)));
    return wordsFor({x, y});
}

std::string Monkey::anyButton() {
    const std::vector<screen::Button> buttons = screen::buttons();
    if (buttons.empty()) return anywhere();
    const std::string window = screen::topWindow();
    std::vector<std::string> names;
    for (const screen::Button& button : buttons)
        names.push_back(window + " " + (button.pictures.empty() ? "" : button.pictures.back()));
    return wordsFor(buttons[leastTried(names)].centre);
}

std::string Monkey::anyObjectInView() {
    const nlohmann::json objects = farm::objectsOnScreen();
    return objects.empty() ? anywhere() : placeOfObject(objects[below(objects.size())]);
}

std::string Monkey::gesture() {
    const bool isOnMap = screen::windows().size() == 1 && inPercent(50);
    const std::string place = inPercent(12) ? anywhere() : isOnMap ? anyObjectInView() : anyButton();
    // What the shop sells is dragged out of it.
    if (inPercent(isOnMap || screen::topWindow() == "Shop" ? 35 : 10)) {
        const std::string end = inPercent(40) ? anyObjectInView() : anywhere();
        return "drag " + place + " " + end + " " + oneOf({"0.1", "0.5"});
    }
    if (inPercent(isOnMap ? 30 : 6)) return "hold " + place + " " + oneOf({"0.5", "1.5"});
    return "tap " + place;
}

// The last seconds before night or day is due.
static std::string skipToTheEdgeOfTheDay() {
    return "skip " + std::to_string(std::max(0, user().getTimeBeforeDayChange() - 2));
}

std::string Monkey::surprise() {
    if (inPercent(10) && farm::isLoaded()) return skipToTheEdgeOfTheDay();
    if (inPercent(45)) return "skip " + oneOf({"10", "120", "120", "1800", "1800", "14400", "90000"});
    if (inPercent(40)) return oneOf({"key menu", "key enter", "key erase", "type Oo <b>&"});
    if (inPercent(25)) {
        const std::string centre = anywhere();
        return "pinch " + centre + " " + oneOf({"0.6", "1.5"});
    }
    // The opening counts on what a new farm has, and the server leaves such a farm alone.
    if (!farm::isLoaded() || isLessonRunning()) return "wait 2";
    if (inPercent(25) || user().getLevel() < kLevelOfAllCallers) return "try happen levelUp";
    return "try happen " +
           oneOf({"chestDrop", "collectionItemDrop", "newCollectionItemGift", "newCollectionThank",
                  "newFortune", "newRain", "resourceDrop", "marketSale", "newGuest", "newWish"});
}

// The only market is found as soon as one of a hundred trees.
std::string Monkey::tapOnAnyKindOfObject() {
    std::map<std::string, std::vector<std::string>> tapsByKind;
    std::map<int, int> counts;
    for (const auto& [id, record] : *user().getMapObjects()) {
        const int artikulId = record->getArtikulId();
        tapsByKind[record->typeChoice].push_back("try tap-object " + std::to_string(artikulId) + " #" +
                                                 std::to_string(++counts[artikulId]));
    }
    if (tapsByKind.empty()) return gesture();
    std::vector<std::string> kinds;
    for (const auto& [kind, taps] : tapsByKind) kinds.push_back(kind);
    return oneOf(tapsByKind[kinds[leastTried(kinds)]]);
}

std::string Monkey::useOfFan(const SowingFan& fan) {
    const std::vector<SowingButton*> items = fan.getItems();
    const auto place = items.empty() ? std::nullopt : screen::placeOf(*items[below(items.size())]);
    if (!place) return gesture();
    if (inPercent(30)) return "tap " + wordsFor(*place);
    for (const nlohmann::json& object : farm::objectsOnScreen()) {
        if (object.at("id") == fan.getCurrentObjectId())
            return "drag " + wordsFor(*place) + " " + placeOfObject(object) + " 0.3";
    }
    return gesture();
}

Moves Monkey::nextMoves() {
    const std::string window = screen::topWindow();
    const std::size_t movesHere = ++movesByWindow_[window];
    // A game that has ended shows no more faults.
    if (screen::hasWindow("ConfirmClosingGame")) return wayHome_.nextMoves();
    if (inPercent(3)) return {"key back"};
    if (inPercent(7)) return {surprise()};
    if (window == "LoadingScreen") return {gesture(), "wait 1"};

    const bool isCovered = screen::windows().size() > 1;
    const bool isAway = farm::isLoaded() && !user().getIsUserFarm();
    const std::size_t weariness = isLessonRunning() ? 50
                                  : isCovered       ? std::min<std::size_t>(movesHere, 35)
                                  : isAway          ? 8
                                                    : 0;
    if (inPercent(weariness)) return wayHome_.nextMoves();
    if (isCovered || !farm::isLoaded()) return {gesture()};
    if (SowingFan::existing() && inPercent(70)) return {useOfFan(*SowingFan::existing())};
    if (inPercent(55)) return {tapOnAnyKindOfObject(), "wait 0.3"};
    return {gesture()};
}

static std::string cellOf(const MapObjectDataBase& record) { return wordsFor(record.getPosition()); }

Moves Monkey::nextMovesToDeed() {
    const bool isCovered = farm::isLoaded() && !isLessonRunning() && screen::windows().size() > 1;
    return isCovered && inPercent(90) ? wayHome_.nextMoves() : Moves();
}

Moves Monkey::deed() {
    if (screen::hasWindow("ConfirmClosingGame")) return wayHome_.nextMoves();
    if (!farm::isLoaded() || isLessonRunning() || screen::windows().size() > 1) return {gesture()};
    if (!user().getIsUserFarm()) return {"try happen levelUp"};
    std::vector<std::string> beds;
    std::vector<std::string> movables;
    for (const auto& [id, record] : *user().getMapObjects()) {
        if (record->typeChoice == "bed") beds.push_back(cellOf(*record));
        if (record->canMove()) movables.push_back(cellOf(*record));
    }
    if (beds.empty()) return {gesture()};
    const std::string bed = oneOf(beds);
    const std::string lifted = oneOf(movables);
    const std::vector<Moves> deeds = {
        {"try tap-cell " + bed, "try stroke sickle " + bed, "try tap-cell " + bed, "try stroke wheat " + bed},
        {"try happen newRain", "wait 1", "try carry-cloud " + bed + " 8"},
        {"try hold-cell " + lifted + " 0.9",
         "try drag-cell " + lifted + " " + oneOf(beds) + " " + oneOf(movables)},
        {"visit " + oneOf({"3", "5", "8"}), "wait 3", "try happen levelUp"},
    };
    return deeds[leastTried({"harvest", "rain", "carrying", "level on a visit"})];
}

// What opens by itself must not come over what the player has opened. The thimble game lets a new level in
// between two tries.
static void guardWhatThePlayerDoes(const std::vector<std::string>& before) {
    static const std::set<std::string> uninvited = {"EggsLeagueRewardWindow",
                                                    "FactoryProductionStoppedWindow",
                                                    "LeagueRewardWindow",
                                                    "LevelUp",
                                                    "Rate",
                                                    "Sale"};
    const std::vector<std::string> windows = screen::windows();
    for (std::size_t i = 2; i < windows.size(); ++i) {
        const std::string& below = windows[i - 1];
        if (!uninvited.contains(windows[i]) || below.starts_with("Tutorial") || below == "FortuneWindow" ||
            std::ranges::find(before, windows[i]) != before.end())
            continue;
        throw Failure(windows[i] + " covers " + below);
    }
}

// Beside an open panel he can press these buttons, which show what also comes by itself.
static bool isAskedForBy(const std::string& move) {
    Words words(move);
    const std::string kind = words.next();
    if (kind != "tap" && kind != "hold") return false;
    const engine::Point finger = words.point();
    return std::ranges::any_of(std::array{"red_star", "blue_frame"}, [finger](const char* picture) {
        const auto button = screen::findButton(picture);
        return button && finger.distance(button->centre) < kWidestButton;
    });
}

static void makeMove(Game& game, const std::string& move) {
    std::fprintf(stderr, "monkey: %s\n", move.c_str());
    const std::vector<std::string> windows = screen::windows();
    const bool isAskedFor = windows.size() > 1 && isAskedForBy(move);
    perform(game, move);
    if (!isAskedFor) guardWhatThePlayerDoes(windows);
    // One window may still make way for the next.
    if (!game.waitUntil([] { return whatAnswersBelow().empty(); }, kSlidingSeconds))
        throw Failure(whatAnswersBelow() + " answers below " + screen::topWindow());
}

std::string Monkey::whereItHasBeen() const {
    std::string all;
    for (const auto& [window, moves] : movesByWindow_) all += " " + window + " " + std::to_string(moves);
    return all;
}

void playLikeAMonkey(Game& game, unsigned seed, int count, bool isToBeInterrupted) {
    // The game reports these, though the player has only tapped the grey button of an expansion, or bought
    // the goods for one of several free slots.
    reports::expect("Failed to upgrade barn or silo!");
    reports::expect("Cant sowing!!! (Classes/NotEnoughRes/");
    Monkey monkey(seed);
    for (int step = 0; step < count; ++step) {
        Moves moves = monkey.nextMoves();
        moves.push_back(monkey.nextPause());
        for (const std::string& move : moves) makeMove(game, move);
    }
    if (isToBeInterrupted) {
        for (Moves moves = monkey.nextMovesToDeed(); !moves.empty(); moves = monkey.nextMovesToDeed()) {
            moves.push_back("wait 0.3");
            for (const std::string& move : moves) makeMove(game, move);
        }
        for (const std::string& move : monkey.deed()) makeMove(game, move);
    }
    std::fprintf(stderr, "Its steps by window:%s\n", monkey.whereItHasBeen().c_str());
}

}
