/*
 * Keeps a farm's trains coming, one after the other. keepTimetable waits until the train has left,
 * notes a full one that was not sent, then draws, schedules and announces the next. Meanwhile
 * helpWithTrain lets neighbours fill boxes that ask for help, and payForUnsentTrain later pays
 * what keepTimetable noted. They share the record "train" and the notes "trainSent", "unsentTrain"
 * and "trainHelpAt", and both chores return early with a wake-up when their time hasn't come.
 */
#include "server/rules/Train.h"

#include "Classes/GameData/ById.h"
#include "server/farms/Neighbours.h"
#include "server/rules/Calendar.h"
#include "server/rules/Demand.h"
#include "server/rules/Leagues.h"
#include "server/rules/Workload.h"
#include "server/storage/Transaction.h"

#include <algorithm>
#include <utility>

namespace server {

static constexpr int kFirstTrainAfter = 15;
static constexpr int kStay = 16 * kHour;
static constexpr int kAbsence = 4 * kHour;
// The record of a train outlasts it by so much, for commands that are still on their way.
static constexpr int kGrace = 5;

static constexpr int kBoxesOfAKind = 2;
static constexpr int kLongTrainLevel = 22;
// For those who enlarge barn, silo and farm.
static constexpr int kFirstMaterial = 171;
static constexpr int kLastMaterial = 179;

bool isFilled(const Value& box) { return box.isSet("done") || box.isSet("helped"); }

bool isAskingForHelp(const Value& box) { return box.isSet("helpMe") && !isFilled(box); }

bool isFull(const Value& train) {
    const Value& boxes = train.at("boxes");
    // Without the size check a train with no boxes would count as full, as all_of is true for an
    // empty list.
    return boxes.size() > 0 &&
           std::ranges::all_of(readIds(boxes), [&boxes](int id) { return isFilled(boxes.at(keyOf(id))); });
}

Goods goodsWantedBy(const Value& box) {
    return {{box.at("resourceId").intValue(), box.at("count").intValue()}};
}

Goods goodsIn(const Value& reward) {
    const int count = reward.at("resourceAmount").intValue();
    return count > 0 ? Goods{{reward.at("resourceId").intValue(), count}} : Goods();
}

void fillFriendsBox(Farm& owner, int boxId, const Farm& helper) {
    const Value who = Members{{"uid", helper.uid()}, {"socialid", helper.record.at("socialid")}};
    // From here on isFilled holds for the box, which ends its request for help.
    owner.record["train"]["boxes"][keyOf(boxId)]["helped"] = who;
    owner.tell("trainBoxFriendDone", Members{{"boxId", boxId}, {"helper", who}});
}

static int kindsAt(int level) { return level < kLongTrainLevel ? 3 : 4; }

// Every box pays as an order does. The full train adds half of all that experience, and a building material.
static void loadTrain(Transaction& transaction, Value& train, const Goods& load) {
    Value boxes = Members();
    int exp = 0;
    for (const auto& [id, count] : load) {
        // Drawn once for each kind, so both its boxes pay the same.
        const Pay pay = fairPay(transaction.tables, transaction.chance, {{id, count}});
        for (int i = 0; i < kBoxesOfAKind; ++i) {
            const std::string key = keyOf(boxes.size() + 1);
            boxes[key] =
                Members{{"resourceId", id}, {"count", count}, {"money", pay.coins}, {"exp", pay.exp}};
            exp += pay.exp;
        }
    }
    // The number of boxes must be read before they are moved into the train below. Three kinds
    // give 6 boxes and a rating of 60, four give 8 and 80.
    train["reward"] = Members{
        {"money", 0},          {"moneyType", static_cast<int>(Currency::Coins)},
        {"exp", exp / 2},      {"resourceId", transaction.chance.between(kFirstMaterial, kLastMaterial)},
        {"resourceAmount", 1}, {"rating", 10 * boxes.size()}};
    train["boxes"] = std::move(boxes);
}

static void schedule(Value& train, int arriving) {
    train["arriving"] = arriving;
    train["leaving"] = arriving + kStay;
}

// A neighbour always has a train, with goods that any owner of a station can make. He has begun to fill it.
static void bringNeighboursTrain(Transaction& transaction, Value& train, int level) {
    schedule(train, transaction.now);
    loadTrain(transaction, train, drawDemand(transaction.tables, transaction.chance, level, kindsAt(level)));
    Value& boxes = train["boxes"];
    // Of six boxes, 1 and 4 are done, 2 and 5 ask for help, and 3 and 6 are left open.
    for (int id = 1; id <= boxes.size(); ++id) {
        if (id % 3 == 1) boxes[keyOf(id)]["done"] = 1;
        if (id % 3 == 2) boxes[keyOf(id)]["helpMe"] = 1;
    }
}

void keepTimetable(Transaction& transaction, Farm& farm) {
    const int levelMin = transaction.tables["trainSettings"].at("levelMin").intValue();
    const bool isNeighbour = farm.uid() < kFirstPlayerUid;
    const int left = farm.record.at("train").at("leaving").intValue();
    const int repaired = farm.record.at("train").at("buildingTime").intValue();
    // For a player, 0 in both fields means neither a train nor a repair, so there is nothing to
    // plan. A neighbour of sufficient level goes on even then, and as due is 0 he gets his train
    // at once.
    if (isNeighbour ? farm.level() < levelMin : left == 0 && repaired == 0) return;
    const int due = left != 0 ? left + kGrace : repaired;
    if (due > transaction.now) return farm.wakeAt(due);

    if (isNeighbour) {
        bringNeighboursTrain(transaction, farm.record["train"], levelMin);
    } else {
        const Value& last = farm.record.at("train");
        // The reward is copied, since loadTrain is about to replace it.
        if (isFull(last) && !farm.notes().isSet("trainSent"))
            farm.notes()["unsentTrain"] = Value(last.at("reward"));
        // What it left without is asked for no more.
        farm.record["train"].unset("boxes");
        const int kinds = kindsAt(farm.level());
        const Goods load = drawDemand(transaction.tables, transaction.chance, farm.level(), kinds,
                                      Workload(transaction.tables, farm), kinds);
        Value& train = farm.record["train"];
        // The next train comes four hours after the last one left, but no sooner than 15 seconds
        // from now: after a long absence, or for the first train, the second value wins.
        schedule(train, std::max(left != 0 ? left + kAbsence : 0, transaction.now + kFirstTrainAfter));
        loadTrain(transaction, train, load);
        farm.notes().unset("trainSent");
        farm.tell("newTrain", train);
    }
    farm.wakeAt(farm.record.at("train").at("leaving").intValue() + kGrace);
}

void payForUnsentTrain(Transaction& transaction, Farm& farm) {
    // A copy, as the note is removed before the payment and so can't be paid twice.
    const Value reward = std::as_const(farm).notes().at("unsentTrain");
    if (reward.isUndef()) return;
    farm.notes().unset("unsentTrain");
    if (farm.level() >= transaction.tables["ratingSettings"].at("levelMin").intValue())
        addPoints(transaction, farm, Rating::Week, transaction.now, reward.at("rating").intValue());
    payPrize(farm, moneyOf(reward, "money"), reward.at("exp").intValue());
    farm.give(goodsIn(reward));
    farm.count("TRAIN_INCOME", 0, reward.at("money").intValue());
    farm.tell("fullTrainPaid", Members{{"reward", reward}});
}

// 0 for none.
static int boxAskingForHelp(const Value& train) {
    for (const int id : readIds(train.at("boxes")))
        if (isAskingForHelp(train.at("boxes").at(keyOf(id)))) return id;
    return 0;
}

void helpWithTrain(Transaction& transaction, Farm& farm) {
    const auto drawWait = [&transaction] { return transaction.chance.between(20 * kMinute, kHour); };
    const int leaving = farm.record.at("train").at("leaving").intValue();
    Value& notes = farm.notes();
    while (const int boxId = farm.uid() >= kFirstPlayerUid ? boxAskingForHelp(farm.record.at("train")) : 0) {
        if (!notes.isSet("trainHelpAt")) notes["trainHelpAt"] = transaction.now + drawWait();
        const int time = notes.at("trainHelpAt").intValue();
        // Help that would come only after the train has left is dropped, and the plan with it.
        if (time >= leaving) break;
        // Returns without clearing the note, so the next run finds the same time.
        if (time > transaction.now) return farm.wakeAt(time);
        fillFriendsBox(farm, boxId, transaction.farm(transaction.chance.between(1, kNeighbourCount)));
        // Counted from the planned time and not from now, so a late run catches up: with help
        // planned at minute 30 and a wait of 40, a run at minute 90 fills two boxes if two ask.
        notes["trainHelpAt"] = time + drawWait();
    }
    notes.unset("trainHelpAt");
}

}
