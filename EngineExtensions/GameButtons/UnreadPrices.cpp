/*
 * Holds back taps on purchases by running tagged Delay actions on windows and buttons. A price is
 * unread as long as the fitting wait still runs on its button or on a node above it. Starting the
 * waits also stores the latest touch in fingersPlace, which all buttons share and isPriceUnread
 * reads to choose between the two waits.
 */
#include "EngineExtensions/GameButtons/UnreadPrices.h"

#include "EngineExtensions/GameButtons/AButton.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "engine/action/Composition.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/text/BitmapLabel.h"

#include <algorithm>
#include <utility>

using engine::Node;
using engine::Point;

// The tags of the waits on a window or button.
enum WaitTag : int { Reading = 45389, UnderFinger = 45390 };
// Seconds on top of secondsUntilSeen: with 0.5 the waits end after 1.5 and 2.5.
static constexpr std::pair<WaitTag, float> kWaits[] = {{Reading, 1}, {UnderFinger, 2}};
// In the data of the button.
static constexpr const char* kPricedKey = "isPriced";

static bool showsBrilliants(const Node& node) {
    static const std::string sign = inlinePicture("brill.png");
    return std::ranges::any_of(node.getChildren(), [](const engine::Ref<Node>& child) {
        const auto* const label = dynamic_cast<const engine::Label*>(child.get());
        return label ? std::string_view(label->getString()).find(sign) != std::string_view::npos
                     : showsBrilliants(*child);
    });
}

// Where the player had his finger last when a price came up.
static Point fingersPlace;

void keepPricesUnread(Node* window, float secondsUntilSeen) {
    if (const engine::Touch* const touch = engine::TouchDispatcher::instance().getLatestTouch())
        fingersPlace = touch->getLocation();
    for (const auto& [tag, seconds] : kWaits) {
        // An older wait would otherwise run on beside the new one.
        window->stopActionByTag(tag);
        window->runAction(engine::Delay::create(secondsUntilSeen + seconds))->setTag(tag);
    }
}

void keepPricesUnread(AButton* button) {
    // What has no handler is no purchase: the shop's goods are dragged.
    if (button->getSelector()) keepPricesUnread(button, 0);
}

void markAsPriced(AButton* button) {
    button->buttonData[kPricedKey] = true;
    // Takes the overload for nodes, so a button without a handler gets its waits too.
    keepPricesUnread(button, 0);
}

bool isPriceUnread(const AButton& button) {
    const WaitTag wait = button.covers(fingersPlace) ? UnderFinger : Reading;
    const Node* node = &button;
    while (node && !node->getActionByTag(wait)) node = node->getParent();
    // Without a wait up to the root the price counts as read, and the children aren't searched.
    return node && (button.buttonData.isSet(kPricedKey) || showsBrilliants(button));
}

bool isSlidOnto(const AButton& purchase) {
    const engine::Touch* const touch = engine::TouchDispatcher::instance().getLatestTouch();
    // A touch that began on the purchase is no slide.
    if (!touch || purchase.covers(touch->getStart())) return false;
    return purchase.buttonData.isSet(kPricedKey) || (purchase.getSelector() && showsBrilliants(purchase));
}
