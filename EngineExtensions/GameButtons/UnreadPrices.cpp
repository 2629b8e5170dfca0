#include "EngineExtensions/GameButtons/UnreadPrices.h"

#include "EngineExtensions/GameButtons/AButton.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "engine/action/Composition.h"
#include "engine/text/BitmapLabel.h"

#include <algorithm>

using engine::Node;

static constexpr float kReadingTime = 0.5f;
// Of the wait on the window or button.
static constexpr int kReadingTag = 45389;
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

static void wait(Node* node, float seconds) {
    node->stopActionByTag(kReadingTag);
    node->runAction(engine::Delay::create(seconds))->setTag(kReadingTag);
}

void keepPricesUnread(Node* window, float secondsUntilSeen) { wait(window, secondsUntilSeen + kReadingTime); }

void keepPricesUnread(AButton* button) {
    // What has no handler is no purchase: the shop's goods are dragged.
    if (button->getSelector()) wait(button, kReadingTime);
}

void markAsPriced(AButton* button) { button->buttonData[kPricedKey] = true; }

bool isPriceUnread(const AButton& button) {
    const Node* node = &button;
    while (node && !node->getActionByTag(kReadingTag)) node = node->getParent();
    return node && (button.buttonData.isSet(kPricedKey) || showsBrilliants(button));
}
