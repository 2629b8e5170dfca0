/*
 * Runs the real game inside the test process, without network or visible pictures, and works it as
 * a player would. The constructor starts the game; tell() and showCachedFarm() put messages and
 * records into its singletons; use() looks up in a table which map objects and buttons show a
 * damaged key, and taps them. Taps and messages are followed by frames, in which the game reacts
 * to them. The game's state outlives each call, so a window left open would stand before the next
 * tap, and each round of taps closes what it has opened.
 */
#include "tests/damage/DeafGame.h"

#include "Classes/GameApplication/GameApplication.h"
#include "Classes/GameData/ById.h"
#include "Classes/GlobalEvent/GlobalEventController.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/GlobalEventMapObject.h"
#include "Classes/Network/AdminDataLoader.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/ThreadManager/ThreadManager.h"
#include "driver/Screen.h"
#include "engine/director/Director.h"
#include "engine/file/Files.h"
#include "engine/graphics/GlState.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/node/NodeRunner.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <memory>
#include <regex>
#include <set>
#include <typeinfo>
#include <vector>

// These take the place of the GL driver's: nobody looks at the pixels.
void glTexImage2D(GLenum, GLint, GLint, GLsizei, GLsizei, GLint, GLenum, GLenum, const void*) {}
void glClear(GLbitfield) {}
void glDrawArrays(GLenum, GLint, GLsizei) {}
void glDrawElements(GLenum, GLsizei, GLenum, const void*) {}

// The linker leads the game's tasks here. None runs: all of them are for the network.
extern "C" void keepTask(ThreadManager*, Task* task) {
    // The vector is never destroyed, so the tasks stay reachable until the process ends.
    static auto& kept = *new std::vector<Task*>;
    kept.push_back(task);
}
// The linker's --wrap option sends calls of ThreadManager::addTask(Task*) and
// addOneTimeTask(Task*) to these names. A member function gets its object as a hidden first
// argument, so a C function with a ThreadManager* in front fits.
extern "C" [[gnu::alias("keepTask")]] void __wrap__ZN13ThreadManager7addTaskEP4Task(ThreadManager*, Task*);
extern "C" [[gnu::alias("keepTask")]] void __wrap__ZN13ThreadManager14addOneTimeTaskEP4Task(ThreadManager*,
                                                                                            Task*);

namespace {

// Where a player sees what. All three are regular expressions.
struct Place {
    // Searched for in what use() cuts out of a damage's name: "userInfo.orders" for
    // "userInfo.orders.*.money".
    const char* subjects;
    const char* objects;           // by their classes
    const char* buttons = nullptr; // of the heads-up interface, by their pictures
};

// A subject can fit several rows, and each of them is used: "userInfo.level" taps the fields, then
// presses the shop and the star. "^$" fits no class name, which leaves such a row with its buttons
// alone.
const Place kPlaces[] = {
    {"[oO]rder", "OrdersBoard|CarMap"},
    {"newGuest|guests", "NPCMap"},
    {"courier", "Courier"},
    {"[tT]rain", "Train"},
    {"[mM]arket", "MarketMap"},
    {"chest", "ChestMap"},
    {"[fF]ortune", "Thimblerigger"},
    {"[wW]ish", "WishDog"},
    {"[cC]ollection", "CollectionsBoard"},
    {"minigame", "MineMap"},
    {"dailyBonus", "DailyBonus"},
    {"rating", "League", "blue_frame"},
    {"[fF]abric", "BrillianceFactory"},
    {"Tree|objects.tree", "TreeMap"},
    {"objects.bed|[rR]ain|Drop|updateObject|level|exp\\b", "FieldMap"},
    {"objects.yard", "YardMap"},
    {"objects.manufacture|resources", "ManufactureMap"},
    {"objects.(house|decoration)|achievement|statistic", "HouseMap"},
    {"objects.(barn|silo|storage)|userInfo.resources|guestData", "BarnMap|SiloMap"},
    {"expansions", "Expansion"},
    {"friends|[fF]ollow|social", "^$", "btn_friends"},
    {"artikul|level|money", "^$", "btn_shop"},
    {"actions|bank|money", "^$", "btn_plus|star_decor|blue_star|sale"},
    {"userInfo.(name|uid|exp|level|socialid|registerTime)\\b|expChange", "^$", "exp_star"},
};

// Before one of these is tapped, tapObjects() runs 40 frames of 2 s.
constexpr const char* kWalkers = "NPC|CourierMap|Thimblerigger|TrainMap";

// Those that show nothing of the record, and those of the heads-up interface, which may shine through.
constexpr const char* kButtonsToPassOver =
    "close|info|hide|btn_plus|btn_friends|btn_settings|exp_star|ad_chest";

}

static const std::regex& regexOf(const char* pattern) {
    // try_emplace compiles a pattern only when it is new, and a std::map never moves its entries,
    // so the references handed out stay good while it grows.
    static std::map<std::string, std::regex> compiled;
    return compiled.try_emplace(pattern, pattern).first->second;
}

// A pattern may fit anywhere in the text. The class names need that, as typeid gives them with
// their length in front: "11OrdersBoard".
static bool fits(const std::string& text, const char* pattern) {
    return std::regex_search(text, regexOf(pattern));
}

// Few and long ones, of which only the last is drawn.
static void runFrames(int count, float seconds) {
    // Starts at 1 because the Director's frame is the last of the count: runFrames(3, 0.25f) steps
    // the nodes twice and then runs one whole frame, 0.75 s in all.
    for (int frame = 1; frame < count; ++frame) {
        engine::NodeRunner::runFrame(seconds);
        engine::drainAutoreleasePool();
    }
    engine::Director::instance().runFrame(seconds);
}

static bool isWindowOpen() {
    // The heads-up interface is itself on the window stack, so a window is open when something
    // else is on top.
    return WindowManager::instance()->lastStackWindow() != MainMapInterface::existing();
}

static void press(const driver::screen::Button& button) {
    using Phase = engine::TouchDispatcher::Phase;
    for (const Phase phase : {Phase::Began, Phase::Ended})
        engine::TouchDispatcher::instance().dispatch(phase, {{0, button.centre}});
    runFrames(3, 0.25f);
}

// Those that a tap has begun.
static void finishLeagueDownloads(const Downloads& downloads) {
    LeagueUtils& leagues = *LeagueUtils::instance();
    for (const RatingType rating : {RatingType::Week, RatingType::Eggs}) {
        // The tasks that would fetch these tables are only kept, so a rating that has begun to
        // load gets its answers here, one for each league. The others get none.
        if (!leagues.getVariables(rating).loading) continue;
        forEachById(downloads.leagueTables[static_cast<int>(rating)],
                    [&](int league, const NQ::NQAmfCpp& rows) {
                        leagues.loadingAmfsResponce(rows, {"", static_cast<LeagueType>(league), rating});
                    });
        runFrames(2, 0.25f);
    }
}

// One of each look in what has opened, and in what those open.
static void pressButtonsAndClose(const Downloads& downloads) {
    finishLeagueDownloads(downloads);
    // Each press adds one look to the set, so its size counts the presses and ends the loop even
    // if windows keep opening new ones.
    constexpr std::size_t mostPresses = 6;
    std::set<std::string> pressed;
    while (isWindowOpen() && pressed.size() < mostPresses) {
        const auto buttons = driver::screen::buttons();
        const auto next = std::ranges::find_if(buttons, [&](const driver::screen::Button& button) {
            const std::string look = button.pictures.empty() ? "" : button.pictures.front();
            // The insert stands last: it is reached only by a button that is not passed over, and
            // its success ends the search, so just the chosen button is remembered. With the
            // window in the key, the same picture counts anew in another window.
            return !fits(look, kButtonsToPassOver) &&
                   pressed.insert(driver::screen::windows().back() + look).second;
        });
        if (next == buttons.end()) break;
        press(*next);
    }
    WindowManager::instance()->safeRemoveAllWindowsAfter(MainMapInterface::existing());
}

static void tapObjects(const char* classes, const Downloads& downloads) {
    std::set<std::string> tapped;
    // A copy, since a tap may change the records during the loop. Each object is looked up by its
    // id when its turn comes, and the Ref keeps it alive through its own taps.
    const MapObjects records = *UserController::instance()->getMapObjects();
    for (const auto& [id, record] : records) {
        const engine::Ref<BaseMapObject> object = MapController::instance()->getObjectFromContainer(id);
        if (!object || !object->getCellPlaceholder()) continue;
        const BaseMapObject& thing = *object;
        const std::string name = typeid(thing).name();
        if (!fits(name, classes) || !tapped.insert(name).second) continue;
        if (object->ignoreClickIfNotUsersObject() && !UserController::instance()->getIsUserFarm()) continue;
        if (fits(name, kWalkers)) runFrames(40, 2);
        // The first tap may only collect something.
        for (int taps = 0; taps < 2 && !isWindowOpen() && object->getCellPlaceholder(); ++taps) {
            MainMap::instance()->setPosition(-object->getSelfRect().origin);
            object->onClick(nullptr);
            runFrames(3, 0.25f);
        }
        pressButtonsAndClose(downloads);
    }
}

// Both its guest and its window wait for a download.
static void openGlobalEvent(const Downloads& downloads) {
    GlobalEventController& controller = *GlobalEventController::instance();
    // The order matters: the guest for the second call is looked up only after the data that it
    // waits for has been handed over.
    controller.downloadGuestsEventDataAmfComplete(downloads.globalEvents);
    controller.eventConfigDownloadSuccess(true, downloads.globalEvents,
                                          UserController::instance()->getActiveGlobalEvent(),
                                          GlobalEventMapObject::getGuest());
    runFrames(3, 0.25f);
    pressButtonsAndClose(downloads);
}

static void pressHeadsUpButtons(const char* pictures, const Downloads& downloads) {
    if (!pictures) return;
    // The list is taken once, so its places hold only because what a press opens is closed before
    // the next press.
    for (const driver::screen::Button& button : driver::screen::buttons()) {
        if (std::ranges::none_of(button.pictures, [&](const auto& name) { return fits(name, pictures); }))
            continue;
        press(button);
        pressButtonsAndClose(downloads);
    }
}

DeafGame::DeafGame()
    : java_({{"ru/quorvo/games/mobile/unique/Unique.getTotalRamSize()I", 2000}, {kDeviceLanguage, "en"}}) {
    engine::files::setPackageDirectory(PACKAGE);
    // As on a phone, it lives as long as the process.
    static auto* const game = new GameApplication;
    game->run();
    game->startGame();
    // Comes after the start, so that a seed set there would not last, and rand() gives the same
    // numbers in each run.
    std::srand(1);
    runFrames(5, 0.1f);
    AdminDataLoader::instance()->handOverTables();
    // Once, and not in each process that is forked.
    for (const Place& place : kPlaces) {
        for (const char* pattern : {place.subjects, place.objects, place.buttons}) {
            if (pattern) regexOf(pattern);
        }
    }
}

void DeafGame::tell(const NQ::NQAmfCpp& message) {
    ServerConnection& connection = *ServerConnection::instance();
    connection.setLockExpMoneyResourcesServerUpdate(false);
    connection.parseTovanCommand(std::make_shared<NQ::NQAmfCpp>(message));
    // A farm is built over several frames. The wait ends after 100 steps, 2 s of the game's time,
    // even if the building has not.
    for (int step = 0; step < 100 && MapController::instance()->getIsMapObjectsLoadingAtCurMoment(); ++step) {
        engine::NodeRunner::runFrame(0.02f);
        engine::drainAutoreleasePool();
    }
    runFrames(4, 0.5f);
}

void DeafGame::showCachedFarm(const NQ::NQAmfCpp& record) {
    // No server has told the time yet, so the record's own is set before the farm is built.
    UserController::instance()->setServerTime(record.at("serverTime").intValue());
    MapController::instance()->saveUserFarmInCache(record.at("objects"));
    MapController::instance()->loadUserFarmFromCache();
    runFrames(10, 0.02f);
}

void DeafGame::use(const std::string& damageName, const Downloads& downloads) {
    // The first alternative that fits wins, so the longest prefix stands first:
    // "userInfo.objects.bed.slots" gives "userInfo.objects.bed", where "userInfo." alone would
    // give "userInfo.objects".
    static const std::regex upToTopKey(R"((userInfo\.objects\.|userInfo\.|getUserInfo\.user\.)?\w+)");
    std::smatch found;
    std::regex_search(damageName, found, upToTopKey);
    const std::string subject = found.str();
    pressButtonsAndClose(downloads);
    if (fits(subject, "guestEvent|Gevents")) openGlobalEvent(downloads);
    for (const Place& place : kPlaces) {
        // The names that begin with "clock" come from Story::tellTime(). Time bears on everything,
        // so they lead to every place.
        if (!fits(subject, place.subjects) && !subject.starts_with("clock")) continue;
        tapObjects(place.objects, downloads);
        pressHeadsUpButtons(place.buttons, downloads);
    }
    if (fits(subject, "chest")) MapController::instance()->openChest();
    // Rewards land, and what waited for them opens.
    runFrames(5, 2);
    pressButtonsAndClose(downloads);
}
