/*
 * Keeps the player's clock, level, experience and money, and finds the profiles they depend on.
 * Changes go into the profile or the purse first and to the listeners after, so a listener that
 * asks back reads the new values. Profiles are looked up by uid and may be missing: the getters
 * then answer zero or an empty name, while changes to experience and level are reported and
 * dropped.
 */
#include "Classes/UserController/UserController.h"

#include "Classes/GameData/DataHolder.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "EngineExtensions/CallerManager/ClockCall.h"
#include "NQ/ErrorReport.h"
#include "SocialSDK/MainSocialDelegate.h"

using NQ::NQAmfCpp;

UserController::UserController() {
    performServerTimeIncrement();
    MainSocialDelegate::subscribe(this);
    loadFriends();
}

UserController::~UserController() { MainSocialDelegate::unsubscribe(this); }

void UserController::report(const std::string& message, const std::source_location& place) {
    reportErrorIn("Classes/UserController/UserController", message, place);
}

// An answer that still arrives finds an empty queue and slot -1, so it changes neither items nor
// money.
void UserController::forgetOpenRequests() {
    collections_.sends = {};
    collections_.paidCancelSlot = -1;
}

void UserController::forgetFarm() {
    // The profiles stay and lose only their relation. The super friend is added after this loop,
    // which would clear him too.
    for (auto& [uid, person] : persons_) person.setPersonalType(PersonalTypeNone);
    addSuperFriend();
    saveFriends();
    leagues_ = {};
    rain_ = {};
}

void UserController::performServerTimeIncrement() {
    CallerManager& calls = *CallerManager::instance();
    // The old tick goes first, since two of them would run the clock twice as fast.
    calls.breakFunc(CallerManager::ById, {}, nullptr, kClockCallId);
    calls.addFunc(BoundCallCreator::create(this, &UserController::incServerTime), 1, 1, kClockCallId);
}

void UserController::incServerTime() {
    if (serverTime_ > 0) ++serverTime_;
}

int UserController::getLevel() {
    const PersonalData* const owner = getCurrentPersData();
    return owner ? owner->getLevel() : 0;
}

int UserController::getSelfLevel() {
    const PersonalData* const player = getSelfPersData();
    return player ? player->getLevel() : 0;
}

int UserController::getExp() {
    const PersonalData* const player = getSelfPersData();
    return player ? player->getExp() : 0;
}

// From the last level's experience on the look-up finds no level, and the player has that last one.
static int levelForExp(int exp, int present) {
    const DataHolder& data = *DataHolder::instance();
    const int level = data.getLevelForExp(exp);
    if (level != DataHolder::BeyondLastLevel) return level;
    // An empty table has no last entry to read, so the present level stands.
    return data.levels.empty() ? present : data.levels.rbegin()->first;
}

void UserController::updateExp(int exp) {
    PersonalData* const player = getSelfPersData();
    if (!player) {
        report("persData == NULL");
        return;
    }
    player->setExp(exp);
    const int level = levelForExp(exp, player->getLevel());
    // Experience raises the level but doesn't lower it: at level 7, a total that gives 6 leaves 7,
    // and one that gives 9 goes there in a single change.
    if (level > player->getLevel()) changeLevel(level);
    notifyObservers<ExpProtocol>(&ExpProtocol::updateExp, exp);
}

void UserController::changeLevel(int level) {
    PersonalData* const player = getSelfPersData();
    if (!player) {
        report("persData == NULL");
        return;
    }
    // An unchanged level is not announced; a lower one is accepted here, unlike in updateExp.
    if (player->getLevel() == level) return;
    player->setLevel(level);
    notifyObservers<LevelProtocol>(&LevelProtocol::updateLevel, level);
}

NQAmfCpp UserController::getLevelupData() {
    if (levelups_.empty()) return {};
    NQAmfCpp oldest = std::move(levelups_.front());
    levelups_.pop();
    return oldest;
}

void UserController::notifyMoney() {
    notifyObservers<MoneyProtocol>(&MoneyProtocol::updateMoney, getMoneyGold(), getMoneyBrilliant());
}

void UserController::addMoney(const Money& amount) {
    purseFor(amount).add(amount);
    notifyMoney();
}

void UserController::takeMoney(const Money& amount) {
    purseFor(amount).sub(amount);
    notifyMoney();
}

void UserController::updateMoney(const Money& amount) {
    purseFor(amount).set(amount);
    notifyMoney();
}

void UserController::updateMoney(int gold, int brilliants) {
    // Both purses are set before the one notice, so no listener sees new gold beside old
    // brilliants.
    gold_.setCount(gold);
    brilliants_.setCount(brilliants);
    notifyMoney();
}

bool UserController::checkEnoughMoney(const Money& amount) const { return purseFor(amount).isEnough(amount); }

PersonalData* UserController::getFriendByUid(const std::string& uid) {
    // An unknown uid adds no empty profile, and the pointer stays good while others are added,
    // until this entry is removed.
    const auto found = persons_.find(uid);
    return found == persons_.end() ? nullptr : &found->second;
}

std::string UserController::getFarmName() {
    const PersonalData* const owner = getCurrentPersData();
    return owner ? owner->getName() : std::string();
}

int UserController::getSuperFriendId() {
    const NQAmfCpp* const settings = DataHolder::instance()->superFriendSettings;
    // Remembered once found; without settings it answers 0 and looks again at the next call.
    if (superFriendId_ == 0 && settings) superFriendId_ = settings->at("uid").intValue();
    return superFriendId_;
}
