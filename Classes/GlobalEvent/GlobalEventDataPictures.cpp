/*
 * Chooses how the reward of a box is shown: one picture, its hint, and the type and count for the
 * drop animation. The kinds are checked in a fixed order and write into the same BoxRewardRect, so
 * a later kind replaces what an earlier one has set. Pictures come from atlas groups added to the
 * parent, and a group or sprite that is missing leaves the node null.
 */
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GlobalEvent/GlobalEventData.h"
#include "Classes/GlobalEvent/RewardIcons.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/HintButton/PhraseHint.h"
#include "Classes/MainMap/DropController/DropController.h"

using engine::Node;
using BoxRewardRect = GlobalEventData::BoxRewardRect;

static constexpr int kTextHintPriority = 100;
static constexpr int kGoodsHintPriority = -1000;

// Null when the group lacks it.
static Node* pictureOf(Node* parent, const char* group, const std::string& name) {
    Batch* const batch = addBatch(parent, group);
    return batch ? batch->getSprite(name) : nullptr;
}

static void showWithText(BoxRewardRect& reward, Node* parent, const char* picture, const std::string& text) {
    reward.node = pictureOf(parent, "Interface", picture);
    // Set to null as well when there is no picture, so that the hint of an earlier kind does not
    // outlive its picture.
    reward.hint =
        reward.node ? HintButton::createAsPhrase(reward.node, text, true, kTextHintPriority) : nullptr;
}

static void showMoney(BoxRewardRect& reward, Node* parent, const Money& money) {
    reward.money = money;
    reward.count = money.getCount();
    // A currency that is neither of these two sets only the money and the count.
    if (money.isGold()) {
        showWithText(reward, parent, "gold_coin.png", inlinePicture("gold_coin.png") + money.getCountStr());
        reward.dropType = DropGold;
    } else if (money.isBrilliant()) {
        showWithText(reward, parent, "tasks_icon_brill.png",
                     inlinePicture("brill.png") + "x" + money.getCountStr());
        // putOnPlate starts from this scale when it fits the picture to a plate.
        if (reward.node) reward.node->setScale(0.6f);
        reward.dropType = DropBrilliants;
    }
}

BoxRewardRect GlobalEventData::getRewardSpriteForBox(Node* parent, const GlobalEventBox& box) {
    BoxRewardRect reward;
    if (box.hasArtikul()) {
        reward.pictureName = artikulRewardIcon(box.artikulId);
        // Nothing else is set yet, so the caller gets no node, no hint and kNoDrop, even if the
        // box also holds other kinds.
        if (reward.pictureName.empty()) return reward;
        reward.node = pictureOf(parent, "ShopIcons", reward.pictureName);
        if (reward.node)
            reward.hint = HintButton::createAsArticul(reward.node, box.artikulId, kGoodsHintPriority);
        reward.dropType = DropArtikul;
        reward.count = box.artikulCount;
    }
    if (box.exp != 0) {
        showWithText(reward, parent, kExpRewardIcon, inlinePicture(kExpRewardIcon) + std::to_string(box.exp));
        reward.pictureName = kExpRewardIcon;
        reward.dropType = DropExp;
        reward.count = box.exp;
    }
    // A box with 50 experience and 3 gold ends up with the coin, DropGold and a count of 3.
    if (box.hasMoney()) showMoney(reward, parent, Money(box.money, box.moneyType));
    if (box.hasResource()) {
        reward.pictureName = resourceRewardIcon(box.rewardResourceId);
        if (reward.pictureName.empty()) return reward;
        reward.node = pictureOf(parent, "Icons", reward.pictureName);
        reward.hint =
            reward.node ? HintButton::createAsResource(reward.node, box.rewardResourceId, kGoodsHintPriority)
                        : nullptr;
        reward.dropType = DropResource;
        reward.count = box.rewardResourceCount;
    }
    return reward;
}
