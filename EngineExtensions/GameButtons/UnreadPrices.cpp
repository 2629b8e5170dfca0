#include "EngineExtensions/GameButtons/UnreadPrices.h"

#include "EngineExtensions/GameButtons/AButton.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "engine/action/Composition.h"
#include "engine/text/BitmapLabel.h"

#include <algorithm>

using engine::Node;

// Of the wait on the window.
static constexpr int kReadingTag = 45389;

static bool showsBrilliants(const Node& node) {
    static const std::string sign = inlinePicture("brill.png");
    return std::ranges::any_of(node.getChildren(), [](const engine::Ref<Node>& child) {
        const auto* const label = dynamic_cast<const engine::Label*>(child.get());
        return label ? std::string_view(label->getString()).find(sign) != std::string_view::npos
                     : showsBrilliants(*child);
    });
}

void keepPricesUnread(Node* window, float seconds) {
    window->runAction(engine::Delay::create(seconds))->setTag(kReadingTag);
}

bool isPriceUnread(const AButton& button) {
    const Node* above = button.getParent();
    while (above && !above->getActionByTag(kReadingTag)) above = above->getParent();
    return above && showsBrilliants(button);
}
