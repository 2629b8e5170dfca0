// This file is compiled with access to private members: only the windows know what they answer.
#include "driver/Cover.h"

#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/Friends/Friends.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/Shop/Shop.h"
#include "EngineExtensions/Windows/WindowManager/SharesScreen.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "EngineExtensions/Windows/WindowManager/WindowName.h"

#include <algorithm>

namespace driver {

// The panels leave the farm in use, and the tutor the one thing that he asks for. One that is closing makes
// way.
static bool sharesTheScreen(const Window& window) {
    const auto* const closing = dynamic_cast<const FarmWindow*>(&window);
    return &window == MainMapInterface::existing() || &window == Shop::existing() ||
           &window == Friends::existing() || dynamic_cast<const SharesScreen*>(&window) ||
           window.closeStarted || (closing && closing->getIsClosing());
}

static bool hasAnsweringButton(const engine::Ref<ButtonsController>& controller) {
    return controller->getIsActive() && std::ranges::any_of(controller->getChildren(), [](const auto& child) {
               const auto* const button = dynamic_cast<const AButton*>(child.get());
               return button && button->isVisible() && button->getIsEnabled();
           });
}

static bool answers(const Window& window) {
    return hasAnsweringButton(window.buttonsController) ||
           std::ranges::any_of(window.getButtonsControllerStateObservers(), hasAnsweringButton);
}

// A lesson may have switched all that stands on it off.
static bool answers(MainMap& map) {
    return map.canTouchMainMap() && !map.isLockedByOthers() &&
           (!map.allowedObjectIds_ || !map.allowedObjectIds_->empty());
}

std::string whatAnswersBelow() {
    const WindowStack& stack = WindowManager::instance()->stack_;
    bool isCovered = false;
    for (int i = stack.count() - 1; i >= 0; --i) {
        const Window& window = *stack.objectAtIndex(i);
        if (isCovered && answers(window)) return std::string(classNameOf(window));
        isCovered = isCovered || !sharesTheScreen(window);
    }
    MainMap* const map = MainMap::existing();
    return isCovered && map && answers(*map) ? "the map" : "";
}

}
