// What the station's window shows. What the player does in it is in TrainStationActions.cpp.
#include "Classes/TrainStation/TrainStation.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/MainMap/MapObjects/TrainStationMapObject.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "NQ/FormatString.h"
#include "engine/graphics/ShaderCache.h"

#include <algorithm>
#include <cmath>

using engine::Point;
using engine::Sprite;

// A box's button bears this plus the box's id as its tag: box 3 has tag 354, and a click on it
// gives 354 - 351 = 3 again. kNoBox leads to tag 350, below that of any box whose id is 0 or more.
static constexpr int kBoxTagBase = 351;
static constexpr int kBoxesInRow = 8;
static constexpr int kHintPriority = 100;
static constexpr int kTopZOrder = 1000;
// In degrees, of the side of a box that bears the label.
static constexpr float kBoxSkew = 11.5f;

static bool isOwnFarm() { return UserController::instance()->getIsUserFarm(); }

// The owner may fill whatever is still open; a visitor only a box for which help was asked and not
// yet given.
static bool mayFill(const TrainBox& box) { return isOwnFarm() ? !box.done : box.isAskingForHelp(); }

static const char* pictureOf(const TrainBox& box) {
    // Tested before helpMe, which stays set after the box has been filled.
    if (box.done)
        return box.helpedUid > 0 && isOwnFarm() ? "train_box_help_done.png" : "train_box_my_done.png";
    if (box.helpMe) return "train_box_help_opened.png";
    return isOwnFarm() ? "train_box_my_opened.png" : "train_box_friends_opened.png";
}

static std::string goodOf(const TrainBox& box) {
    return inlinePicture(resourceIcon(box.resourceId), "Icons");
}

// The money's picture comes before the star, and either is left out when there is none of it.
// showBoxFilled and showFullReward find the pictures by this order, so a change here must be made
// there too.
static std::string boxRewardText(const Money& money, int exp) {
    std::string text = money.getCount() > 0 ? priceText(money) + "  " : "";
    if (exp > 0) text += std::to_string(exp) + " " + inlinePicture("exp_star_order.png");
    return text;
}

// The places are shares of the button's size: on a button of 200 by 100 the good stands at (132,
// 46) and the count at (160, 20). Both labels are skewed to lie on the side of the box.
static void addWantedGoods(ScaleButton& button, const TrainBox& box) {
    const engine::Size size = button.getContentSize();
    const auto stamp = [&](const std::string& text, Point share, float scale) {
        HtmlLabel* const label =
            addLabel(&button, text, Font::Default, at(size.width * share.x, size.height * share.y));
        label->setSkewY(kBoxSkew);
        label->setScale(scale);
    };
    stamp(goodOf(box), {0.66f, 0.46f}, 0.5f);
    stamp(std::to_string(box.count), {0.8f, 0.2f}, 0.9f);
}

static void setActive(ScaleButton& button, bool active) {
    // 77 of 255 is about 30 percent.
    const std::uint8_t opacity = active ? 255 : 77;
    button.setIsEnabled(active);
    button.setOpacityLimit(opacity);
    button.setOpacity(opacity);
}

TrainStation::TrainStation() : TrainWindow(phrase("train_station_caption"), 17) {
    addBoxButtons();
    // The first box that this player may fill is chosen at the start. An owner with all boxes
    // filled goes on with kNoBox, to send the train off.
    const auto first = std::ranges::find_if(train().boxes, mayFill);
    const int firstId = first == train().boxes.end() ? kNoBox : first->id;
    // A visitor who can fill nothing gets no panel. Its pointers stay null, which is what
    // completeBoxCallback checks before it touches the window.
    if (firstId == kNoBox && !isOwnFarm()) {
        closeSoon();
        return;
    }
    addPanel();
    if (isOwnFarm()) addFullReward();
    addSendButton();
    setPosition({0, -headerHeight / 2});

    // These write to the panel, the pointer and the send button, so they must come after addPanel
    // and addSendButton.
    updateCurOrderInfo(firstId);
    movePointerToOrder(buttonOf(firstId));
    updateSendTrainState();
    updateAllButtonsState();
    startCountdown(train().leaving);
}

// Eight boxes and nine equal gaps fill the width. With a width of 1000 and boxes of 100 a gap is
// 200 / 9, about 22.2, so the first box starts at -477.8 and the next one 122.2 further right. The
// picture made first serves only to measure a box.
void TrainStation::addBoxButtons() {
    const char* const picture = "train_box_my_opened.png";
    const float boxWidth = makePicture(batch, picture)->getContentSize().width;
    const float gap = (width - kBoxesInRow * boxWidth) / (kBoxesInRow + 1);
    float x = gap - width / 2;
    for (const TrainBox& box : train().boxes) {
        addButton(this, &TrainStation::orderButtonClicked, batch, picture,
                  at(x, height / 2 - 2 * headerHeight).anchor(0, 0.5f))
            ->setTag(kBoxTagBase + box.id);
        x += gap + boxWidth;
    }
}

void TrainStation::addPanel() {
    const float right = width * 0.975f / 2;
    const float y = std::trunc(-height / 24);
    addSkin(this, Skin::Frame, 2 * right, height / 3, at(0, y).z(Skin::kFrameZOrder));
    // The two lines part the frame into the box's reward, the wanted good and the help button.
    // With a width of 1000 they stand at -170 and 170 and the frame ends at 487.5, so the reward
    // is centred at -328.75.
    const float line = std::trunc(width * 0.17f);
    for (const float x : {-line, line}) addPicture(batch, "separate_line_train.png", at(x, y));
    pointer_ = addPicture(this, batch, "selector.png", at(0, y + height / 6).anchor(0.5f, 0).z(kTopZOrder));

    const float rewardX = (right + line) / -2;
    shrinkToFit(addLabel(this, phrase("train_order_reward"), Font::Default, at(rewardX, y + height / 20)),
                (right - line) * 0.9f);
    boxRewardLabel_ = addLabel(this, "", Font::Default, at(rewardX, y - height / 20));

    infoLabel_ = addLabel(this, "", Font::Default, at(byDevice(80) - line, y).anchor(0, 0.5f));
    completeButton_ =
        addButton(this, &TrainStation::completeOrderClicked, batch, "btn_ok_inactive.png", at(0, 0));
    // The place depends on the button's own width, which is known only once it is made.
    completeButton_->setPosition({line - completeButton_->getWidth() * 2 / 3.f, y});

    askHelpButton_ = addButton(this, &TrainStation::askForHelpClicked, batch, "btn_ask_for_help.png",
                               phrase("ask_for_help"), at(0, 0).anchor(1, 0.5f));
    askHelpButton_->setPosition({right - askHelpButton_->getWidth() / 8.f, y});
    // Hidden until updateCurOrderInfo has a box to show. If the owner has none left to fill, that
    // method returns early and the button stays hidden.
    askHelpButton_->setVisible(false);
}

// The goods come last, after the money and the star; showFullReward counts on that when it looks
// for their picture.
std::string TrainStation::rewardText(const TrainData::Reward& reward) {
    const std::string text = boxRewardText(reward.money, reward.exp);
    if (!reward.hasResource()) return text;
    const int side = static_cast<int>(byDevice(100));
    return text + formatString("  %d<img=%s batch=%s width=%d height=%d scale=%f>", reward.resourceAmount,
                               resourceIcon(reward.resourceId).c_str(), "Icons", side, side, 0.5);
}

void TrainStation::addFullReward() {
    HtmlLabel* const promise = addLabel(this, centered(phrase("reward_for_full_complete")), Font::Description,
                                        at(-width / 10, -height / 3.5f), width * 0.75f);
    promise->setShaderProgram(engine::ShaderCache::instance().get("redFontShader"));
    // The shader's own red is too bright to be read on the wood.
    promise->setColor(engine::Color{45, 45, 45});
    fullRewardLabel_ =
        addLabel(this, rewardText(train().reward), Font::Default, at(-width / 10, -height / 2.5f));
}

void TrainStation::addSendButton() {
    // Both looks are kept as members because updateSendTrainState puts now one and now the other
    // on the button. The animation is optional: without it the first look is an empty sprite, and
    // the other methods test the pointer before they use it.
    sendButtonSprite_ = Sprite::create();
    sendButtonSprite_->setCascadeOpacityEnabled(true);
    sendButtonInactiveSprite_ = makePicture(batch, "btn_complete_train.png");
    sendButtonAnimation_ = SkeletAnimation::create("button_train");
    if (sendButtonAnimation_) {
        sendButtonAnimation_->playAnimation("default", false);
        sendButtonAnimation_->setScale(byDevice(1));
        const engine::Size size = sendButtonAnimation_->getScaledFrame().size;
        sendButtonSprite_->setContentSize(size);
        addTo(sendButtonSprite_, sendButtonAnimation_, at(middleOf(size)));
    }
    sendButton_ =
        addTo(buttonsController,
              ScaleButton::create(sendButtonSprite_.get(), this, &TrainStation::completeTrainClicked),
              at(width / 2, -height / 2).anchor(1, 0));
}

// Both ends belong to the stay: a train arriving at 100 and leaving at 160 can be shown at 100 and
// at 160, but not at 161.
bool TrainStation::canShowStation() {
    const int now = serverTime();
    return train().arriving <= now && now <= train().leaving && (isOwnFarm() || train().isAskingForHelp());
}

void TrainStation::updateIfTrainStationOpened() {
    if (existing()) existing()->showHelp();
}

void TrainStation::showHelp() {
    updateSendTrainState();
    updateAllButtonsState();
    // While the chosen box is still open the player's choice is left alone. If the friend has
    // filled that very box, the pointer goes and the panel is drawn again as filled. With kNoBox
    // the blank box is asked, whose done is false by default.
    if (!train().getBoxById(currentBoxId_).done) return;
    movePointerToOrder(nullptr);
    updateCurOrderInfo(currentBoxId_);
}

void TrainStation::clcClose(Node* sender) {
    if (sendButtonAnimation_) sendButtonAnimation_->isPaused = true;
    TrainWindow::clcClose(sender);
}

ScaleButton* TrainStation::buttonOf(int boxId) const {
    return dynamic_cast<ScaleButton*>(buttonsController->getChildByTag(kBoxTagBase + boxId));
}

// The box is looked up and tested again at each click, since it may have been filled after its
// button was made.
void TrainStation::orderButtonClicked(Node* button) {
    const int boxId = button->getTag() - kBoxTagBase;
    if (!train().haveBox(boxId) || !mayFill(train().getBoxById(boxId))) return;
    movePointerToOrder(button);
    updateCurOrderInfo(boxId);
    updateAllButtonsState();
}

// Only x follows the button; y stays as addPanel set it. The buttons are anchored at their left
// edge, so half the width leads to the middle: a button at 100 that is 80 wide puts the pointer at
// 140. Null hides it.
void TrainStation::movePointerToOrder(const Node* button) {
    pointer_->setVisible(button != nullptr);
    if (!button) return;
    pointer_->setPosition(
        {button->getPosition().x + button->getContentSize().width / 2, pointer_->getPosition().y});
}

void TrainStation::updateCurOrderInfo(int boxId) {
    // Each call lays new hint buttons over the label's pictures, so the old ones must go first or
    // they would pile up with every refresh.
    HintButton::purgeHints(buttonsController.get());
    // Stored even if there is no such box, so that later clicks and updateStock see kNoBox and
    // stop at their own haveBox test.
    currentBoxId_ = boxId;
    if (!train().haveBox(boxId)) return;
    const TrainBox& box = train().getBoxById(boxId);
    const int stock = UserController::instance()->getResourceCount(box.resourceId);
    // A filled box lacks nothing, however little is left.
    const std::string counts =
        box.done ? formatString("%d/%d", stock, box.count) : stockText(stock, box.count);
    infoLabel_->setString(goodOf(box) + " <br><br> " + counts);
    for (const Sprite* const good : infoLabel_->getInsertedSprites()) {
        addTo(buttonsController, HintButton::createAsResource(good, box.resourceId, kHintPriority),
              at(infoLabel_->getPosition()).anchor(0, 0));
    }
    completeButton_->setIsEnabled(!box.done);
    completeButton_->setButtonSprite(makePicture(batch, box.done ? "btn_ok_inactive.png" : "btn_ok.png"));
    boxRewardLabel_->setString(boxRewardText(box.money, box.exp));
    // Help can be asked for once for each box, and only while it is open. A visitor does not see
    // the button at all.
    setActive(*askHelpButton_, !box.done && !box.helpMe);
    askHelpButton_->setVisible(isOwnFarm());
}

// Brings the map's station and all box buttons in line with the train's data; call it after any
// change to done, helpMe or the helper. An open box shows the good it wants, and one filled by a
// friend shows his picture, but only to the owner.
void TrainStation::updateAllButtonsState() {
    if (TrainStationMapObject* const station = TrainStationMapObject::existing()) station->updateNeedHelp();
    for (const TrainBox& box : train().boxes) {
        ScaleButton* const button = buttonOf(box.id);
        // The buttons are made once, in the constructor, so a box may have none.
        if (!button) continue;
        button->setButtonSprite(makePicture(batch, pictureOf(box)));
        if (!box.done) addWantedGoods(*button, box);
        // A box the owner filled himself has -1 here after completeBoxCallback, or 0 by default,
        // and so gets no picture of a friend.
        if (box.done && box.helpedUid > 0 && isOwnFarm()) addHelpersAvatar(*button, box);
    }
}

void TrainStation::addHelpersAvatar(ScaleButton& button, const TrainBox& box) {
    // The icon is built from a record with just these two members. If none can be made, the box
    // simply stays without a picture.
    const NQ::NQAmfCpp helper =
        NQ::NQAmfCpp::Members{{"uid", box.helpedUid}, {"socialid", box.helpedSocialId}};
    FriendIcon* const avatar = FriendIcon::create(helper, batch, nullptr);
    if (!avatar) return;
    avatar->setTarget(this);
    addPicture(avatar, batch, "friends_avatar_frame.png", at(middleOf(avatar)).z(10));
    avatar->setScale(0.4f);
    avatar->setSkewY(kBoxSkew);
    const engine::Size boxSize = button.getContentSize();
    addTo(&button, avatar, at(boxSize.width * 0.6f, boxSize.height * 0.24f).z(kTopZOrder));
}

// The animation runs only while the train is full, and each call on a full train starts it again
// from the first frame. Call this before or after updateAllButtonsState, but after each change to
// a box's done.
void TrainStation::updateSendTrainState() {
    const bool isFull = UserController::instance()->checkIsFullTrain();
    if (sendButtonAnimation_) {
        if (isFull) sendButtonAnimation_->seekToFrame(0);
        sendButtonAnimation_->isPaused = !isFull;
    }
    sendButton_->setButtonSprite((isFull ? sendButtonSprite_ : sendButtonInactiveSprite_).get());
    setActive(*sendButton_, isFull);
}
