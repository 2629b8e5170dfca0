/*
 * Turns records from the game data into bonuses that can be shown, applied and compared.
 * BonusCreator::create picks the class by the record's "choice" and then lets init read the
 * members of that kind. Showing goes through DropController, with the type and picture that the
 * class names; applying goes to UserController, or to FortuneData for stars. A record that lacks
 * its members leaves a bonus that gives nothing.
 */
#include "Classes/GameData/GameBonus.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Icons.h"
#include "Classes/Minigames/Fortune/FortuneData.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using engine::Point;
using engine::Sprite;
using NQ::NQAmfCpp;
using BonusPtr = std::shared_ptr<GameBonus>;

static constexpr int kLabelOnTheRight = 1;

static BonusPtr makeBonus(const std::string& choice) {
    if (choice == BonusCreator::BONUS_MONEY) return std::make_shared<MoneyBonus>();
    if (choice == BonusCreator::BONUS_EXP) return std::make_shared<ExpBonus>();
    if (choice == BonusCreator::BONUS_RESOURCE) return std::make_shared<ResourceBonus>();
    if (choice == BonusCreator::BONUS_ARTIKUL) return std::make_shared<ArtikulBonus>();
    if (choice == BonusCreator::BONUS_FORTUNE) return std::make_shared<FortuneBonus>();
    return nullptr;
}

BonusPtr BonusCreator::create(const NQAmfCpp& record) {
    if (!record.isSet("choice")) reportError("Incorrect AMF passed to BonusCreator");
    BonusPtr bonus = makeBonus(record.at("choice").toStr());
    // An unknown choice comes out as null, which callers have to check for.
    if (bonus) bonus->init(record);
    return bonus;
}

// Shows the full count. Kinds whose count shouldn't stand beside the picture override this and
// pass 1.
Sprite* GameBonus::getDropSprite(bool noLabel) const { return makeDropSprite(getCount(), noLabel); }

Sprite* GameBonus::makeDropSprite(int count, bool noLabel) const {
    return DropController::instance()->getDropSprite(getDropType(), getImageName(), count, kLabelOnTheRight,
                                                     noLabel);
}

void GameBonus::showDrop(Point from, Point to) const { flyDrop(from, to, getCount()); }

void GameBonus::flyDrop(Point from, Point to, int count) const {
    DropController::instance()->displayDropAnimation(getDropType(), from, getImageName(), count, 0,
                                                     kLabelOnTheRight, to);
}

void MoneyBonus::init(const NQAmfCpp& record) {
    // Both members are needed to build the amount. Without them it stays at 0 gold.
    if (!record.isSet("money") || !record.isSet("moneyType")) return;
    money_ = Money(record, "money");
}

std::string MoneyBonus::getImageName() const {
    return money_.isGold() ? "large_coin.png" : "large_brill.png";
}

void MoneyBonus::applyToUser() const { UserController::instance()->addMoney(money_); }

bool MoneyBonus::isEqual(const BonusPtr& other) const {
    // The cast gives null for another kind and for a null pointer, so both count as unequal. The
    // other kinds compare in the same way.
    const auto bonus = std::dynamic_pointer_cast<MoneyBonus>(other);
    return bonus && bonus->money_ == money_;
}

void ExpBonus::init(const NQAmfCpp& record) {
    // Without a value the bonus stays absolute and 0.
    if (!record.isSet("value")) return;
    isRelative_ = record.at("relative").intValue() > 0;
    value_ = record.at("value").intValue();
}

// The experience between the beginnings of the player's level and of the next one.
static int spanOfPlayersLevel() {
    const PersonalData* const player = UserController::instance()->getSelfPersData();
    const DataHolder& data = *DataHolder::instance();
    // Beyond the last level there is no next beginning, and BeyondLastLevel would be taken for an
    // amount of experience. A relative bonus is then worth 0, as it is without player data.
    if (!player || data.getLevelForExp(player->getExp()) == DataHolder::BeyondLastLevel) return 0;
    // The upper end follows from the experience, the lower one from the stored level. Should the
    // two disagree, the span is kept from going below 0.
    return std::max(0,
                    data.getExpForNextLevel(player->getExp()) - data.getExpForPrevLevel(player->getLevel()));
}

int ExpBonus::getCount() const {
    if (!isRelative_) return value_;
    // For a level from 100 to 250 and a value of 25 this is 150 * 0.25 = 37.5, cut to 37. It is
    // worked out at each call, so the same bonus changes its worth when the player's level does.
    return static_cast<int>(static_cast<float>(spanOfPlayersLevel()) * (static_cast<float>(value_) / 100));
}

// The picture is made for a count of 1, whatever the amount. showDrop isn't overridden and still
// flies with the real one.
Sprite* ExpBonus::getDropSprite(bool noLabel) const { return makeDropSprite(1, noLabel); }

void ExpBonus::applyToUser() const {
    UserController& user = *UserController::instance();
    // updateExp takes the new total, not the gain.
    user.updateExp(user.getExp() + getCount());
}

bool ExpBonus::isEqual(const BonusPtr& other) const {
    const auto bonus = std::dynamic_pointer_cast<ExpBonus>(other);
    // Compares what the two are worth now: 10 per cent of a span of 150 equals a fixed 15.
    return bonus && bonus->getCount() == getCount();
}

void ResourceBonus::init(const NQAmfCpp& record) {
    resource_ = {record.at("resourceId").intValue(), record.at("count").intValue()};
}

std::string ResourceBonus::getImageName() const {
    // An id of 0 means no resource: there is no picture for it, and applyToUser skips it.
    return resource_.id == 0 ? "" : resourceIcon(resource_.id);
}

void ResourceBonus::applyToUser() const {
    if (resource_.id != 0) UserController::instance()->addResource(resource_.id, resource_.count, true);
}

bool ResourceBonus::isEqual(const BonusPtr& other) const {
    const auto bonus = std::dynamic_pointer_cast<ResourceBonus>(other);
    return bonus && bonus->resource_ == resource_;
}

void ArtikulBonus::init(const NQAmfCpp& record) {
    artikulId_ = record.at("artikulId").intValue();
    count_ = record.at("count").intValue();
}

std::string ArtikulBonus::getImageName() const {
    if (artikulId_ == 0) return {};
    // Only reported here; artikulIcon checks for the missing table itself and answers with an
    // empty name.
    if (!DataHolder::instance()->artikuls) reportError("artikulsAmf is NULL");
    return artikulIcon(artikulId_);
}

void ArtikulBonus::applyToUser() const {
    // The storage takes one item per call, so a count of 0 or less adds nothing.
    for (int i = 0; i < count_; ++i) UserController::instance()->addToObjectsStorage(artikulId_);
}

bool ArtikulBonus::isEqual(const BonusPtr& other) const {
    const auto bonus = std::dynamic_pointer_cast<ArtikulBonus>(other);
    return bonus && bonus->artikulId_ == artikulId_ && bonus->count_ == count_;
}

// getCount is 0 for a star, so the picture and the flight below are given 1 explicitly.
Sprite* FortuneBonus::getDropSprite(bool noLabel) const { return makeDropSprite(1, noLabel); }

void FortuneBonus::showDrop(Point from, Point to) const { flyDrop(from, to, 1); }

// One star for each bonus, as init reads nothing from the record.
void FortuneBonus::applyToUser() const { FortuneData::instance()->incStars(); }

bool FortuneBonus::isEqual(const BonusPtr& other) const {
    // Stars carry no data, so two bonuses of this kind are equal.
    return std::dynamic_pointer_cast<FortuneBonus>(other) != nullptr;
}
