// The right page: the crew, the reward and the time that is left.
#include "Classes/BrillianceFactory/BrillianceFactoryWindow.h"
#include "Classes/BrillianceFactory/Workers.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/GameData/GameBonus.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MapObjects/BrillianceFactoryMapObject.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/Layout/AtBig.h"
#include "EngineExtensions/ScrollView2/AddToList.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

static constexpr int kSlotsInRow = 5;

// Runs before the friends' groups exist, so addFriendToProductionSlot touches only the slots here.
// The order inside matters too: the slots come before the crew, and the heading and the timer
// before showWork, which uses them.
void BrillianceFactoryWindow::initProductionWindow() {
    Node* const panel =
        addSkin(baseSkin, "orange_frame", byDevice(960), byDevice(968), atBig(900, -66).anchor(1, 0.5f));
    addSlots(addSkin(panel, Skin::Frame, byDevice(917), byDevice(544), atBig(0, -192)));
    heading_ = addLabel(panel, centered(phrase("brill_factory_invite_15_friends")), Font::Default,
                        atBig(-6, 390), byDevice(950));
    // Only the first reward's count is shown; without rewards the label is left out.
    if (const auto& rewards = factory_->getRewards(); !rewards.empty())
        addLabel(panel, std::to_string(rewards.front()->getCount()) + " x", Font::Caption, atBig(-204, 212));
    addPicture(panel, batch, "brill_frame.png", atBig(0, 206).z(10));

    animation_ = SkeletAnimation::create("brill_production");
    if (animation_) {
        addTo(panel, animation_, atBig(0, 194).z(10))->setScale(byDevice(2 * 0.9f));
        animation_->setCascadeOpacityEnabled(true);
        animation_->playAnimation("idle", false);
    }
    timerPlate_ = addSkin(panel, "white_shape", byDevice(400), byDevice(80), atBig(154, 206));
    timerPlate_->setColor({255, 201, 145});
    timerPlate_->setVisible(false);
    timerLabel_ = addLabel(timerPlate_, "", Font::Default, atBig(74, 0));
    if (factory_->getFactoryState() != FactoryStopped) showWork();
    if (animation_) {
        // One step and then a halt until windowOpened lets it run.
        animation_->animate();
        animation_->isPaused = true;
    }
    for (const int uid : record_->getFabricUsers()) addFriendToProductionSlot(uid);
}

void BrillianceFactoryWindow::addSlots(Node* panel) {
    const engine::Size view{panel->getContentSize().width, panel->getContentSize().height - byDevice(16)};
    ScrollView2* const list = addTo(panel, ScrollView2::create(view, ScrollVertical), atBig(0, 8));
    addButtonStateObserver(list);
    // The number is placed by the picture's own, unscaled size, although the slot itself is
    // shrunk.
    const engine::Size size = makePicture(batch, "production_slot.png")->getContentSize();
    const engine::Point gap{byDevice(19.5f), byDevice(16)};
    // Five slots and six gaps fill the width: at 917 with gaps of 19.5 a side is 897.5 / 5 - 19.5
    // = 160, and a step 179.5.
    const float side = (view.width - gap.x) / kSlotsInRow - gap.x;
    const engine::Size step{gap.x + side, gap.y + side};

    const int count = factory_->getFriendSlotsCount();
    for (int i = 0; i < count; ++i) {
        engine::Sprite* const slot = makePicture(batch, "production_slot.png");
        shrinkToFit(slot, side);
        // With those sizes and a vertical gap of 16, index 7 stands in column 2 of row 1, at 359
        // and 176 before the gap is added.
        const engine::Point place(i % kSlotsInRow * step.width, i / kSlotsInRow * step.height);
        addToList(list, slot, at(gap + place).anchor(0, 1));
        addLabel(slot, std::to_string(i + 1), Font::Caption, at(middleOf(size)));
        slots_.push_back({slot});
    }
    // Rounds up to whole rows: 11 slots give 15 / 5 = 3, and 10 give 14 / 5 = 2.
    list->setContentSize({view.width, (count + kSlotsInRow - 1) / kSlotsInRow * step.height});
}

void BrillianceFactoryWindow::addFriendToProductionSlot(int uid) {
    // Takes the first free slot. A uid without a profile still gets one, with an avatar that has
    // no level.
    const auto slot = std::ranges::find(slots_, -1, &ProductionSlotNode::uid);
    if (slot == slots_.end()) return reportError("All production slots busy.");
    addTo(slot->sprite, createFriendIcon(findWorker(uid), true), at(middleOf(slot->sprite)));
    slot->uid = uid;
    // While the page is being built there are no rows to take away; createFriendsGroup leaves the
    // crew out later.
    if (groups_.empty()) return;
    removeFriendFromGroup(ActiveFriends, uid);
    updateScroll();
}

void BrillianceFactoryWindow::showWork() {
    if (animation_) animation_->playAnimation("work", false);
    heading_->setString(centered(phrase("brill_factory_production")));
    timerPlate_->setVisible(true);
    // Only after the plate is visible, since updateCountdown does nothing before; without this
    // call the label would wait for the next tick.
    updateCountdown();
}

void BrillianceFactoryWindow::updateCountdown() {
    if (!timerPlate_->isVisible()) return;
    timerLabel_->setString(Utils::getTimeStrCompact(factory_->calculateRemainsProductionTime(), true));
}

void BrillianceFactoryWindow::productionStarted(int objectId) {
    if (objectId != objectId_ || !factory_ || closed) return;
    showWork();
    updateInterface();
}

void BrillianceFactoryWindow::productionStopped(int objectId) {
    if (objectId != objectId_ || !factory_ || closed) return;
    if (animation_) animation_->playAnimation("idle", false);
    timerPlate_->setVisible(false);
    updateInterface();
}
