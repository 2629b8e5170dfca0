/*
 * Carries out what the player does in the station's window. A box goes from completeOrderClicked,
 * at times by way of a question about the last goods, through completeBox to GameLogic;
 * completeBoxCallback then marks it in the train's data, draws the window anew and lets the reward
 * fly. For the full train, completeTrainClicked changes the data and tells the server before
 * showFullReward starts the flights. The flights start from the pictures in the window's labels,
 * so those labels must be up to date by then.
 */
#include "Classes/TrainStation/TrainStation.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/StatisticsManager.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/LastCrop/LastCrop.h"
#include "Classes/League/RatingController.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"
#include "NQ/NQSettings.h"

using engine::Point;
using NQ::NQAmfCpp;

static constexpr const char* kExpIcon = "exp_star_order.png";
static constexpr const char* kRatingIcon = "icon_rating.png";

// The first id that is set wins, so a player with both is known by "fb".
static NQAmfCpp ownSocialId() {
    const NQ::NQSettings& settings = *NQ::NQSettings::instance();
    if (settings.isSet("fbId")) return NQAmfCpp::Members{{"fb", settings.objectForKey("fbId")}};
    if (settings.isSet("twId")) return NQAmfCpp::Members{{"tw", settings.objectForKey("twId")}};
    return NQAmfCpp::Members{{"unknown", ""}};
}

// Where that picture of the label is on the screen, if it has so many.
static Point placeOfPicture(const HtmlLabel& label, std::size_t index, Point otherwise) {
    const auto pictures = label.getInsertedSprites();
    return index < pictures.size() ? DropController::coordFromWindowNode(pictures[index]) : otherwise;
}

// Money and experience are credited when they land.
static void fly(_DropType type, const std::string& icon, int count, Point from) {
    if (count > 0) DropController::instance()->displayDropAnimation(type, from, icon, count, 0, 1, {});
}

// --- A box ---

void TrainStation::completeOrderClicked(Node*) {
    TrainData& train = user().getTrainData();
    // With no box chosen this is the blank one, so haveBox must be asked before anything is done
    // with it.
    const TrainBox& box = train.getBoxById(currentBoxId_);
    if (!train.haveBox(currentBoxId_) || box.done) return;
    // Exactly enough will do: a box that wants 5 goes on with 5 in stock, and with 4 the player is
    // told what is lacking.
    if (user().getResourceCount(box.resourceId) < box.count)
        return NotEnoughRes::show({box.id, NotEnoughForTrainBox});
    if (!user().isLastResource(box.resourceId, box.count)) return completeBox(box.id);
    // The question is given the box's id and not the box, since the answer may come after the
    // window has gone.
    LastCrop::ask(box.resourceId, &LastCrop::setTrainAccept, box.id);
}

void TrainStation::completeBox(int boxId) { GameLogic::instance()->completeTrainBox(boxId); }

void TrainStation::completeBoxCallback(int boxId, bool success) {
    // Without a panel the window is about to close.
    if (!completeButton_ || !user().getTrainData().haveBox(boxId)) return;
    TrainBox& box = user().getTrainData().getBoxById(boxId);
    // Set after a refusal too, so that the box cannot be tried again. The -1 stands for no helper;
    // only a success on a friend's farm puts the player's own uid in its place.
    box.done = true;
    box.helpedUid = -1;
    if (success && !user().getIsUserFarm()) {
        box.helpedUid = user().getSelfUid();
        box.helpedSocialId = ownSocialId();
    }
    // All of this comes before showBoxFilled, which takes the pictures' places from the reward
    // label that updateCurOrderInfo has just written for this box.
    movePointerToOrder(nullptr);
    updateSendTrainState();
    updateAllButtonsState();
    updateCurOrderInfo(boxId);
    if (success) return showBoxFilled(box);
    MapMessageController::instance()->showOneInTime(phrase("complete_friend_box_error"),
                                                    completeButton_->getPosition(), MessageTrade, true);
}

void TrainStation::showBoxFilled(const TrainBox& box) {
    DropController& drops = *DropController::instance();
    const Point button = DropController::coordFromWindowNode(completeButton_);
    const Point start = placeOfPicture(*boxRewardLabel_, 0, button);
    const engine::Size size = completeButton_->getContentSize();
    const RatingAction kind =
        user().getIsUserFarm() ? RatingAction::OwnTrainBox : RatingAction::FriendsTrainBox;
    fly(DropRating, kRatingIcon, RatingController::action(kind, box.id), start + middleOf(size));
    drops.displayCostAnimation({{box.resourceId, box.count}}, 1, {size.width / 2 * 0.85f, size.height * 2.1f},
                               completeButton_);
    drops.displayDropMoney(box.money, start, 0);
    // The comparison serves as the index: with money the star is picture 1, without it picture 0.
    // If the label has no such picture, the flight starts at the button.
    fly(DropExp, kExpIcon, box.exp, placeOfPicture(*boxRewardLabel_, box.money.getCount() > 0, button));
}

void TrainStation::askForHelpClicked(Node*) {
    TrainData& train = user().getTrainData();
    if (!train.haveBox(currentBoxId_)) return;
    ServerConnection::instance()->helpMeWithTrainBox(currentBoxId_);
    // Set without waiting for the server's answer. The two updates below then dim the ask button
    // and change the box's picture.
    train.getBoxById(currentBoxId_).helpMe = true;
    updateCurOrderInfo(currentBoxId_);
    updateAllButtonsState();
    FacebookShareController::instance()->share(ShareAskedHelpTrain, "", ShareAsksPlayer);
}

// --- The full train ---

void TrainStation::completeTrainClicked(Node*) {
    if (!user().checkIsFullTrain()) return;
    // The window outlives this by a moment, in which it must not pay again.
    sendButton_->setIsEnabled(false);
    TrainData& train = user().getTrainData();
    // Ends the stay now: from the next second on canShowStation is false.
    train.leaving = serverTime();
    if (train.reward.hasResource()) {
        // The goods are in the storage at once, before their flight starts, unlike money and
        // experience.
        user().addResource(train.reward.resourceId, train.reward.resourceAmount, true);
        if (MainMapInterface* const hud = MainMapInterface::existing())
            hud->getResourceBarController()->sync();
    }
    MapController::instance()->changeTrainTime(train.arriving);
    ServerConnection::instance()->completeTrain();
    StatisticsManager::instance()->addStatistics("TRAIN_INCOME", train.reward.money.getCount());
    // This only schedules the closing, so the label and the button are still there for
    // showFullReward to start from.
    closeSoon();
    showFullReward();
}

void TrainStation::showFullReward() {
    const TrainData::Reward& reward = user().getTrainData().reward;
    const engine::Size size = sendButton_->getContentSize();
    const Point button =
        DropController::coordFromWindowNode(sendButton_) + Point{-size.width, size.height} / 2;
    const Point start = placeOfPicture(*fullRewardLabel_, 0, button);
    // The line shows money, experience and goods, each only if there is any.
    const std::size_t expPicture = reward.money.getCount() > 0;
    // The two comparisons add up to the number of pictures before the goods: 2 with money and
    // experience, 1 with only one of them, 0 with neither.
    const std::size_t goodsPicture = expPicture + (reward.exp > 0);

    if (reward.hasResource()) {
        fly(DropResource, resourceIcon(reward.resourceId), reward.resourceAmount,
            placeOfPicture(*fullRewardLabel_, goodsPicture, button));
    }
    fly(DropRating, kRatingIcon, RatingController::action(RatingAction::FullTrain, {}), start);
    if (reward.money.getCount() != 0) DropController::instance()->displayDropMoney(reward.money, start, 0);
    // If the star is missing from the label, its flight starts one star's width to the left of the
    // button.
    const Point besideButton = button - Point{makePicture(batch, kExpIcon)->getContentSize().width, 0};
    fly(DropExp, kExpIcon, reward.exp, placeOfPicture(*fullRewardLabel_, expPicture, besideButton));
}
