/*
 * Draws the row of boxes from the player's own score, pays a box that a hand-in has filled, and
 * replaces the row with a closing view once all are full. updateBoxes starts each drawing by
 * discarding boxNodes_ and the hints of the old row. The closing view belongs to the window itself
 * and is drawn once, after which boxesComplete_ stops further updates. Both views put rewards on
 * their plates through showReward, and payBox reads the same reward descriptions to choose the
 * drop.
 */
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GlobalEvent/GlobalEventWindow.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Skins/ColorGroup.h"
#include "NQ/NQDefine.h"

using engine::Point;
using engine::Sprite;

// The tags of the rewards' hints.
static constexpr int kFirstBoxTag = 5463;
static constexpr int kCommonRewardTag = 22;
static constexpr int kLeaderRewardTag = 33;

static constexpr int kPlateZOrder = 50;
// Stands for those who are not among the best.
static constexpr int kCommonPlace = 100;

// So far from that point, in the units of big devices.
static Placement beside(Point point, float x, float y) { return at(point + Point{byDevice(x), byDevice(y)}); }
static Placement plateAbove(Point box) { return beside(box, 0, 180); }

// The anchor is taken into account: at x 100 and a width of 50, an anchor of 0 gives 150 and one
// of 0.3 gives 135. Scale is not.
static float rightOf(const engine::Node* node) {
    return node->getPosition().x + (1 - node->getAnchorPoint().x) * node->getContentSize().width;
}

void GlobalEventWindow::updateBoxes() {
    // The closing view is not part of boxNodes_, so drawing it again would lay a second one over
    // the first.
    if (boxesComplete_) return;
    if (boxNodes_) boxNodes_->removeFromParent();
    // The hints are found in buttonsController by tag. Boxes that were not full have none, so a
    // null is normal here.
    for (int i = 0; i < GlobalEventDescription::kBoxCount; ++i) {
        if (AButton* const hint = buttonsController->getButtonByTag(kFirstBoxTag + i))
            hint->removeFromParent();
    }
    boxNodes_ = addTo(this, engine::autoreleased(new ColorGroup), at(0, 0));

    // Starts as the whole score and loses the need of each box passed. With needs of 10, 20 and 30
    // and a score of 25, the boxes read 10/10, 15/20 and ?/?. Past the first unfilled box the
    // value is no longer shown.
    int left = UserController::instance()->getGlobalEventSelfScore();
    const int fullCount = event_.countFullBoxes(left);
    boxesComplete_ = fullCount == GlobalEventDescription::kBoxCount;
    if (boxesComplete_) return showBoxesCompleteView();
    for (int i = 0; i < GlobalEventDescription::kBoxCount; ++i) {
        const std::string need = std::to_string(event_.boxes[i].resourceCount);
        if (i < fullCount)
            addBox(i, true, need, need);
        else if (i == fullCount)
            addBox(i, false, inRed(std::to_string(left)), need);
        else
            addBox(i, false, inRed("?"), "?");
        left -= event_.boxes[i].resourceCount;
    }
}

// The step follows the picture's width: where a unit is one pixel and the box is 200 wide, box 2
// stands at -700 + 2 * 234 = -232. payBox uses the same place, so a drop starts from its box.
Point GlobalEventWindow::placeOfBox(int index) const {
    const float step = byDevice(34) + makePicture(batch, "big_box.png")->getContentSize().width;
    return {byDevice(-700) + static_cast<float>(index) * step, byDevice(-110)};
}

void GlobalEventWindow::addBox(int index, bool isFull, const std::string& progress, const std::string& need) {
    const Point box = placeOfBox(index);
    addPicture(boxNodes_, batch, "big_box.png", at(box));
    // A full box gets its cap and a visible reward with a hint; another gets only a covered plate,
    // drawn behind the box.
    if (isFull) {
        addPicture(boxNodes_, batch, "big_box_cap.png", beside(box, 0, 75));
        showReward(addPicture(boxNodes_, batch, "Global_event_bonus.png", plateAbove(box).z(kPlateZOrder)),
                   GlobalEventData::getRewardSpriteForBox(boxNodes_, event_.boxes[index]),
                   kFirstBoxTag + index);
    } else {
        addPicture(boxNodes_, batch, "Global_event_bonus_hide.png", plateAbove(box).z(-1));
    }

    // The three read as a fraction.
    const auto addNumber = [this](const std::string& text, const Placement& place) {
        addLabel(boxNodes_, centered(text), Font::Default, place.z(kPlateZOrder), byDevice(200))
            ->setRotation(-49);
    };
    addNumber(progress, beside(box, 34, -19));
    addPicture(boxNodes_, batch, "palochka.png", beside(box, 62, -40));
    addNumber(need, beside(box, 84, -59));
}

void GlobalEventWindow::payBox(int index) {
    const GlobalEventBox& box = event_.boxes[index];
    const BoxRewardRect reward = GlobalEventData::getRewardSpriteForBox(boxNodes_, box);
    // The drops count from the middle of the screen: a plate at 700, 500 with the centre at 512,
    // 384 gives 188, 116.
    const Point from =
        boxNodes_->toWorld(plateAbove(placeOfBox(index)).position) - NQDefine::getScreenCenter();
    DropController& drops = *DropController::instance();
    // Money is left to displayDropMoney entirely, so the steps below are for other rewards.
    if (reward.dropType == DropGold || reward.dropType == DropBrilliants)
        return drops.displayDropMoney(reward.money, from, 0);

    UserController& user = *UserController::instance();
    // Resource and artikul are tested separately, so a box may give both. An artikul is added
    // piece by piece: a count of 3 makes three calls.
    if (box.hasResource()) user.addResource(box.rewardResourceId, box.rewardResourceCount, true);
    for (int i = 0; box.hasArtikul() && i < box.artikulCount; ++i) user.addToObjectsStorage(box.artikulId);
    // What was added above stays granted, only without an animation.
    if (reward.dropType == BoxRewardRect::kNoDrop) return;
    drops.displayDropAnimation(static_cast<_DropType>(reward.dropType), from, reward.pictureName,
                               reward.count, 0, 1, {});
}

// Without a node the plate stays empty and the hint is not touched. The count is placed in the
// plate's own coordinates: on one of 100 by 80 it starts at 70, 56.
void GlobalEventWindow::showReward(Sprite* plate, const BoxRewardRect& reward, int tag) {
    if (!reward.node) return;
    putOnPlate(plate, reward);
    reward.hint->setTag(tag);
    const auto [width, height] = plate->getContentSize();
    addLabel(plate, "x" + std::to_string(reward.count), Font::Default,
             at(0.7f * width, 0.7f * height).anchor(0, 0));
}

// Takes the window as parent instead of boxNodes_, because the closing view hangs on the window.
GlobalEventData::BoxRewardRect GlobalEventWindow::getRewardForPlace(int place) {
    return GlobalEventData::getRewardSpriteForBox(this, event_.rewardOf(place));
}

void GlobalEventWindow::showBoxesCompleteView() {
    descriptionLabel_->setVisible(false);
    const float width = getContentSize().width;
    const Point leftEdge{-width / 2, 0};

    const Sprite* const boxes =
        addPicture(this, batch, "boxes_complete.png", beside(leftEdge, 60, 280).anchor(0, 0.5f));
    const float y = boxes->getPosition().y;
    const Sprite* const tick = addPicture(this, batch, "tick.png", at(rightOf(boxes), y).anchor(0.3f, 0.5f));
    // The label is placed by its middle, hence the half width added below. For a window 1000 wide
    // and a tick at -340, the text wraps at 400 + 340 = 740.
    const float wrapWidth = 0.4f * width - tick->getPosition().x;
    addLabel(this, phrase("global_event_full_boxes"), Font::Description,
             at(rightOf(tick) + byDevice(20) + wrapWidth / 2, y), wrapWidth);

    // Needs a resource that the game data knows, as the record is used unchecked.
    const std::string goods = DataHolder::instance()->getResourceById(event_.resourceId)->at("title").toStr();
    const float textWidth = byDevice(580);
    const Point text = beside(leftEdge, 80, -40).position;
    addLabel(this, phrase("global_event_continue", goods.c_str()), Font::Description,
             at(text.x + textWidth / 2, text.y), textWidth);
    // Follows the text column: in the units of big devices, a left edge at -915 puts the text at
    // -835, its end at -255 and the box at -75.
    const Point box{text.x + textWidth + byDevice(180), byDevice(-100)};
    addPicture(this, batch, "big_box.png", at(box));
    addPicture(this, batch, "globus_for_box.png", beside(box, 62, -40));
    showReward(addPicture(this, batch, "Global_event_bonus.png", plateAbove(box).z(kPlateZOrder)),
               getRewardForPlace(kCommonPlace), kCommonRewardTag);

    const Point plate{width / 2 - byDevice(180), box.y + byDevice(60)};
    const float frameWidth = byDevice(628);
    const Point frame = beside(plate, -300, 0).position;
    addSkin(this, "orange_frame", frameWidth, byDevice(146), at(frame));
    addLabel(this, centered(phrase("global_event_leader")), Font::Default, beside(frame, -60, 0),
             0.8f * frameWidth);
    // Place 1 picks the leader's reward, where the box to the left shows that of kCommonPlace.
    showReward(addPicture(this, batch, "Global_event_bonus.png", at(plate).z(kPlateZOrder)),
               getRewardForPlace(1), kLeaderRewardTag);
}
