/*
 * Works out what an attempt costs and undoes one that was paid for. The refund prices the attempt
 * again from the count and the kind of payment in the notes, so both ways must use the same
 * function.
 */
#include "server/rules/MineAttempts.h"

#include "server/rules/Tables.h"

namespace server {

AttemptPrice priceOfAttempt(const Tables& tables, const std::string& paymentType, int attempts) {
    const Value& settings = tables["minigames"].at("mine");
    AttemptPrice price;
    // From 1 up an attempt costs nothing. At 0 it costs the base price, and each step below adds
    // to it: with base 10 and mod 5, -2 gives 20.
    if (attempts >= 1) return price;
    if (paymentType == "money") {
        price.money = {settings.at("moneyPriceBase").intValue() -
                           attempts * settings.at("moneyPriceMod").intValue(),
                       static_cast<Currency>(settings.at("moneyPriceType").intValue())};
    } else if (paymentType == "resource") {
        for (const Value& good : elementsOf(settings.at("resourcePrice")))
            price.goods[good.at("resourceId").intValue()] =
                good.at("count").intValue() - attempts * good.at("mod").intValue();
    }
    return price;
}

void giveBackMineAttempt(const Tables& tables, Farm& farm) {
    const Value attempt = farm.notes().at("mineGame").at("attempt");
    // Marked before anything is paid, so a second call gives nothing more.
    if (!attempt.isSet("left") || attempt.isSet("isGivenBack")) return;
    farm.notes()["mineGame"]["attempt"]["isGivenBack"] = 1;
    const int left = attempt.at("left").intValue();
    const AttemptPrice price = priceOfAttempt(tables, attempt.at("paymentType").toStr(), left);
    farm.earn(price.money);
    farm.give(price.goods);
    Value& mine = farm.record["minigames"]["mine"];
    // The count and the regeneration time return to the values noted with the attempt.
    mine["attempts"] = left;
    mine["regenTime"] = attempt.at("regenTime").intValue();
}

}
