/*
 * Carries out single gestures on the game's screen for the chores: taps, presses in windows, tools
 * from the fan, drags across the map. A gesture on an object starts by bringing it within reach
 * and asks the screen where things are, rather than remembering places. What can't be found, or
 * doesn't happen in time, is thrown as a Failure. Not every gesture checks its effect, so the
 * chore has to wait for the outcome it wants.
 */
#include "driver/farmer/Hands.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "NQ/NQDefine.h"
#include "driver/Commands.h"
#include "driver/Failure.h"
#include "driver/Game.h"
#include "driver/Map.h"
#include "driver/Screen.h"

#include <map>
#include <optional>

using engine::Point;

namespace driver::farmer {

// For a fan to fly out, a window to pop up or a list to come to rest.
static constexpr double kGlanceSeconds = 0.6;
static constexpr double kOutcomeSeconds = 2;
static constexpr double kDragSeconds = 0.2;
static constexpr double kLiftSeconds = 0.8;
// So many downwards through the list, and then as many back up.
static constexpr int kMostScrolls = 20;
// From a shop item's tab to the picture on it. An item from a tab that isn't listed can't be
// bought, as the lookup throws.
static const std::map<std::string, std::string> kShopTabs{{"beds", "shop_tab_icon1"},
                                                          {"animals", "shop_tab_icon2"},
                                                          {"manufactures", "shop_tab_icon3"},
                                                          {"trees", "shop_tab_icon4"}};

static std::optional<Point> findFanItem(FanTool tool, int recipeId) {
    if (!SowingFan::existing()) return {};
    for (const SowingButton* const item : SowingFan::existing()->getItems()) {
        // The recipe matters for sowing alone; any other tool is matched by its kind.
        if (item->getTool() == tool && (tool != ToolSow || item->getRecipeId() == recipeId))
            return screen::placeOf(*item);
    }
    return {};
}

void Hands::perform(const std::string& command) { driver::perform(game_, command); }

void Hands::expect(const std::function<bool()>& outcome, const std::string& what) {
    // The outcome is polled for two seconds, so it must be a question that can be asked repeatedly
    // without doing anything.
    if (!game_.waitUntil(outcome, kOutcomeSeconds)) throw Failure("he can't " + what);
}

// A popup's button for brilliants may lie over the object; any other touch sends it away.
Point Hands::reach(const MapObjectDataBase& object) {
    if (GrowProgress::existing()) game_.tap(screen::pixelsAt({0.01f, 0.5f}));
    return map::reachObject(game_, object);
}

void Hands::tap(const MapObjectDataBase& object) { game_.tap(reach(object)); }

void Hands::open(const MapObjectDataBase& object, const std::string& window) {
    tap(object);
    expect([&] { return screen::topWindow() == window; }, "open " + window);
    // The window is already on top but may still be popping up, and its buttons would move under
    // his finger.
    game_.wait(kGlanceSeconds);
}

void Hands::press(const std::string& picture, int tag) {
    // Many buttons share a picture, so the tag tells which one is meant.
    const auto button = screen::findTagged(picture, tag);
    if (!button) throw Failure("he finds no " + picture + " for " + std::to_string(tag));
    game_.tap(button->centre);
}

Point Hands::scrollTo(const std::string& picture, int tag, Point list) {
    // If another window comes up, or this one closes, scrolling stops and the search fails.
    const std::string window = screen::topWindow();
    for (int scrolls = 0; scrolls < 2 * kMostScrolls && screen::topWindow() == window; ++scrolls) {
        if (const auto button = screen::findTagged(picture, tag)) return button->centre;
        // A quarter of the screen at a time, at first towards the end of the list. The way back
        // has as many steps, for a list that wasn't at its beginning.
        const Point way = screen::pixelsAt({0, scrolls < kMostScrolls ? -0.25f : 0.25f});
        game_.press(list);
        game_.moveFinger(list + way, kDragSeconds);
        // The finger rests before it lifts, and the list then gets time to settle before it is
        // searched again.
        game_.wait(kDragSeconds);
        game_.lift();
        game_.wait(kGlanceSeconds);
    }
    throw Failure("he finds no " + picture + " in the list");
}

Point Hands::findInFan(const MapObjectDataBase& object, FanTool tool, int recipeId) {
    tap(object);
    game_.wait(kGlanceSeconds);
    // He turns one page at most, and just when the tool isn't on the first.
    if (const auto nextPage = findFanItem(ToolNextPage, 0); nextPage && !findFanItem(tool, recipeId))
        game_.tap(*nextPage);
    // Looked up after the page has turned, because the fan may show other items now.
    const std::optional<Point> place = findFanItem(tool, recipeId);
    if (!place) throw Failure("he finds no tool for his " + object.getTitle());
    return *place;
}

void Hands::use(const MapObjectDataBase& object, FanTool tool, int recipeId) {
    game_.tap(findInFan(object, tool, recipeId));
}

void Hands::stroke(const MapObjectDataBase& object, FanTool tool, const std::vector<Point>& cells,
                   int recipeId) {
    // The finger stays down from the tool to the last cell, so that one stroke serves them all.
    game_.press(findInFan(object, tool, recipeId));
    map::dragOver(game_, cells);
    game_.lift();
}

void Hands::enqueue(const MapObjectDataBase& factory, int recipeId) {
    const Point item = findInFan(factory, ToolSow, recipeId);
    // The fan is surely there, as finding the item in it would have failed otherwise. Its middle
    // is where the item is dropped to join the queue.
    const Point middle = screen::toPixels(SowingFan::existing()->getPosition() + NQDefine::getScreenCenter());
    game_.drag(item, middle, kDragSeconds);
}

void Hands::carry(const MapObjectDataBase& object, Point cell) {
    // A long touch of 0.8 seconds picks the object up; the drag itself is a second touch, begun at
    // the object's cell.
    game_.hold(reach(object), kLiftSeconds);
    game_.press(map::reach(game_, object.getPosition()));
    // The map scrolls on while he carries it far, so he corrects himself.
    map::dragOver(game_, {cell, cell});
    game_.lift();
    // A touch at the edge of the screen, away from the object, ends the moving before its position
    // is checked.
    game_.tap(screen::pixelsAt({0.01f, 0.25f}));
    expect([&] { return object.getPosition() == cell; }, "carry his " + object.getTitle());
}

void Hands::buy(int artikulId, Point cell) {
    const ShopDataItem& item = *ShopData::instance()->getItemByArtikulId(artikulId);
    // The map is turned to the cell before the shop covers it, so that the cell is near when the
    // item is dragged out.
    map::lookAt(game_, cell);
    perform("press btn_shop");
    perform("press " + kShopTabs.at(item.tab));
    game_.wait(kGlanceSeconds);
    const Point picture = scrollTo(item.icon, artikulId, screen::pixelsAt({0.1f, 0.6f}));
    game_.press(picture);
    // Sideways first, by a fifth of the screen, to pull the picture out of the list before the
    // finger heads for the cell.
    game_.moveFinger(picture + screen::pixelsAt({0.2f, 0}), kDragSeconds);
    map::dragOver(game_, {cell});
    // Whether the purchase went through isn't checked here; that is up to the caller.
    game_.lift();
}

}
