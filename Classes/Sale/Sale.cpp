/*
 * Shows what the sale offers at present, gold above and brilliants below, each with a button, a
 * discount star and a line that sets the old price beside the new one. The constructor takes the
 * offers and the end of the step from SaleHelper, which must have been refreshed by then. The end
 * is read just once, so the countdown keeps to the step with which the window was built. A tap
 * leads to the bank through the button's tag.
 */
#include "Classes/Sale/Sale.h"

#include "Classes/Bank/Bank.h"
#include "Classes/Bank/BankButton.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Sale/SaleHelper.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/Utils/Utils.h"

#include <cmath>
#include <initializer_list>

using engine::Node;
using engine::Point;
using engine::Sprite;

Sale::Sale() : stepEndTime_(SaleHelper::instance()->getCurrentStepEndTime()) {
    initWithSize(1480, 1136);
    setTitle(phrase("Sale"));
    HtmlLabel* const tagline =
        makeLabel(centered(phrase("sale_tagline")), Font::Description, 0.75f * innerSize.width);
    addTo(this, tagline, at(0, innerSize.height / 2 - frameMargin - tagline->getBoundingBox().size.height));

    addOffer(Money::Gold, phrase("sale_buy_gold"), innerSize.height / 10);
    const ScaleButton* const lower =
        addOffer(Money::Brilliants, phrase("sale_buy_diamonds"), -innerSize.height / 4);
    // The last step has no end, so it gets no countdown. Otherwise the countdown goes one button
    // height below the middle of the lower button.
    if (SaleHelper::instance()->getCurrentStep() != firstPaymentActionMaxStep)
        addTimeLeft(lower->getPosition().y - lower->getContentSize().height);
}

ScaleButton* Sale::addOffer(int moneyType, const std::string& caption, float y) {
    const DiscountData offer = SaleHelper::instance()->discountForMoneyType(moneyType);
    Sprite* const picture = createButtonSprite(caption, offer.discountSize);
    ScaleButton* const button =
        addTo(buttonsController, ScaleButton::create(picture, this, &Sale::onMoneyButtonClick), at(0, y));
    // The tag is how onMoneyButtonClick learns which money was chosen.
    button->setTag(moneyType);
    placeSaleString(offer.money, moneyType == Money::Gold, offer.oldPrice, offer.localizedPrice,
                    {0, y + std::trunc(button->getContentSize().height * 0.7f)});
    return button;
}

Sprite* Sale::createButtonSprite(const std::string& text, int percent) {
    Sprite* const picture = makePicture(batch, "ambar_btn.png");
    const engine::Size size = picture->getContentSize();
    // On a button 200 wide the star is centred at 170, while the caption is centred at 76 and
    // shrunk to at most 120, so it ends by 136.
    const Placement star = at(0.85f * size.width, size.height / 2);
    addPicture(picture, batch, "red_star.png", star);
    addLabel(picture, "-" + std::to_string(percent) + "%", Font::Default, star)->setScale(0.85f);
    shrinkToFit(addLabel(picture, text, Font::Default, at(0.38f * size.width, size.height / 2)),
                0.6f * size.width);
    return picture;
}

// From left to right the line reads: amount, linking word, old price, new price. The old price
// ends at the point and the rest is placed around it. The amount, the word and the strike line are
// measured from 0, so point.x has to be 0, as addOffer passes it.
void Sale::placeSaleString(int count, bool isGold, const std::string& oldPrice, const std::string& newPrice,
                           Point point) {
    const float gap = std::trunc(0.025f * innerSize.width);
    HtmlLabel* const before = addLabel(this, oldPrice, Font::Caption, at(point).anchor(1, 0).z(-10));
    before->setScale(before->getScale() * 0.75f);
    const float oldWidth = before->getBoundingBox().size.width;
    Sprite* const line =
        addPicture(batch, "old_price_line_window.png", at(-oldWidth / 2, point.y).anchor(0.5f, -0.1f).z(10));
    const float lineWidth = line->getContentSize().width;
    // Scaled relative to the picture's own width: a price with a content width of 100 and a
    // picture 40 wide give 2, a line of 80.
    line->setScaleX(0.8f * before->getContentSize().width / lineWidth);

    const auto addText = [&](const std::string& text, float x, float anchorX) {
        return addLabel(this, text, Font::Caption, at(x, point.y).anchor(anchorX, 0.1f));
    };
    HtmlLabel* const after = addText(newPrice, point.x + gap, 0);
    HtmlLabel* const word = addText(phrase("sale_label_for"), -oldWidth - gap, 1);
    const float wordWidth = word->getContentSize().width;
    HtmlLabel* const amount = addText(getMoneyStr(count, isGold), -oldWidth - wordWidth - 2 * gap, 1);

    // Half of the surplus on the left moves the line to the right. A gap of 10, an amount of 100,
    // a picture of 40, a word of 50 and a new price of 80 leave 120, so each piece moves by 60.
    const int overhang = static_cast<int>(gap + amount->getContentSize().width + lineWidth + wordWidth -
                                          after->getBoundingBox().size.width);
    // The strike line must move together with the old price, or it would no longer cross it.
    for (Node* const piece : std::initializer_list<Node*>{before, after, word, amount, line})
        piece->setPosition(piece->getPosition() + Point{static_cast<float>(overhang / 2), 0});
}

void Sale::addTimeLeft(float y) {
    addLabel(this, phrase("sale_time_left") + ":", Font::Description, at(0, y).anchor(1, 0.5f));
    Sprite* const clock = addPicture(batch, "timer_icon.png", at(0, y));
    clock->setScale(0.75f);
    const float step = std::trunc(clock->getBoundingBox().size.width);
    // The clock has to exist and be scaled before its width is known. With a width of 40 it moves
    // to 40 and the time starts at 68.
    clock->setPosition({step, y});
    timeLabel_ = addLabel(this, "", Font::Caption, at(1.7f * step, y).anchor(0, 0.5f));
    timeLabel_->setScale(timeLabel_->getScale() * 0.75f);
    callEvery(1, this, &Sale::checkTime);
    checkTime();
}

void Sale::checkTime() { timeLabel_->setString(Utils::getTimeStr(secondsUntil(stepEndTime_), false)); }

void Sale::onMoneyButtonClick(Node* button) { Bank::showBank(button->getTag()); }
