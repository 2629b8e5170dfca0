/*
 * Runs the train station: the repair, the filling of boxes by the owner or by visitors, and the
 * departure. The state lies in the farm's "train" record, mainly in the moments "buildingTime",
 * "arriving" and "leaving", and the handlers that change one of them call keepTimetable
 * afterwards. boxOf hands out a box only while a train is there, and sellInto does the trade for
 * the owner and for visitors alike.
 */
#include "server/rules/Train.h"
#include "server/commands/Handlers.h"
#include "server/commands/Scoring.h"

#include <algorithm>

namespace server {

static int timeOf(const Farm& farm, const char* moment) {
    return farm.record.at("train").at(moment).intValue();
}

static bool isTrainThere(const Command& command, const Farm& owner) {
    // Zero means that no arrival is set, and must not pass for a moment long gone.
    return timeOf(owner, "arriving") != 0 && command.hasCome(timeOf(owner, "arriving"));
}

static Value& trainAtStation(const Command& command, Farm& owner) {
    require(isTrainThere(command, owner), "no train is there");
    return owner.record["train"];
}

static Value& boxOf(const Command& command, Farm& owner) {
    Value& boxes = trainAtStation(command, owner)["boxes"];
    const std::string key = keyOf(command.number("boxId"));
    require(boxes.isSet(key), "no such box");
    return boxes[key];
}

static void sellInto(Command& command, const Value& box, const char* statistic) {
    // The seller is whoever sent the command. At a friend's station the goods, the coins and the
    // experience are therefore the visitor's, not the owner's.
    Farm& seller = command.farm;
    const int coins = box.at("money").intValue();
    seller.take(goodsWantedBy(box));
    scoreGoods(command, goodsWantedBy(box), "updateCoeffTrainBoxDone");
    seller.earn({coins, Currency::Coins});
    seller.gainExp(box.at("exp").intValue());
    seller.count("TRAIN_INCOME", 0, coins);
    seller.count(statistic, 0);
}

void repairTrain(Command& command) {
    const Value& settings = command.tables["trainSettings"];
    const bool isAlterPrice = command.number("isAlterPrice") != 0;
    const Money price = moneyOf(settings, isAlterPrice ? "repairAlterPrice" : "repairPrice");
    // If either moment is set, a repair was begun or a train is scheduled, so nobody pays for the
    // repair twice.
    require(timeOf(command.farm, "buildingTime") == 0 && timeOf(command.farm, "arriving") == 0,
            "it is no ruin");
    require(price.amount > 0, "no such offer");
    command.farm.requireLevelOf(settings);
    require(command.farm.level() >= settings.at("repairAlterPriceLevelMin").intValue(),
            "the level is too low");

    command.farm.pay(price);
    command.farm.record["train"]["buildingTime"] = command.time + settings.at("repairTime").intValue();
    keepTimetable(command.transaction, command.farm);
}

void repairTrainSpeedUp(Command& command) {
    require(command.awaits(timeOf(command.farm, "buildingTime")), "no repair is going on");
    command.farm.pay(
        {command.tables["trainSettings"].at("repairSpeedUpPrice").intValue(), Currency::Brilliants});
    // One second before now, so that the repair already lies in the past when keepTimetable is
    // called.
    command.farm.record["train"]["buildingTime"] = command.time - 1;
    keepTimetable(command.transaction, command.farm);
}

void speedUpTrainArrive(Command& command) {
    const int arriving = timeOf(command.farm, "arriving");
    require(command.awaits(arriving), "no train is awaited");
    command.farm.pay(moneyOf(command.tables["trainSettings"], "arriveSpeedUpPrice"));
    // Both moments move by the same span, so the train stays as long as it would have. At 1000, an
    // arrival at 1600 and a departure at 5200 become 1000 and 4600.
    for (const char* moment : {"arriving", "leaving"})
        increase(command.farm.record["train"][moment], -std::max(arriving - command.time, 0));
    keepTimetable(command.transaction, command.farm);
}

void completeTrainBoxOrder(Command& command) {
    Value& box = boxOf(command, command.farm);
    // A friend may have been a moment faster. The player has paid and been paid all the same.
    require(!box.isSet("done"), "filled already");
    sellInto(command, box, "TRAIN_MY_BOX_DONE");
    // The check above asks only whether this key is there, so setting it closes the box to a
    // second sale.
    box["done"] = 1;
}

void helpMeWithTrainBox(Command& command) {
    Value& box = boxOf(command, command.farm);
    require(!isFilled(box), "filled already");
    // helpWithTrain is given the farm and not the box, so the request has to be in the record
    // before the call.
    box["helpMe"] = 1;
    helpWithTrain(command.transaction, command.farm);
}

// Whether the box is the one that the visitor sees. An older game doesn't say what it shows.
static bool isBoxAsSeen(const Command& command, const Farm& owner) {
    const Value& box = owner.record.at("train").at("boxes").at(keyOf(command.number("boxId")));
    // Another train may have come since the visitor looked, with the same box ids but other
    // contents. Without the comparison he could give goods, or get a pay, that he never agreed to.
    // Values that the request leaves out count as matching.
    for (const char* const key : {"resourceId", "count", "money", "exp"})
        if (command.request.isSet(key) && command.number(key) != box.at(key).intValue()) return false;
    return isTrainThere(command, owner);
}

void completeTrainFriendBoxOrder(Command& command) {
    Farm& owner = command.otherFarm("userId");
    if (!isBoxAsSeen(command, owner)) {
        // An ordinary reply and not a Refusal: nothing has been taken from the visitor, and his
        // game is told that the train has left.
        command.reply["data"] = Members{{"status", 0}, {"hasLeft", 1}};
        return;
    }
    const Value& box = boxOf(command, owner);
    require(isAskingForHelp(box), "it doesn't ask for help");
    sellInto(command, box, "TRAIN_FRIEND_BOX_DONE");
    // Comes after the trade, since sellInto reads the box from the owner's record, which is handed
    // over here.
    fillFriendsBox(owner, command.number("boxId"), command.farm);
    command.reply["data"]["status"] = 1;
}

void completeTrain(Command& command) {
    Farm& farm = command.farm;
    Value& train = trainAtStation(command, farm);
    // The note keeps the reward from being taken again while the train can still be reached.
    require(!farm.notes().isSet("trainSent"), "sent already");
    require(isFull(train), "a box is empty");

    const Value& reward = train.at("reward");
    scorePoints(command, reward.at("rating").intValue());
    farm.earn(moneyOf(reward, "money"));
    farm.gainExp(reward.at("exp").intValue());
    farm.give(goodsIn(reward));
    farm.count("TRAIN_INCOME", 0, reward.at("money").intValue());
    farm.notes()["trainSent"] = 1;
    train["leaving"] = command.time;
    // Comes last, as both train and reward refer into the record that is handed over here.
    keepTimetable(command.transaction, farm);
}

}
