/*
 * Keeps a factory's picture and taps in step with one of three states: stopped, running or
 * finished. The state comes from the object's record through updatePhases, or straight from the
 * start, stop and finish calls; both ways end in playCurrentPhaseAnimation, which draws the
 * picture anew. The figures and rewards come from setData, which create calls; until then the
 * numbers are zero and there are no rewards. A tap collects a finished reward, and otherwise opens
 * the factory window.
 */
#include "Classes/MainMap/MapObjects/BrillianceFactoryMapObject.h"

#include "Classes/BrillianceFactory/BrillianceFactoryWindow.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/GameBonus.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/MapObjects/ReadyHighlight.h"
#include "Classes/UserController/PersonalData.h"
#include "Classes/UserController/ServerTime.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using NQ::NQAmfCpp;

BrillianceFactoryMapObject* BrillianceFactoryMapObject::create(const std::string& name,
                                                               const NQAmfCpp& artikul) {
    auto* const factory = createMapObject<BrillianceFactoryMapObject>(name);
    if (factory) factory->setData(artikul);
    return factory;
}

BrillianceFactoryMapObject::BrillianceFactoryMapObject()
    : rewardHolder_(addTo(this, Node::create(), at(0, 0))), rewardBatch_(addBatch(this, "Interface")) {}

// Without "typeInfo" the old settings stay, which on a new object are zeros, and create still
// returns the object.
void BrillianceFactoryMapObject::setData(const NQAmfCpp& artikul) {
    if (!artikul.isSet("typeInfo")) {
        return reportErrorAt("Classes/MainMap/MapObjects/BrillianceFactoryMapObject", 90, __func__,
                             "Invalid data into amf for brilliance factory object.");
    }
    const NQAmfCpp& settings = artikul.at("typeInfo");
    friendSlots_ = settings.at("friendsCount").intValue();
    maxAbsence_ = settings.at("friendsMaxAbsence").intValue();
    productionTime_ = settings.at("productionTime").intValue();
    // Emptied first, so that a second setData does not double the rewards.
    rewards_.clear();
    const NQAmfCpp& production = settings.at("production");
    for (int i = 0; i < production.size(); ++i) {
        // An entry that gives no bonus is skipped, so rewards_ holds no null and its users need no
        // check.
        if (auto reward = BonusCreator::create(production[i].at("bonus")))
            rewards_.push_back(std::move(reward));
    }
}

// Takes the present run and the time worked before it from the full time. With 3600 to do, 600
// processed, a start at 1000 and now 1500, it gives 3600 - 500 - 600 = 2500. Late calls give 0,
// and so does a missing record.
int BrillianceFactoryMapObject::calculateRemainsProductionTime() const {
    const auto record = getObjectData();
    if (!record) return 0;
    const int running = serverTime() - record->getFabricStartTime();
    return std::max(0, productionTime_ - running - record->getFabricProcessedTime());
}

// Neither duplicates nor free slots are checked here; that is up to the caller.
void BrillianceFactoryMapObject::addFriend(const PersonalData* worker) {
    if (const auto record = getObjectData()) record->getFabricUsers().push_back(worker->getUid());
}

void BrillianceFactoryMapObject::removeFriends(const std::set<int>& uids) {
    if (const auto record = getObjectData()) record->removeFabricUsers(uids);
}

// --- The state and its picture ---

void BrillianceFactoryMapObject::updatePhases() {
    initState();
    playCurrentPhaseAnimation();
}

void BrillianceFactoryMapObject::initState() {
    const auto record = getObjectData();
    if (!record) return;
    // A start time wins over the finished flag, which is read only when nothing runs.
    if (record->getFabricStartTime() >= 1) {
        state_ = FactoryRunning;
    } else {
        state_ = record->getIsProductionFinished() ? FactoryFinished : FactoryStopped;
    }
}

// Leaves the record alone, so the next updatePhases replaces this state with whatever the record
// says.
void BrillianceFactoryMapObject::showState(BrillianceFactoryState state) {
    state_ = state;
    playCurrentPhaseAnimation();
}

void BrillianceFactoryMapObject::playCurrentPhaseAnimation() {
    // Cleared in every state, or the reward would outlive its collection and repeated calls would
    // pile up copies.
    rewardHolder_->removeAllChildren();
    playAnimation(state_ == FactoryRunning ? "phase_2" : "phase_1");
    if (state_ == FactoryFinished) updateFinishedProductAnimation();
}

void BrillianceFactoryMapObject::updateFinishedProductAnimation() {
    addReadyHighlight(rewardHolder_, rewardBatch_);
    addPicture(rewardHolder_, rewardBatch_, "bank_brills_3.png", at(byDevice(26), byDevice(24)).z(100))
        ->setScale(0.7f);
    // The label shows the count of the first reward only, though takeReward drops them all.
    if (rewards_.empty()) return;
    addLabel(rewardHolder_, "x" + std::to_string(rewards_.front()->getCount()), Font::Default,
             at(byDevice(80), byDevice(50)).z(100));
    placed(rewardHolder_, at(0, -0.3f * visibleFrame().size.height).z(102));
}

// --- Taps ---

void BrillianceFactoryMapObject::onClick(engine::Touch* touch) {
    const auto record = getObjectData();
    if (!record) return;
    if (record->getFinishBuildingTime() > 0) return ManufactureMapObject::onClick(touch);

    // The callback reads state_ when it runs, so it shows the state of that moment and not the one
    // at the tap.
    playAnimation("click_1", true,
                  BoundCallCreator::create(this, &BrillianceFactoryMapObject::playCurrentPhaseAnimation));
    if (state_ == FactoryFinished) return takeReward();
    BrillianceFactoryWindow* const window = BrillianceFactoryWindow::instance();
    window->initWithMapObject(getObjectId());
    WindowManager::instance()->addWindow(window);
}

void BrillianceFactoryMapObject::takeReward() {
    // Stopped before the reward is asked for, so a second tap opens the window instead of
    // collecting again.
    showState(FactoryStopped);
    GameLogic::instance()->takeBrillFactoryProductionReward(getObjectId());
    for (const auto& reward : rewards_) reward->showDrop(getPosOfDrop(0), {});
}
