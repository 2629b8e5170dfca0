/*
 * Runs the thimblerigger's visit to a farm. It begins with a session, a set of rewards and an end
 * time for which the farm is woken, and it ends with the payment of a reward that still lies in
 * the session. Stars won are counted in the session too, and enough of them make the next deal
 * draw from the better thimbles.
 */
#include "server/rules/Fortune.h"

#include "Classes/Minigames/Fortune/SuperGameStars.h"
#include "server/rules/Bonuses.h"
#include "server/rules/Luck.h"
#include "server/storage/Transaction.h"

#include <iterator>
#include <string>

namespace server {

static constexpr const char* kStar = "addFortuneSuperGameStar";

static const Value& rulesOf(const Transaction& transaction) {
    return transaction.tables["luck"].at("thimblerigger");
}

// One of those prizes, as a reward record.
static Value drawBonus(Transaction& transaction, const Farm& farm, const Value& prizes) {
    const Value& prize = drawLot(transaction, farm, prizes);
    const int amount = drawAmount(transaction, farm, prize);
    if (prize.isSet("moneyType"))
        return Members{{"choice", "changeMoney"}, {"moneyType", prize.at("moneyType")}, {"money", amount}};
    if (prize.isSet("resourceId"))
        return Members{
            {"choice", "changeResource"}, {"resourceId", prize.at("resourceId")}, {"count", amount}};
    if (prize.isSet("artikulId"))
        return Members{{"choice", "addArtikul"}, {"artikulId", prize.at("artikulId")}, {"count", amount}};
    if (prize.isSet("exp")) return Members{{"choice", "changeExp"}, {"value", amount}};
    // A prize with none of these members is a star.
    return Members{{"choice", kStar}};
}

// The count starts over in the moment that the super game is won: if it took 3 stars, the third
// would leave 0 and set "isSuperGame".
static void addStar(Value& session) {
    const int stars = session.at("superGameStar").intValue() + 1;
    session["superGameStar"] = stars % kStarsForSuperGame;
    session["isSuperGame"] = stars >= kStarsForSuperGame ? 1 : 0;
    session["bonusTry"] = 1;
}

Value dealFortuneRewards(Transaction& transaction, Farm& farm) {
    Value& visit = farm.record["fortune"];
    const bool isSuperGame = visit.at("session").at("isSuperGame").intValue() > 0;
    Elements shuffled;
    for (const Value& prizes :
         elementsOf(rulesOf(transaction).at(isSuperGame ? "superThimbles" : "thimbles"))) {
        // The place may also be the end, so each order of the thimbles can come up.
        const int place = transaction.chance.between(0, static_cast<int>(shuffled.size()));
        shuffled.insert(shuffled.begin() + place, Members{{"bonus", drawBonus(transaction, farm, prizes)}});
    }
    Members rewards;
    for (int i = 0; i < std::ssize(shuffled); ++i) rewards[keyOf(i + 1)] = shuffled[i];
    return visit["rewards"] = rewards;
}

void payFortuneReward(Farm& farm) {
    Value& session = farm.record["fortune"]["session"];
    // Taken out by value, because the reward is unset before it is credited.
    const Value bonus = session.at("reward").at("bonus");
    session.unset("reward");
    // This has to come before addStar, which may set it to 1 again. The other way round, a super
    // game just won would be lost.
    session["isSuperGame"] = 0;
    bonus.at("choice").toStr() == kStar ? addStar(session) : grantBonus(farm, bonus);
}

bool mayGamble(const Tables& tables, const Farm& farm) {
    return farm.level() >= tables["fortuneSettings"].at("levelMin").intValue();
}

void bringThimblerigger(Transaction& transaction, Farm& farm) {
    if (farm.record.isSet("fortune") || !mayGamble(transaction.tables, farm)) return;
    const int till = transaction.now + rulesOf(transaction).at("lifetime").intValue();
    // The record must be there before the deal, which reads its session and puts the rewards into
    // it. The player is told last, so that he gets them too.
    farm.record["fortune"] = Members{{"session", Members{{"bonusTry", 0}}}, {"till", till}};
    dealFortuneRewards(transaction, farm);
    farm.tell("newFortune", farm.record.at("fortune"));
    farm.wakeAt(till);
}

void sendThimbleriggerAway(Transaction&, Farm& farm) {
    if (!farm.record.isSet("fortune")) return;
    // Paid before the record goes, since the reward lies in it.
    if (farm.record.at("fortune").at("session").isSet("reward")) payFortuneReward(farm);
    farm.record.unset("fortune");
    farm.tell("removeFortune");
}

void endThimbleriggersVisit(Transaction& transaction, Farm& farm) {
    if (!farm.record.isSet("fortune")) return;
    const int till = farm.record.at("fortune").at("till").intValue();
    // When the farm is tended before his time is up, he stays and the farm is woken for the end.
    transaction.now < till ? farm.wakeAt(till) : sendThimbleriggerAway(transaction, farm);
}

}
