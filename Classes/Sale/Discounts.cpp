/*
 * Builds a window from the title and description that DiscountsHelper holds, and marks the
 * announcement as read when the window closes, so that the helper stops reporting it as active.
 */
#include "Classes/Sale/Discounts.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/Sale/DiscountsHelper.h"

Discounts::Discounts() {
    initWithSize(1480, 1136);
    setTitle(phrase("discounts_title"));
    const DiscountsHelper& action = *DiscountsHelper::instance();
    const float top = innerSize.height / 2;
    HtmlLabel* const title = makeLabel(action.getTitle(), Font::Default);
    const float titleHeight = title->getBoundingBox().size.height;
    // The title's height is the unit of spacing: at 40, the title sits 40 below the top and the
    // description hangs from 80 below it.
    addTo(this, title, at(0, top - titleHeight));
    addLabel(this, action.getDescription(), Font::Description, at(0, top - 2 * titleHeight).anchor(0.5f, 1),
             0.9f * innerSize.width);

    ScaleButton* const ok = addButton(this, &Discounts::clcClose, batch, "ambar_btn.png",
                                      phrase("discounts_ok"), at(0, 0), Font::Caption);
    ok->setPosition({0, -top + 0.75f * ok->getContentSize().height});
}

void Discounts::clcClose(Node* sender) {
    FarmWindow::clcClose(sender);
    // The map interface may not exist; the mark is set either way.
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->hideDiscounts();
    DiscountsHelper::instance()->markActionAsInactive();
}
