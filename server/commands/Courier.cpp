/*
 * Leads the courier through his round: he is hired for a time, searches for a resource, buys one
 * of the offers found, hands over the goods and rests. The farm's "courier" record holds the whole
 * state: "order" and "bought" tell how far he is, "employTimeout" and "relaxTimeout" are the
 * moments at which his term and his rest end. The handlers check these members, and that keeps the
 * steps in order.
 */
#include "Classes/GameData/Flags.h"
#include "server/commands/Handlers.h"
#include "server/rules/CourierSearch.h"

#include <algorithm>

namespace server {

static const Value& settingsOf(const Command& command) { return command.tables["courierSettings"]; }

void courierEmploy(Command& command) {
    const auto terms = elementsOf(settingsOf(command).at("employTypes"));
    // Terms count from 1, and count refuses less, so neither the cast nor the index below can go
    // wrong: of three terms, type 1 is terms[0] and type 3 is terms[2].
    const auto type = static_cast<std::size_t>(command.count("employType"));
    require(type <= terms.size(), "no such terms");
    command.farm.requireLevelOf(settingsOf(command));
    require(command.hasCome(command.farm.record.at("courier").at("employTimeout").intValue()),
            "hired already");
    const Value& term = terms[type - 1];
    command.farm.pay(moneyOf(term, "price"));
    command.farm.record["courier"]["employTimeout"] = command.time + term.at("time").intValue();
}

void courierCreateOrder(Command& command) {
    const Value& courier = command.farm.record.at("courier");
    // awaits leaves a few seconds of grace: a term that ended at 100 still allows an order at 104,
    // but not at 105.
    require(command.awaits(courier.at("employTimeout").intValue()), "he is not hired");
    require(command.hasCome(courier.at("relaxTimeout").intValue()), "he rests");
    require(!courier.isSet("order"), "he has an order");
    const Value& resource = command.tables.resource(command.number("resourceId"));
    command.farm.requireLevelOf(resource);
    require((resource.at("flags").intValue() & ResourceIsRare) == 0, "too rare");
    startCourierSearch(command.farm, command.number("resourceId"), command.time);
}

void courierBuyFoundItem(Command& command) {
    Value& courier = command.farm.record["courier"];
    require(!courier.isSet("bought"), "he has bought already");
    const auto offers = elementsOf(courier.at("order").at("results"));
    const auto found = std::ranges::find(offers, command.number("slotId"),
                                         [](const Value& offer) { return offer.at("slotId").intValue(); });
    require(found != offers.end(), "no such offer");
    // Taken by value before the record is written, as found points into that same record.
    const Value bought = *found;
    courier["bought"] = bought;
    command.farm.pay({bought.at("price").intValue(), Currency::Coins});
}

void courierDropOrder(Command& command) {
    command.farm.record["courier"].unset("order");
    command.farm.record["courier"].unset("bought");
}

void courierTakeBoughtItem(Command& command) {
    const Value& bought = command.farm.record.at("courier").at("bought");
    require(!bought.isUndef(), "he has bought nothing");
    const Goods goods{{bought.at("resourceId").intValue(), bought.at("count").intValue()}};
    require(command.farm.hasRoomFor(goods), "no room");
    command.farm.give(goods);
    // Unsets the member that bought refers to, so goods had to be put together before.
    courierDropOrder(command);
    command.farm.record["courier"]["relaxTimeout"] =
        command.time + settingsOf(command).at("relaxTime").intValue();
}

void courierResetRelaxCD(Command& command) {
    const int restEnd = command.farm.record.at("courier").at("relaxTimeout").intValue();
    require(command.awaits(restEnd), "he does not rest");
    command.farm.pay(moneyOf(settingsOf(command), "relaxCDResetPrice"));
    command.farm.record["courier"]["relaxTimeout"] = command.time;
}

}
