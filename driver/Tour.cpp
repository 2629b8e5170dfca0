/*
 * Leads the game through the stops of an itinerary, opens each, and checks the texts it shows. For
 * each stop, open has approach play the legs up to the stop's own and then plays its opening
 * steps; inspect proofreads the foreground with its hints and lists, and close frees the map
 * again. The count of legs played lasts for the whole run and only grows, so stops have to be
 * asked for in the order of their legs.
 */
#include "driver/Tour.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/League/LeagueHintButton.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/Occasions/DayNightHold.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "driver/Commands.h"
#include "driver/Failure.h"
#include "driver/Game.h"
#include "driver/Itinerary.h"
#include "driver/Proofreader.h"
#include "driver/Screen.h"

#include <filesystem>
#include <set>
#include <typeindex>

using driver::itinerary::legs;

namespace driver::tour {

// For a window to pop up, and for a tap on the map to count.
static constexpr double kOpeningSeconds = 0.7;
// Some ask the server first.
static constexpr double kLongestOpening = 5;
static constexpr double kAnimationSeconds = 0.3;

// So many pages of one list are looked at, as it may grow while it is scrolled.
static constexpr int kMostPages = 100;

// At 3, the legs with index 0 to 2 have been played, and the farm is in the state for the stops of
// index 2.
static std::size_t legsApproached = 0;

// Night or day would come in the middle of a stop that is no window.
static void holdTheSun() { static const DayNightHold hold; }

static void take(Game& game, const std::vector<itinerary::Step>& steps) {
    for (const itinerary::Step& step : steps) {
        try {
            // A step that has a function of its own runs that; its command then serves only to
            // name it in a failure.
            step.call ? step.call() : perform(game, step.command);
        } catch (const Failure& failure) {
            throw Failure(step.command + ": " + failure.what());
        }
        // The hold is made by the first call and lasts until the program ends; further calls
        // change nothing.
        holdTheSun();
        game.wait(kOpeningSeconds);
    }
}

// With the number of its leg.
static std::pair<const itinerary::Stop&, std::size_t> find(const std::string& name) {
    // Of two stops with the same name, the first is found. The pair refers to the stop within
    // legs() and doesn't copy it.
    for (std::size_t leg = 0; leg < legs().size(); ++leg) {
        for (const itinerary::Stop& stop : legs()[leg].stops)
            if (stop.name == name) return {stop, leg};
    }
    throw Failure("the tour has no such stop");
}

std::vector<std::string> stops() {
    std::vector<std::string> names;
    for (const itinerary::Leg& leg : legs())
        for (const itinerary::Stop& stop : leg.stops) names.push_back(stop.name);
    return names;
}

void approach(Game& game, const std::string& stop) {
    const std::size_t leg = find(stop).second;
    // With 3 legs played, a stop of leg 2 passes and plays nothing more, while one of leg 1 is
    // refused. The 1 is added to the left side because the unsigned count starts at 0 and would
    // wrap if it were taken off there.
    if (leg + 1 < legsApproached) throw Failure("the tour is past " + stop);
    while (legsApproached <= leg) {
        // The leg is counted before its steps run, so one that fails midway is not played a second
        // time.
        take(game, legs()[legsApproached++].approach);
        close(game);
    }
}

void open(Game& game, const std::string& name) {
    const itinerary::Stop& stop = find(name).first;
    try {
        approach(game, name);
        holdTheSun();
        take(game, stop.opening);
        if (!game.waitUntil([&] { return screen::hasWindow(stop.windowClass()); }, kLongestOpening))
            throw Failure("it did not open");
        // A window can be found before its opening animation is over. The cast gives null for a
        // top window of another class, which is not waited for.
        const auto* const top = dynamic_cast<FarmWindow*>(WindowManager::instance()->lastStackWindow());
        if (top && top->getIsOpening()) game.wait(kAnimationSeconds);
    } catch (const Failure& failure) {
        // Take has already put the command in front, so a failed step reads as stop, command,
        // reason.
        throw Failure(name + ": " + failure.what());
    }
}

void close(Game& game) {
    WindowManager::instance()->safeRemoveAllWindowsAfter(MainMapInterface::instance());
    // Removing the windows doesn't reach these two, so each has to be hidden by itself.
    if (SowingFan* const fan = SowingFan::existing()) fan->hideSowingFan();
    if (GrowProgress* const popup = GrowProgress::existing()) popup->hide();
    holdTheSun();
    game.wait(kAnimationSeconds);
}

// The popups of the map are no windows.
static engine::Node& foreground() {
    if (SowingFan* const fan = SowingFan::existing()) return *fan;
    if (GrowProgress* const popup = GrowProgress::existing()) return *popup;
    return *WindowManager::instance()->lastStackWindow();
}

// All hints are gathered before the first is pressed, as a press can add nodes to the tree that is
// being visited.
static std::vector<engine::Ref<AButton>> hintsOf(engine::Node& branch) {
    std::vector<engine::Ref<AButton>> hints;
    screen::visit(branch, [&](engine::Node& node) {
        const bool isHint = dynamic_cast<HintButton*>(&node) || dynamic_cast<LeagueHintButton*>(&node);
        // The static cast relies on both hint classes being kinds of AButton.
        if (isHint && screen::placeOf(node)) hints.emplace_back(static_cast<AButton*>(&node));
    });
    return hints;
}

// As under a finger; null for a hint that has nothing to tell. Bubbles lie topmost in the root node.
static engine::Node* showBubble(AButton& hint) {
    const auto& layers = BaseGameNode::instance()->getChildren();
    // The bubble is recognised only by the layer that it adds, so nothing else may add or remove
    // one until the second count.
    const int layersBefore = layers.count();
    hint.pushButton();
    if (auto* const follower = dynamic_cast<HintButton*>(&hint))
        follower->placeHint(hint.anchoredToWorld({}));
    // The button is still pressed now, bubble or not, and the caller has to release it.
    return layers.count() > layersBefore ? layers.at(layers.count() - 1) : nullptr;
}

static std::vector<engine::Ref<ScrollView2>> listsOf(engine::Node& branch) {
    std::vector<engine::Ref<ScrollView2>> lists;
    screen::visit(branch, [&](engine::Node& node) {
        if (auto* const list = dynamic_cast<ScrollView2*>(&node)) lists.emplace_back(list);
    });
    return lists;
}

// By half its view; false at its end.
static bool scrollOn(ScrollView2& list) {
    const engine::Point offset = list.getContentOffset();
    const engine::Size view = list.getViewSize();
    const bool isVertical = list.getScrollDirection() == ScrollVertical;
    // What is left to scroll. A vertical offset rises to minus the view's height: with a view of
    // 300 and an offset of -1000, 700 are left, done in four steps of 150 and one of 100. A
    // horizontal offset falls instead.
    const float left = isVertical ? -view.height - offset.y : list.getRightScrollBound() + offset.x;
    if (left < 1) return false;
    // Half a view, so that a row cut off by the edge of one page stands whole on the next, if it
    // is no taller than that half.
    const float step = std::min(left, (isVertical ? view.height : view.width) / 2);
    list.setContentOffset(offset + (isVertical ? engine::Point{0, step} : engine::Point{-step, 0}));
    return true;
}

// What is open now, its hints, and all rows of its lists. Gives what is wrong with them.
static std::set<std::string> inspect(Game& game, const std::function<void(const std::string&)>& takePicture) {
    // A set, since pages overlap and the same fault turns up again.
    std::set<std::string> faults = proofread(foreground());
    takePicture("");
    std::set<std::type_index> kinds;
    for (const engine::Ref<AButton>& hint : hintsOf(foreground())) {
        AButton& button = *hint;
        if (engine::Node* const bubble = showBubble(button)) {
            faults.merge(proofread(*bubble));
            // Every bubble is proofread, but only the first of each class of hint gets a picture.
            // The class is inserted before it is counted, so the numbers begin at 1.
            if (kinds.insert(typeid(button)).second) takePicture("-hint" + std::to_string(kinds.size()));
        }
        button.releaseButton();
    }
    for (const engine::Ref<ScrollView2>& list : listsOf(foreground())) {
        for (int pages = 0; pages < kMostPages && scrollOn(*list); ++pages) {
            // Gives the game a frame at the new offset before the texts are read again.
            game.runFrame();
            faults.merge(proofread(foreground()));
        }
    }
    return faults;
}

// Faults in texts are gathered over all stops and thrown at the end, while a stop that doesn't
// open ends the run at once. An empty beginning fits every name.
void make(Game& game, const std::string& beginning, const std::string& folder) {
    if (!folder.empty()) std::filesystem::create_directories(folder);
    std::string faults;
    for (const std::string& name : stops()) {
        // The legs of stops passed over here are still played as soon as a later stop is opened.
        if (!name.starts_with(beginning)) continue;
        open(game, name);
        const auto takePicture = [&](const std::string& suffix) {
            if (!folder.empty()) game.savePicture(folder + "/" + name + suffix + ".png");
        };
        for (const std::string& fault : inspect(game, takePicture)) faults += " | " + name + ": " + fault;
        close(game);
    }
    if (!faults.empty()) throw Failure("texts are out of place:" + faults);
}

}
