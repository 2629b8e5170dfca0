/*
 * Shows the outcome of a finished event: the common score against the goal, the player's own
 * reward and a scrolling strip of winners. A player who took part gets a button that pays out
 * unpaid_, tells the server and completes the event. For one who did not, the reward is only
 * shown, and closing the window completes the event. Completing sets the event's setting and sends
 * the guest away. Visiting a winner closes the window without completing anything.
 */
#include "Classes/GlobalEvent/GlobalEventRewardWindow.h"

#include "Classes/Barn/StorageBar.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/GlobalEvent/RewardIcons.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapObjects/GlobalEventMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/ResourceBar/ResourceBarController.h"
#include "Classes/UserController/FarmTitle.h"
#include "Classes/UserController/User.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/Layout/AtBig.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQSettings.h"

#include <algorithm>
#include <limits>
#include <utility>

using engine::Point;
using engine::Sprite;
using NQ::NQAmfCpp;

// Winners are shown larger than friends in their bar.
static constexpr float kAvatarScale = 1.5f;

static const char* frameOf(const PersonalData& winner, _PersonalType type) {
    // A type of follower decides by itself, a bad player never gets the follower's frame, and for
    // the other types the data decides.
    const bool isFollower =
        type == PersonalTypeFollower || (type != PersonalTypeBadPlayer && winner.isFollowed());
    return isFollower ? "friends_avatar_frame_folower.png" : "friends_avatar_frame.png";
}

// Its size and its place from the avatar's corner are not enlarged with the avatar.
static void pinTo(FriendIcon* avatar, engine::Node* node, Point place, int z) {
    // The avatar's scale multiplies both values again: a place of 260 is stored as 173.3 and
    // appears at 260. The node needs its own scale before this call, as a gift at 0.4 is stored at
    // about 0.267.
    addTo(avatar, node, at(place / kAvatarScale).z(z))->setScale(node->getScale() / kAvatarScale);
}

void GlobalEventRewardWindow::initInterface(const NQAmfCpp& entry, const GlobalEventDescription& description,
                                            GlobalEventMapObject* guest) {
    event_ = description;
    guest_ = guest;
    // This is the id of the started event, which the user's active event and the completed setting
    // go by. Its template is found through another member, "eventId", in secondsLeft.
    eventId_ = entry.at("id").intValue();
    // Set before the countdown starts, because a countdown that is already over closes the window,
    // and clcClose reads this flag, the id and the guest.
    notJoined_ = user().getActiveGlobalEvent() != eventId_;

    initWithSize(1840, 1260);
    frameSkin->removeFromParent();
    // The time left is negative once the event has ended, and the reward period is added to it.
    // With an end 100 seconds ago and a period of 3600 this gives 3501.
    addTitleAndCountdown(GlobalEventData::instance()->secondsLeft(entry) + event_.rewardDuration + 1,
                         "global_event_get_prize_time_elapse");
    addPanel({1810, 610}, 0, 238);
    addPanel({1810, 410}, 0, -348);
    addLabel(this, centered(phrase("global_event_win_ura")), Font::Default, atBig(352, 488), byDevice(1200));
    // Without the resources the window keeps its title, countdown and panels, but has no reward,
    // no button and no strip.
    if (!DataHolder::instance()->resources) return reportError("resources is NULL");

    addCommonResult(entry.at("score").intValue());
    addOwnReward(getSelfPlace(entry));
    addWinners(entry.at("winners"));
}

void GlobalEventRewardWindow::addCommonResult(int score) {
    addPicture(addBatch(this, "GlobalEventRewardGuest"), "GlobalEventRewardGuest.png", atBig(-616, 240));

    StorageBar* const bar = addTo(this, StorageBar::create(StorageProgressPlain, byDevice(1160)),
                                  atBig(320, 490).anchor(0.5f, 1).z(100));
    bar->setValue(event_.shareOfGoal(score));
    const int goal = event_.resourceGlobalGoal;
    // Only a score above the goal turns red; one that just meets it does not.
    const std::string taken = score > goal ? inRed(std::to_string(score)) : std::to_string(score);
    // The bar is anchored at the middle of its top edge, so half its height down is its centre
    // line, and half its width to the left is its beginning.
    const auto [width, height] = bar->getContentSize();
    Batch* const icons = addBatch(this, "Icons", 101);
    addPicture(icons, resourceIcon(event_.resourceId),
               at(bar->getPosition() + Point{byDevice(96) - width / 2, -height / 2}));
    addLabel(this, phrase("global_event_taken") + " " + taken + "/" + std::to_string(goal), Font::Default,
             at(bar->getPosition() + Point{width / 5, -height / 2}).z(100), byDevice(1200));
    addLabel(this, centered(phrase(event_.endDescription)), Font::Description,
             atBig(232, 268).anchor(0.5f, 1), byDevice(1100));
}

// --- The player's reward ---

int GlobalEventRewardWindow::getSelfPlace(const NQAmfCpp& entry) {
    const NQAmfCpp& winners = entry.at("winners");
    for (int i = 0; i < winners.size(); ++i) {
        if (winners[i].at("uid").intValue() == user().getSelfUid()) return winners[i].at("place").intValue();
    }
    // A player who is not among the winners gets the largest possible place, and so the reward
    // with the highest key. With rewards at 1, 2 and 10 that is the one at 10.
    return std::numeric_limits<int>::max();
}

GlobalEventData::BoxRewardRect GlobalEventRewardWindow::getRewardForPlace(int place) {
    return GlobalEventData::getRewardSpriteForBox(this, event_.rewardOf(place));
}

void GlobalEventRewardWindow::addOwnReward(int place) {
    // This copy is what payOut uses up, while event_ stays whole for the winners' hints. It stays
    // empty if the place earns nothing, and takeReward then refuses.
    if (event_.rewards.contains(event_.getRewardPlace(place))) unpaid_ = event_.rewardOf(place);

    // Without the button the panel takes its room.
    const float more = notJoined_ ? 320 : 0;
    const float frameWidth = byDevice(more + 574);
    // Half of the extra width goes into the position, so the left edge stays put: 52 - 287 and 212
    // - 447 are both -235.
    addSkin(this, "orange_frame", frameWidth, byDevice(146), atBig(more / 2 + 52, 44));
    addLabel(this, phrase(notJoined_ ? "global_event_gift_to_all" : "global_event_gift_winner"),
             Font::Default, atBig(more / 2 + 28, 44).z(60), 0.8f * frameWidth);
    Sprite* const plate = addPicture(this, batch, "Global_event_bonus.png", atBig(more + 402, 48).z(50));
    // A reward without a picture leaves the plate empty, and rewardPicture_ stays null.
    if (const BoxRewardRect reward = getRewardForPlace(place); reward.node) {
        putOnPlate(plate, reward);
        rewardPicture_ = reward.node;
        const auto [width, height] = plate->getContentSize();
        addLabel(this, "x" + std::to_string(reward.count), Font::Default,
                 at(plate->getPosition() + Point{width / 2.8f, -height / 4.2f}).z(50));
    }
    if (notJoined_) return;
    addButton(this, &GlobalEventRewardWindow::takeReward, batch, "btn_Finish.png",
              phrase("global_event_take_reward"), atBig(712, 50));
    buttonsController->setZOrder(50);
}

// Pays the kinds one after another and clears each amount as it goes, so that another press after
// a false result continues with what is left. If the resource has no icon, for example, the first
// press has already given the experience and the resource, and the second goes straight on to the
// goods.
bool GlobalEventRewardWindow::payOut(GlobalEventBox& unpaid) const {
    DropController& drops = *DropController::instance();
    const Point from = DropController::coordFromWindowNode(rewardPicture_);
    if (unpaid.exp != 0)
        drops.displayDropAnimation(DropExp, from, kExpRewardIcon, std::exchange(unpaid.exp, 0), 0, 1, {});
    if (unpaid.hasMoney())
        drops.displayDropMoney(Money(std::exchange(unpaid.money, 0), unpaid.moneyType), from, 0);
    if (unpaid.hasResource()) {
        const int count = std::exchange(unpaid.rewardResourceCount, 0);
        // Resources and goods are added to the user here, before their icon is looked up.
        // Experience and money are only handed to the drops.
        user().addResource(unpaid.rewardResourceId, count, true);
        const std::string icon = resourceRewardIcon(unpaid.rewardResourceId);
        if (icon.empty()) return false;
        drops.displayDropAnimation(DropResource, from, icon, count, 0, 1, {});
        // The map's interface may not exist, and then there is no bar to bring up to date.
        if (MainMapInterface* const hud = MainMapInterface::existing())
            hud->getResourceBarController()->sync();
    }
    for (const int count = unpaid.artikulCount; unpaid.artikulId != 0 && unpaid.artikulCount > 0;) {
        // The goods go to the storage one at a time, each with its own animation, and the count
        // drops before each so that an early return does not repeat one.
        --unpaid.artikulCount;
        user().addToObjectsStorage(unpaid.artikulId);
        const std::string icon = artikulRewardIcon(unpaid.artikulId);
        if (icon.empty()) return false;
        drops.displayDropAnimation(DropArtikul, from, icon, count, 0, 1, {});
    }
    return true;
}

void GlobalEventRewardWindow::takeReward(Node* button) {
    if (!unpaid_) return reportError("Can't get reward!");
    // The server hears of the reward only when everything has been paid; until then the window
    // stays open and the button works.
    if (!payOut(*unpaid_)) return;
    ServerConnection::instance()->requestTemplate("sq", "guestEventFinish", "rc", "guestEventFinish");
    user().setGlobalEventSelfScore(0);
    user().setActiveGlobalEvent(kNoGlobalEvent);
    // The window is still there while it closes, and a second press must not run all this again.
    if (auto* const pressed = dynamic_cast<ScaleButton*>(button)) pressed->setIsEnabled(false);
    clcClose(button);
    // Needed here because clcClose completes the event only for a player who has not joined, and
    // this button exists only for one who has.
    completeEvent();
}

void GlobalEventRewardWindow::clcClose(Node* sender) {
    // One who took part and closes without taking the reward completes nothing, so the guest stays
    // and the setting remains unset.
    if (notJoined_) completeEvent();
    FarmWindow::clcClose(sender);
}

void GlobalEventRewardWindow::completeEvent() {
    NQ::NQSettings::instance()->setBool(true, GlobalEventData::completedSetting(eventId_));
    if (GlobalEventMapObject::isAlive(guest_)) guest_->goAway();
}

// --- The best farms ---

void GlobalEventRewardWindow::addWinners(const NQAmfCpp& winners) {
    addLabel(this, phrase("global_event_best_farms"), Font::Default, atBig(-874, -118).anchor(0, 0.5f));
    winnersView_ = ScrollView2::create({byDevice(1778), byDevice(414)}, ScrollHorizontal);
    winnersView_->setPosition(atBig(0, -346).position);
    addChild(winnersView_);
    // The hints get a controller inside the strip, so that they scroll along with the avatars.
    winnersButtons_ = ButtonsController::create(winnersView_, true, -1000);
    addButtonStateObserver(winnersButtons_);
    winnersView_->addChildAtPos(winnersButtons_, {});

    for (int i = 0; i < winners.size(); ++i) {
        const NQAmfCpp& winner = winners[i];
        const PersonalData* const known = user().getFriendByUid(winner.at("uid").toStr());
        // A friend is shown with the data and type the user already holds. Anyone else is built
        // from the winner's record and counts as a friend for the frame.
        addWinnerIcon(known ? *known : PersonalData(winner),
                      known ? known->getPersonalType() : PersonalTypeFriend, i, winner.at("score").toStr(),
                      winner.at("place").intValue());
    }
}

void GlobalEventRewardWindow::addWinnerIcon(const PersonalData& data, _PersonalType type, int index,
                                            const std::string& score, int place) {
    // The icon is made from the window's own copy, since the data passed in may be a temporary.
    FriendIcon* const avatar = silent(FriendIcon::create(winners_.emplace_back(data), batch.get(), nullptr));
    avatar->setTarget(this);
    avatar->setSelector(&GlobalEventRewardWindow::winnerClicked);
    const auto [width, height] = avatar->getContentSize();
    const Sprite* const frame =
        addPicture(avatar, batch, frameOf(data, type), at(width / 2, height / 2).whole().z(10));
    avatar->setScale(kAvatarScale);
    // From here on sizes are those of the enlarged avatar: one of 100 has its middle at 75.
    const Point middle = Point{width, height} * kAvatarScale / 2;
    const float frameWidth = frame->getContentSize().width * kAvatarScale;

    const Point giftPlace = atBig(260, 240).position;
    Sprite* const gift = makePicture(batch, "daily_bonus_box.png");
    gift->setScale(0.4f);
    pinTo(avatar, gift, giftPlace, 20);

    // A single letter gives the height of one line before the real name is set and fitted to the
    // frame.
    HtmlLabel* const name = makeLabel("A", Font::Default);
    const float lineHeight = name->getContentSize().height;
    name->setString(farmTitle(data.getName()));
    Utils::fitLabelContent(name, frameWidth);
    pinTo(avatar, name, {middle.x, -0.9f * lineHeight}, 40);

    Sprite* const ribbon = makePicture(batch, "Avatar_ribbon_orange.png");
    ribbon->setCascadeOpacityEnabled(true);
    addLabel(ribbon, plainText(score), Font::Default, atBig(150, 48));
    pinTo(avatar, ribbon, atBig(292, 14).position, 1000);

    const float step = 1.5f * frameWidth;
    // With a frame of 200 the step is 300: the first avatar stands at 100, the second at 400, and
    // the content is then 600 wide.
    winnersView_->addChildAtPos(avatar, {frameWidth / 2 + static_cast<float>(index) * step, byDevice(200)});
    winnersView_->setContentSize({static_cast<float>(index + 1) * step, byDevice(416)});

    const BoxRewardRect reward = getRewardForPlace(place);
    // Every winner shows the same gift box. Of the reward only the hint is used, and its picture
    // serves just for the width below.
    if (!reward.hint) return;
    // The hint is no child of the avatar, so the gift's place is counted from the avatar's lower
    // left corner, which requires the avatar to be in the strip already.
    addTo(winnersButtons_, reward.hint, at(avatar->getPosition() - middle + giftPlace));
    // This makes the hint as wide as the small gift: with a gift of 250 and a reward picture of
    // 100 the scale is 1.
    reward.hint->setScale(0.4f * gift->getContentSize().width /
                          std::max(1.0f, reward.node->getContentSize().width));
    reward.hint->setTarget(this);
    reward.hint->setButtonReactionEvent(ReactOnTouch);
    reward.hint->setTouchSelector(&GlobalEventRewardWindow::hintTouched);
}

void GlobalEventRewardWindow::winnerClicked(Node* avatar) {
    const auto* const winner = dynamic_cast<FriendIcon*>(avatar);
    if (!winner) return;
    // Keeps the window alive through the visit, because it is closed only afterwards.
    const engine::Ref<GlobalEventRewardWindow> hold(this);
    GameLogic::instance()->visitFriend(winner->getUid());
    // Calls the base class directly: the override would complete the event for a player who has
    // not joined, though he only went visiting.
    FarmWindow::clcClose(avatar);
}

void GlobalEventRewardWindow::hintTouched(Node* hint) {
    // It is also told of a finger that slides off.
    winnersView_->getButtons()->setIsActive(!static_cast<AButton*>(hint)->isPressed());
}

void GlobalEventRewardWindow::touchesEnded(const engine::TouchSet& touches) {
    // The hint's own selector would miss a touch that has scrolled. The strip is to see this one end first.
    if (winnersView_) callLater(0, this, &GlobalEventRewardWindow::hintReleased);
    GlobalEventFrame::touchesEnded(touches);
}

void GlobalEventRewardWindow::hintReleased() {
    // Takes over the state of the window's own buttons instead of simply switching on, so that a
    // window whose buttons are off keeps the strip's off too.
    winnersView_->getButtons()->setIsActive(buttonsController->getIsActive());
}
