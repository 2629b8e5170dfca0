/*
 * Decides when luck visits a farm and what it brings. Each kind has its own due time in the farm's
 * notes. When the chore finds that time reached, it draws the next one and asks to be woken for
 * it, and the gift comes only if the chore ran punctually. Prizes are drawn by weight from those
 * that suit the farm's level, and the result is written to the record and told to the client.
 */
#include "server/rules/Luck.h"

#include "server/farms/Neighbours.h"
#include "server/rules/Calendar.h"
#include "server/rules/Collections.h"
#include "server/rules/Fortune.h"
#include "server/storage/Transaction.h"

#include <string>
#include <utility>
#include <vector>

namespace server {

// So long after his last login a player is taken to have left.
static constexpr int kLongestStay = 12 * kHour;
// What is later than this fell due while nobody was there.
static constexpr int kLateSeconds = 10;

// A plain number stands for itself.
static int drawBetween(Chance& chance, const Value& range) {
    if (!range.isArray()) return range.intValue();
    return chance.between(range.at("least").intValue(), range.at("most").intValue());
}

static bool suitsLevel(const Tables& tables, const Farm& farm, const Value& prize) {
    return !prize.isSet("resourceId") ||
           tables.resource(prize.at("resourceId").intValue()).at("levelMin").intValue() <= farm.level();
}

// The result refers into the given list, which must therefore outlive it.
const Value& drawLot(Transaction& transaction, const Farm& farm, const Value& prizes) {
    std::vector<const Value*> lots;
    for (const Value& prize : elementsOf(prizes)) {
        // A prize goes in as many times as it weighs. Weights 3 and 1 make four lots, of which 0
        // to 2 are the first prize. A weight of 0 is never drawn.
        if (suitsLevel(transaction.tables, farm, prize))
            lots.insert(lots.end(), prize.at("weight").intValue(), &prize);
    }
    static const Value none{};
    return lots.empty() ? none : *lots[transaction.chance.between(0, static_cast<int>(lots.size()) - 1)];
}

int drawAmount(Transaction& transaction, const Farm& farm, const Value& prize) {
    // The part for the level is cut to a whole number: 0.3 per level gives 3 at level 12, not 3.6.
    return drawBetween(transaction.chance, prize) +
           static_cast<int>(prize.at("perLevel").doubleValue() * farm.level());
}

Value drawPrize(Transaction& transaction, const Farm& farm, const Value& prizes) {
    const Value& prize = drawLot(transaction, farm, prizes);
    if (prize.isUndef()) return {};
    const int amount = drawAmount(transaction, farm, prize);
    if (prize.isSet("resourceId")) return Members{{"resourceId", prize.at("resourceId")}, {"count", amount}};
    return Members{{"moneyType", prize.at("moneyType")}, {"money", amount}};
}

void dropChest(Transaction& transaction, Farm& farm) {
    const Value& rules = transaction.tables["luck"].at("chest");
    // The better known list comes only with the note of an opened chest. Sending a chest doesn't
    // set it, so one left unopened is followed by another from the first list.
    const Value& prizes = rules.at(farm.notes().isSet("hasOpenedChest") ? "prizes" : "firstPrizes");
    farm.record["chest"] = Members{{"aliveTill", transaction.now + rules.at("lifetime").intValue()},
                                   {"drop", drawPrize(transaction, farm, prizes)}};
    farm.tell("chestDrop", farm.record.at("chest"));
}

void startRain(Transaction& transaction, Farm& farm) {
    const Value& rules = transaction.tables["luck"].at("rain");
    Value& rain = farm.record["environment"]["rain"];
    // Rain that is still falling is neither prolonged nor replaced, up to and including its last
    // second.
    if (rain.at("till").intValue() >= transaction.now) return;
    rain = Members{{"start", transaction.now},
                   {"till", transaction.now + rules.at("lifetime").intValue()},
                   {"growEffectLeft", rules.at("growEffect")}};
    farm.tell("newRain", rain);
}

void dropResource(Transaction& transaction, Farm& farm) {
    // The client may be taking the last one this very moment.
    if (farm.record.at("resourceDrop").at("count").intValue() > 0) return;
    // He finds the scarcer one of two, so that bad luck alone keeps nobody from his land.
    const Value& prizes = transaction.tables["luck"].at("resourceDrop").at("prizes");
    const auto stockOf = [&farm](const Value& find) { return farm.stock(find.at("resourceId").intValue()); };
    Value drop = drawPrize(transaction, farm, prizes);
    // The second draw wins only if he has strictly less of it. With 5 of the first in stock and 2
    // of the second he finds the second, and on a tie he keeps the first.
    if (Value other = drawPrize(transaction, farm, prizes); stockOf(other) < stockOf(drop))
        drop = std::move(other);
    // A find that doesn't fit is dropped. In the chore its turn is used up all the same, since
    // isDue has already set the next.
    if (drop.isUndef() || !farm.hasRoomFor({{drop.at("resourceId").intValue(), drop.at("count").intValue()}}))
        return;
    farm.record["resourceDrop"] = drop;
    farm.tell("resourceDrop", drop);
}

// Whether it is time for that kind of luck. Notes its next turn.
static bool isDue(Transaction& transaction, Farm& farm, const char* kind) {
    const std::string note = std::string(kind) + "At";
    // With a due time of 1000, 995 only asks for the waking again, 1010 is still on time, and 1011
    // brings nothing but a new turn. A kind without a note counts as very late, so it starts with
    // the pause after an absence.
    const int late = transaction.now - farm.notes().at(note).intValue();
    const bool isOnTime = late >= 0 && late <= kLateSeconds;
    if (late >= 0) {
        const Value& pause = transaction.tables["luck"].at(kind).at(isOnTime ? "pause" : "pauseAfterAbsence");
        // Counted from now and not from the missed time, so turns don't pile up.
        farm.notes()[note] = transaction.now + drawBetween(transaction.chance, pause);
    }
    farm.wakeAt(farm.notes().at(note).intValue());
    return isOnTime;
}

void bringLuck(Transaction& transaction, Farm& farm) {
    // A player who has left is not even woken again, so his turns rest until the chore runs after
    // a new login.
    const bool hasLeft = transaction.now - farm.record.at("login_time").intValue() > kLongestStay;
    if (farm.uid() < kFirstPlayerUid || hasLeft) return;
    const Tables& tables = transaction.tables;
    const bool isLucky = farm.level() >= tables["luck"].at("levelMin").intValue();
    // The first cloud is that of the lesson.
    const bool hasRains = farm.level() >= tables["environmentSettings"].at("rainMinLevel").intValue() &&
                          farm.record.at("environment").at("rainEnabled").intValue() != 0;
    // isDue stands first on purpose: a farm whose level is too low still has its turns noted and
    // its next waking set.
    if (isDue(transaction, farm, "chest") && isLucky) dropChest(transaction, farm);
    if (isDue(transaction, farm, "resourceDrop") && isLucky) dropResource(transaction, farm);
    if (isDue(transaction, farm, "collectionItemDrop")) dropCollectionItem(transaction, farm);
    if (isDue(transaction, farm, "rain") && hasRains) startRain(transaction, farm);
    // Here the order is reversed, so no turn is noted before he may gamble.
    if (mayGamble(tables, farm) && isDue(transaction, farm, "thimblerigger"))
        bringThimblerigger(transaction, farm);
}

}
