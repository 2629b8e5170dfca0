// This file is compiled with access to private members, so that the windows need not show what they hold.
#include "driver/Rewards.h"

#include "Classes/Bank/BankRewardDrop.h"
#include "Classes/Chest/Chest.h"
#include "Classes/Collections/CollectionWidgets.h"
#include "Classes/GameData/GameBonus.h"
#include "Classes/LevelUp/LevelUp.h"
#include "Classes/Minigames/Fortune/SuperGameStars.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"

#include <nlohmann/json.hpp>

using nlohmann::json;

namespace driver::rewards {

// A key that the record lacks is made as null by operator[], and null counts as 0: a farm without
// an entry that is given 50 then holds 50.
static void increase(json& amount, int count) { amount = (amount.is_null() ? 0 : amount.get<int>()) + count; }

void addMoney(json& farm, int type, int count) {
    // Whatever type is not gold is booked as brilliants.
    increase(farm[type == Money::Gold ? "gold" : "brilliants"], count);
}

void addExp(json& farm, int count) { increase(farm["exp"], count); }

void addGoods(json& farm, int resourceId, int count) {
    increase(farm["resources"][std::to_string(resourceId)], count);
}

static void addStar(json& thimbleGame) {
    // Unlike the other amounts, this count must be in the record already, since get<int>() throws
    // on null.
    const int stars = thimbleGame["stars"].get<int>() + 1;
    // The star that fills the row sets the count back to 0 and raises the flag, and the next one
    // lowers it. If a super game took 3 stars, a count of 2 would become 0 with the flag, then 1
    // without it.
    thimbleGame["stars"] = stars % kStarsForSuperGame;
    thimbleGame["isSuperGame"] = stars == kStarsForSuperGame;
}

// The kind is found by casts first, then by type. Whatever no test knows ends as a star, so a new
// kind of bonus needs a branch of its own above the last.
void add(json& farm, const GameBonus& reward) {
    if (const auto* const money = dynamic_cast<const MoneyBonus*>(&reward))
        addMoney(farm, money->getValue().getType(), money->getCount());
    else if (const auto* const goods = dynamic_cast<const ResourceBonus*>(&reward))
        addGoods(farm, goods->getValue().id, goods->getCount());
    else if (const auto* const artikul = dynamic_cast<const ArtikulBonus*>(&reward))
        increase(farm["artikulStorage"][std::to_string(artikul->getArtikulId())], artikul->getCount());
    else if (reward.getType() == BonusCreator::BONUS_EXP)
        addExp(farm, reward.getCount());
    else
        addStar(farm["fortune"]);
}

static void addLevel(json& farm, const std::map<int, int>& money, const std::map<int, int>& goods) {
    for (const auto& [type, count] : money) addMoney(farm, type, count);
    for (const auto& [id, count] : goods) addGoods(farm, id, count);
}

// Such as those that are reached on a visit.
static void addWaitingLevels(json& farm) {
    // Reading takes an entry out of the queue, or the loop would not end. So all are read first
    // and put back in the next loop, in the same order; putting them back at once would keep the
    // queue from running empty.
    std::vector<NQ::NQAmfCpp> waiting;
    while (user().haveLevelupData()) waiting.push_back(user().getLevelupData());
    for (const NQ::NQAmfCpp& levelUp : waiting) {
        user().addLevelupData(levelUp);
        std::map<int, int> money;
        std::map<int, int> goods;
        ServerConnection::fillBonusItemsFromAmf(levelUp.at("bonus").at("items"), money, goods);
        addLevel(farm, money, goods);
    }
}

void addUnseen(json& farm) {
    addWaitingLevels(farm);
    for (const auto& window : *WindowManager::instance()->stack_.getObjects()) {
        const auto* const level = dynamic_cast<const LevelUp*>(window.get());
        // A window that has paid is passed over, or its money and goods would be counted twice.
        // The same holds for the gift and the chest below.
        if (level && !level->isPaid_) addLevel(farm, level->money_, level->goods_);
    }
    if (const BankRewardDrop* const gift = BankRewardDrop::existing(); gift && !gift->isHandedOut_) {
        for (const auto& reward : gift->rewards_)
            if (isCreditedByDrop(*reward)) add(farm, *reward);
    }
    if (const Chest* const chest = Chest::existing(); chest && !chest->isPaidOut_)
        addMoney(farm, chest->chest_.money.getType(), chest->chest_.money.getCount());
}

}
