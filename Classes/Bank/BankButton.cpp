/*
 * Draws one product of the bank from a configuration: amount, price, picture, gloss, bonus,
 * present and discount marks. The body is one picture and its mirror image, and nearly everything
 * else hangs on the left half while being measured against the whole button. initButton checks the
 * configuration before it builds anything, then makes the halves, since their size sets all later
 * positions. The amount and the price are first centred, and moved aside when an old amount or a
 * new price has to stand next to them.
 */
#include "Classes/Bank/BankButton.h"

#include "Classes/Bank/BankPlatform.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"
#include "NQ/ErrorReport.h"

#include <algorithm>
#include <optional>

using engine::Node;
using engine::Point;
using engine::Sprite;

static constexpr int kLineZOrder = 10;
static constexpr int kMarkZOrder = 100;

namespace {
// Places are in parts of the button.
struct Gloss {
    const char* skeleton;
    float scale;
    Point place;
    // From the first gloss to the second; empty where there is just one.
    std::optional<Point> stepToSecond;
};
}

// Indexed by icon - 1. Icon 2, for example, has its second gloss at 0.625 of the width and 0.65 of
// the height.
static const Gloss kGlosses[BankButton::kIcons] = {
    {"bank_anim_1", 1, {0.5f, 0.7f}, std::nullopt},
    {"bank_anim_1", 1, {0.325f, 0.7f}, Point{0.3f, -0.05f}},
    {"bank_anim_1", 1, {0.425f, 0.8f}, std::nullopt},
    {"bank_anim_1", 0.7f, {0.35f, 0.8f}, Point{0.17f, -0.025f}},
    {"bank_anim_2", 1.6f, {0.45f, 0.6f}, std::nullopt},
    {"bank_anim_2", 2, {0.45f, 0.575f}, std::nullopt},
};

static void addShine(Node* parent, const char* skeleton, float scale, const Placement& place) {
    SkeletAnimation* const shine = SkeletAnimation::create(skeleton);
    if (!shine) return;
    shine->playAnimation("default", false);
    addTo(parent, shine, place)->setScale(scale);
}

// Multiplies the scale the node already has, so successive calls add up: 0.75 and then 0.8 make
// 0.6.
static void scaleBy(Node* node, float factor) { node->setScale(node->getScale() * factor); }

// The bounding box includes the node's scale, unlike getContentSize, so it has to be read again
// after scaling.
static float widthOf(const Node* node) { return node->getBoundingBox().size.width; }

static const char* faultOf(const BankButtonConfig& config) {
    if (config.width < 1) return "Invalid BankButton width";
    if (config.money < 1) return "Invalid money amount for BankButton";
    if (config.price.empty()) return "Empty price for BankButton";
    if (config.productId.empty()) return "Empty productId for BankButton";
    // The device's discount isn't tested here: without a new price such a button shows its usual
    // price alone.
    if ((config.googleDiscountMark || config.firstPaymentMark) && config.newPrice.empty())
        return "Empty new price for BankButton";
    return nullptr;
}

std::string getMoneyStr(int count, bool isGold) {
    return std::to_string(count) + " " + inlinePicture(isGold ? "large_coin.png" : "large_brill.png");
}

std::string getBonusMoneyStr(int count, bool isGold) {
    return "+" + std::to_string(count) + " " + inlinePicture(isGold ? "coin_micro.png" : "brill_micro.png");
}

BankButton* BankButton::create(const BankButtonConfig& config, engine::Object* target,
                               NodeSelector selector) {
    auto* const button = engine::autoreleased(new BankButton);
    // A refused button is left to the autorelease pool.
    if (!button->initButton(config)) return nullptr;
    button->setTarget(target);
    button->setSelector(selector);
    return button;
}

bool BankButton::checkConfig(const BankButtonConfig& config) {
    const char* const fault = faultOf(config);
    if (fault) reportError(fault);
    return !fault;
}

bool BankButton::initButton(const BankButtonConfig& config) {
    if (!checkConfig(config)) return false;
    setIsEnabled(true);
    productId_ = config.productId;
    bonusId_ = config.reward;
    batch_ = addBatch(this, "Interface");
    // Must precede the labels and pictures: it creates leftHalf_ and sets the content size that
    // atShare and width rely on.
    addHalves();

    const float width = getContentSize().width;
    moneyLabel_ = addLabel(leftHalf_, getMoneyStr(config.money, config.isGold), Font::Caption,
                           at(width * 0.5f, width * 0.32f));
    scaleBy(moneyLabel_, 0.75f);
    // Needs moneyLabel_, which it moves and shrinks.
    addMoneyOld(config.moneyOld);
    priceLabel_ =
        addLabel(leftHalf_, Utils::removeNbsp(config.price), Font::Description, atShare(0.5f, 0.13f));
    addPicture(leftHalf_, batch_,
               formatString("bank_%s_%d.png", config.isGold ? "coins" : "brills", config.icon),
               atShare(0.5f, 0.72f));
    addGloss(config.icon);
    addMoneyBonus(config.moneyBonus, config.isGold);
    if (bonusId_ != 0) addPresent(BankPlatform::instance()->getBonusesSizeForId(bonusId_));
    addNewPrice(Utils::removeNbsp(config.newPrice));
    // All marks share one place, so the device's mark rules out the others. Of the other two, the
    // sale's star is added last.
    if (config.samsungMark) {
        addSamsungMark();
    } else {
        if (config.googleDiscountMark) addGoogleDiscountMark();
        if (config.firstPaymentMark) addFirstPaymentMark();
    }
    return true;
}

Placement BankButton::atShare(float x, float y) const {
    // Shares refer to the whole button, also for children of the left half, where x = 0.5 is its
    // right edge. That works because both start at nearly the same left edge.
    return at(x * getContentSize().width, y * getContentSize().height);
}

void BankButton::addHalves() {
    rightHalf_ = makePicture(batch_, "bank_btn.png");
    rightHalf_->setFlipX(true);
    const engine::Size half = rightHalf_->getContentSize();
    addTo(this, rightHalf_, at(half.width, half.height / 2).anchor(0, 0.5f));
    // The extra 1 makes the halves overlap, so that no seam shows between them. Both are anchored
    // at the seam and shrink towards it when pressed.
    leftHalf_ = addPicture(this, batch_, "bank_btn.png", at(half.width + 1, half.height / 2).anchor(1, 0.5f));
    // Lets a fade of a half reach the labels and pictures on it.
    for (Sprite* const picture : {leftHalf_, rightHalf_}) picture->setCascadeOpacityEnabled(true);
    setAnchorPoint({0.5f, 0.5f});
    setContentSize({2 * half.width, half.height});
    setWidth(2 * half.width);
    setHeight(half.height);
}

void BankButton::addMoneyOld(int count) {
    if (count == 0) return;
    const float width = getContentSize().width;
    placed(moneyLabel_, at(width * 0.15f, width * 0.32f).anchor(0, 0.5f));
    HtmlLabel* const old = addLabel(leftHalf_, std::to_string(count), Font::Caption,
                                    at(width * 0.85f, width * 0.32f).anchor(1, 0.5f));
    float fit = 1;
    // The labels start at 0.15 and end at 0.85 of the width, which leaves 0.7 for both. With a
    // width of 500, labels of 240 and 140 exceed 350; fit is 350 / (192 + 70 + 50), about 1.12,
    // and the amount shrinks by 0.9 to about 215.
    if (widthOf(moneyLabel_) + widthOf(old) > width * 0.7f) {
        fit = width * 0.7f / (widthOf(moneyLabel_) * 0.8f + widthOf(old) * 0.5f + width * 0.1f);
        scaleBy(moneyLabel_, 0.8f * fit);
    }
    // The old amount is scaled by 0.7 at least, so it stays readable; when both labels fit, it
    // gets exactly 0.7. In the example it ends up 98 wide.
    scaleBy(old, std::max(0.5f * fit, 0.7f));
    // Placed after scaling. The old amount is anchored at its right end, so half its width leads
    // back to its middle.
    Sprite* const line = addPicture(leftHalf_, batch_, "oldprice_line.png",
                                    at(old->getPosition() - Point{widthOf(old) / 2, 0}).z(kLineZOrder));
    line->setScaleX(widthOf(old) / widthOf(line));
}

void BankButton::addGloss(int icon) {
    if (icon < 1 || icon > kIcons) return;
    const Gloss& gloss = kGlosses[icon - 1];
    // The second gloss applies gloss.scale twice, so for icon 4 it is 0.7 times the size of the
    // first.
    const float scale = byDevice(0.6f) * gloss.scale;
    addShine(this, gloss.skeleton, scale, atShare(gloss.place.x, gloss.place.y));
    if (!gloss.stepToSecond) return;
    const Point second = gloss.place + *gloss.stepToSecond;
    addShine(leftHalf_, gloss.skeleton, scale * gloss.scale, atShare(second.x, second.y));
}

void BankButton::addMoneyBonus(int count, bool isGold) {
    if (count == 0) return;
    HtmlLabel* const label = makeLabel(getBonusMoneyStr(count, isGold), Font::Description);
    const float length = widthOf(label) + byDevice(24);
    GroupSprite3x* const plate = addTo(leftHalf_, GroupSprite3x::create("item_amount", length),
                                       atShare(0.88f, 0.63f).anchor((length - byDevice(80)) / length, 0.5f));
    plate->setCascadeOpacityEnabled(true);
    addTo(plate, label, at(length / 2, 0));
}

// Frame and presents grow in turn, and odd sizes have two presents.
void BankButton::addPresent(int size) {
    // Other sizes draw no present, though the button keeps its bonus id.
    if (size < 2 || size > 6) return;
    const Point centre = atShare(0.8f, 0.84f).position;
    // The integer divisions make the steps. Sizes 2 to 6 give frames of 0.6, 0.8, 0.8, 1 and 1,
    // and presents of 0.6, 0.6, 0.8, 0.8 and 1.
    const float frameScale = static_cast<float>((size - 1) / 2 + 3) * 0.2f;
    const float presentScale = static_cast<float>((size - 2) / 2 + 3) * 0.2f;
    addPicture(leftHalf_, batch_, "bank_prize_frame.png", at(centre.x + 1, centre.y).anchor(1, 0.5f))
        ->setScale(frameScale);
    Sprite* const mirrored =
        addPicture(leftHalf_, batch_, "bank_prize_frame.png", at(centre).anchor(0, 0.5f));
    mirrored->setFlipX(true);
    mirrored->setScale(frameScale);

    Sprite* const first = addPicture(leftHalf_, batch_, "bank_prize.png", at(centre));
    first->setScale(presentScale);
    if (size % 2 == 0) return;
    // Uses the scaled width: a present 80 wide gives a step of 15 and 20, and the two lie that far
    // to either side of the centre.
    const Point step = Point{0.75f, 1} * (widthOf(first) / 4);
    first->setPosition(centre + step);
    addPicture(leftHalf_, batch_, "bank_prize.png", at(centre - step))->setScale(presentScale);
}

void BankButton::addNewPrice(const std::string& text) {
    // Without a discount the price stays centred and isn't crossed out.
    if (text.empty()) return;
    const float width = getContentSize().width;
    const float y = priceLabel_->getPosition().y;
    priceLabel_->setString(Utils::formatPrice(priceLabel_->getString()));
    // A small device shows a short one at its full size, or it could not be read.
    scaleBy(priceLabel_, std::clamp(0.25f * width / widthOf(priceLabel_), 0.75f, byDevice(0.75f, 0.75f, 1)));
    placed(priceLabel_, at(width * 0.175f, y).anchor(0, 0.5f));

    // Measured after the text and scale have changed, as the line and the room for the new price
    // depend on it.
    const float oldWidth = widthOf(priceLabel_);
    Sprite* const line =
        addPicture(leftHalf_, batch_, "old_price_line_bank.png",
                   at(priceLabel_->getPosition().x + oldWidth / 2, y).anchor(0.5f, 0.4f).z(kLineZOrder));
    line->setScaleX(oldWidth / widthOf(line));
    line->setScaleY(0.55f);

    HtmlLabel* const label = addLabel(leftHalf_, text, Font::Description,
                                      at(width * 0.45f + priceLabel_->getContentSize().width / 2, y));
    // With a half 250 wide and an old price of 100, the new one may take 162.5.
    shrinkToFit(label, leftHalf_->getContentSize().width * 1.05f - oldWidth);
}

Sprite* BankButton::addMark(const std::string& picture) {
    return addPicture(leftHalf_, batch_, picture, atShare(0.2f, 0.84f).z(kMarkZOrder));
}

void BankButton::addFirstPaymentMark() {
    const Point star = addMark("red_star.png")->getPosition();
    scaleBy(addLabel(leftHalf_, "%", Font::Caption, at(star).anchor(0.575f, 0.525f).z(kMarkZOrder)), 0.8f);
}

void BankButton::pushButton() {
    AButton::pushButton();
    // The halves are scaled, not the button, so its own scale stays free for others; releaseButton
    // sets them back to 1.
    scaleHalves(0.9f);
}

void BankButton::scaleHalves(float scale) {
    leftHalf_->setScale(scale);
    rightHalf_->setScale(scale);
}

int BankButton::getWidth() {
    // Taken from the unscaled picture, so a press doesn't change it; 0 until the halves exist.
    return rightHalf_ ? static_cast<int>(2 * rightHalf_->getContentSize().width) : 0;
}

int BankButton::getHeight() { return rightHalf_ ? static_cast<int>(rightHalf_->getContentSize().height) : 0; }
