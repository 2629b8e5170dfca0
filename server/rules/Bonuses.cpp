/*
 * Credits one reward to a farm, in the way its "choice" names. An unknown choice is refused with
 * an exception, so a new kind of reward in the tables needs a branch here.
 */
#include "server/rules/Bonuses.h"

#include "server/rules/Farm.h"
#include "server/rules/Refusal.h"

#include <string>

namespace server {

void grantBonus(Farm& farm, const Value& bonus) {
    const std::string choice = bonus.at("choice").toStr();
    // Used for goods and catalogue items; money and experience carry their amounts under other
    // names.
    const int count = bonus.at("count").intValue();
    if (choice == "changeMoney")
        farm.earn(moneyOf(bonus, "money"));
    else if (choice == "changeExp")
        farm.gainExp(bonus.at("value").intValue());
    else if (choice == "changeResource")
        farm.give({{bonus.at("resourceId").intValue(), count}});
    else if (choice == "addArtikul")
        increase(farm.record["artikulStorage"][bonus.at("artikulId").toStr()], count);
    else
        throw Refusal("no such kind of reward: " + choice);
}

}
