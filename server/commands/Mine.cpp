/*
 * Runs the mine minigame from building it to collecting what its chests held. A game starts by
 * using an attempt and drawing two seeds, one for the rocks and one for the rewards. When it ends,
 * the server draws the same rocks again and accepts the score just if the caught ones add up to
 * it. The score becomes a number of chests under "current", which must be opened before another
 * game can start. Rewards that find no room wait under "drops".
 */
#include "Classes/GameData/ById.h"
#include "Classes/Utils/SeededDraws.h"
#include "server/commands/Handlers.h"
#include "server/rules/Calendar.h"
#include "server/rules/MineAttempts.h"

#include <algorithm>
#include <set>
#include <utility>
#include <vector>

// The record "minigames"."mine" is what the client reads; the running game is in the notes.
namespace server {

// Seconds by which a game may have run longer than the times of its two commands tell.
static constexpr int kGameAllowance = 10;
// Bounds the work that a result can cause.
static constexpr int kMostRocks = 100'000;

static const Value& settingsOf(const Command& command) { return command.tables["minigames"].at("mine"); }

static Value& mineOf(Command& command) {
    require(command.request.at("type").toStr() == "mine", "no such minigame");
    return command.farm.record["minigames"]["mine"];
}

// With a "buildTime" the client would never show that the attempts are used up.
static Value& builtMineOf(Command& command) {
    Value& mine = mineOf(command);
    // An empty record means that nothing was ever built, while a "buildTime" means that building
    // was begun and its end not yet noticed. The first command after that end removes it here.
    require(!mine.empty() && command.hasCome(mine.at("buildTime").intValue()), "the mine is not built");
    mine.unset("buildTime");
    if (!mine.isSet("attempts")) mine["attempts"] = 0;
    return mine;
}

static const Value& difficultyOf(const Command& command, const Value& game) {
    const auto difficulties = elementsOf(settingsOf(command).at("difficulties"));
    const int level = game.at("difficulty").intValue();
    // Levels count from 1. The value passed in may be the request itself, so the range is checked
    // before it is used as an index.
    require(level >= 1 && level <= std::ssize(difficulties), "no such difficulty");
    return difficulties[level - 1];
}

// The client goes by the text of the keys, so all have one length.
static void append(Value& queue, Value member) {
    const std::set<int> ids = readIds(queue);
    // The new key is one above the highest: after 1000000 and 1000002 comes 1000003, so a gap is
    // not filled. An empty queue begins at 1000000 again.
    queue[keyOf(ids.empty() ? 1'000'000 : *ids.rbegin() + 1)] = std::move(member);
}

// --- Building ---

void minigameBuild(Command& command) {
    Value& mine = mineOf(command);
    require(mine.empty(), "it is built already");
    command.farm.requireLevelOf(settingsOf(command));
    command.farm.pay(moneyOf(settingsOf(command), "buildPrice"));
    mine["buildTime"] = command.time + settingsOf(command).at("buildTime").intValue();
}

void minigameBuildSpeedUp(Command& command) {
    Value& mine = mineOf(command);
    require(command.awaits(mine.at("buildTime").intValue()), "it is not being built");
    command.farm.pay(moneyOf(settingsOf(command), "speedUpPrice"));
    // Replaces the whole record, so the build time goes too and builtMineOf takes the mine as
    // finished.
    mine = Members{{"attempts", 0}};
}

// --- Attempts ---

static void useAttempt(Command& command, Value& mine, const std::string& paymentType) {
    const Value& minigames = command.tables["minigames"];
    int attempts = mine.at("attempts").intValue();
    if (!paymentType.empty()) {
        require(paymentType == "money" || paymentType == "resource", "no such payment");
        // A payment adds no attempt, it just lets the count go below zero: from 0 to -1, then to
        // -2. The price is asked for with the count before this attempt.
        const AttemptPrice price = priceOfAttempt(command.tables, paymentType, attempts);
        command.farm.pay(price.money);
        command.farm.take(price.goods);
    } else if (attempts < 1) {
        require(command.hasCome(mine.at("regenTime").intValue()), "no free attempt is left");
        // The free attempts come back together and one is used at once, so 3 of them leave 2.
        attempts = minigames.at("freeAttempts").intValue();
    }
    mine["attempts"] = --attempts;
    // The wait begins at exactly zero. Paid attempts below zero therefore don't push it further
    // away.
    if (attempts == 0) mine["regenTime"] = command.time + minigames.at("cooldown").intValue();
}

// The attempts are there at once. Until its time is over, a pack counts among those that he may have.
void minigameRentAttempt(Command& command) {
    Value& mine = builtMineOf(command);
    const auto listed = elementsOf(settingsOf(command).at("rentBundles"));
    Elements offers(listed.begin(), listed.end());
    // The bundle number is a place in the list sorted by size, not in the table: with packs of 10,
    // 5 and 20, bundle 2 is the pack of 10. The sort is stable, so packs of equal size keep their
    // table order.
    std::ranges::stable_sort(offers, {}, [](const Value& offer) { return offer.at("rentCount").intValue(); });
    require(command.count("bundleId") <= std::ssize(offers), "no such offer");
    const Value& offer = offers[command.number("bundleId") - 1];

    Value& packs = mine["attemptsAdd"];
    // Goes over ids read beforehand, so that packs can be removed on the way. Packs whose time is
    // over must go before the limit is checked, or they would block a new one.
    for (const int id : readIds(packs)) {
        if (command.hasCome(packs.at(keyOf(id)).at("dtime").intValue())) packs.unset(keyOf(id));
    }
    require(packs.size() < settingsOf(command).at("rentMaxCount").intValue(), "he has rented enough");
    command.farm.pay(moneyOf(offer, "rentPrice"));
    const int count = offer.at("rentCount").intValue();
    append(packs,
           Members{{"count", count}, {"dtime", command.time + offer.at("rentDuration").intValue() * kDay}});
    // Attempts below zero are forgiven: with -2 left, a pack of 5 gives 5 and not 3.
    mine["attempts"] = std::max(mine.at("attempts").intValue(), 0) + count;
}

// --- A game ---

void minigameStart(Command& command) {
    Value& mine = builtMineOf(command);
    require(!mine.isSet("current"), "chests are waiting");
    command.farm.requireLevelOf(difficultyOf(command, command.request));
    const std::string paymentType = command.request.at("paymentType").toStr();
    // Must be taken before useAttempt, since it keeps the count and the regeneration time from
    // before this game. The payment type is needed again in minigameFinish if the attempt was
    // given back.
    const Value attempt = Members{{"left", mine.at("attempts").intValue()},
                                  {"regenTime", mine.at("regenTime").intValue()},
                                  {"paymentType", paymentType}};
    useAttempt(command, mine, paymentType);

    // After a game that was given back the same rocks fall again: nobody can leave it for a luckier one.
    const Value last = command.farm.notes().at("mineGame");
    const bool isRepeated = last.at("attempt").isSet("isGivenBack");
    // The difficulty is the one asked for now, also in a repeated game; what carries over is the
    // two seeds.
    Value game = Members{{"difficulty", command.number("difficulty")}};
    for (const char* const key : {"seed", "rseed"})
        game[key] = isRepeated ? last.at(key).intValue()
                               : command.transaction.chance.between(0, seeded::kLargestSeed);
    command.reply["data"] = game;
    // Added after the reply is filled: the start time and the attempt are for the note, where
    // scoreOfCatch and minigameFinish need them.
    game["startTime"] = command.time;
    game["attempt"] = attempt;
    command.farm.notes()["mineGame"] = game;
}

// The first so many of a game, as entries of "mineRocks".
static std::vector<const Value*> drawRocks(const Command& command, const Value& game, int count) {
    std::vector<const Value*> kinds;
    std::vector<int> weights;
    // Kinds and weights are filled side by side, so an index drawn from the weights fits the
    // kinds.
    for (const Value& rock : elementsOf(difficultyOf(command, game).at("rocks"))) {
        kinds.push_back(&command.tables.entry("mineRocks", rock.at("id").intValue()));
        weights.push_back(rock.at("weight").intValue());
    }
    std::vector<const Value*> rocks;
    int seed = game.at("seed").intValue();
    // The seed moves on with each draw, so the same seed and difficulty give the same rocks in the
    // same order, and a smaller count gives the beginning of the same list. Without kinds the list
    // stays empty.
    while (!kinds.empty() && std::ssize(rocks) < count)
        rocks.push_back(kinds[seeded::drawIndex(seed, weights)]);
    return rocks;
}

static int scoreOfCatch(const Command& command, const Value& game) {
    const std::int64_t seconds = command.time - game.at("startTime").intValue() + kGameAllowance;
    // A game of 60 seconds at 30 rocks a minute gives (60 + 10) * 30 / 60 = 35 rocks. The product
    // is taken in 64 bits, so a long time can't overflow it.
    const std::int64_t fallen = seconds * difficultyOf(command, game).at("rpm").intValue() / 60;
    std::vector<const Value*> rocks =
        drawRocks(command, game, static_cast<int>(std::min<std::int64_t>(fallen, kMostRocks)));
    int mass = 0;
    int score = 0;
    for (const Value& event : elementsOf(command.request.at("eventStream"))) {
        require(event.intValue() >= 1 && event.intValue() <= std::ssize(rocks), "no such rock has fallen");
        // Leaves null behind, so a rock named twice in the stream is refused the second time.
        // Events number the rocks from 1.
        const Value* const rock = std::exchange(rocks[event.intValue() - 1], nullptr);
        require(rock && rock->at("debuff").toStr() != "freeze", "that rock can't be in the tram");
        // Checked before the rock is added, so the last one may go over: with a capacity of 100, a
        // rock of 10 still fits at 95, and at 105 the next is refused.
        require(mass < settingsOf(command).at("params").at("capacity").intValue(), "the tram was full");
        mass += rock->at("mass").intValue();
        score += rock->at("score").intValue();
    }
    return score;
}

static int chestsFor(const Command& command, int score) {
    for (const Value& tier : elementsOf(settingsOf(command).at("rewardTiers"))) {
        // Both bounds belong to the tier, and the first match counts. A score outside the tiers
        // gives no chest.
        if (tier.at("scoreMin").intValue() <= score && score <= tier.at("scoreMax").intValue())
            return tier.at("chests").intValue();
    }
    return 0;
}

void minigameFinish(Command& command) {
    require(command.farm.notes().isSet("mineGame"), "no game is running");
    Value game = command.farm.notes().at("mineGame");
    require(command.number("score") == scoreOfCatch(command, game), "the rocks give another score");
    Value& mine = command.farm.record["minigames"]["mine"];
    // The result was on its way when the client logged in again.
    if (game.at("attempt").isSet("isGivenBack"))
        useAttempt(command, mine, game.at("attempt").at("paymentType").toStr());
    const int chests = chestsFor(command, command.number("score"));
    if (chests >= 1) {
        // What stays is the difficulty, the seeds and the number of chests, enough for
        // minigameOpenChest to draw the rewards.
        game.unset("startTime");
        game.unset("attempt");
        game["rewardCnt"] = chests;
        mine["current"] = game;
    }
    // Goes also when no chest was won. The same result can't be handed in twice, and the next game
    // draws new seeds.
    command.farm.notes().unset("mineGame");
}

// --- Rewards ---

// The seed moves on with each chest, so a client that comes back in between draws just the rest.
void minigameOpenChest(Command& command) {
    Value& mine = builtMineOf(command);
    require(mine.isSet("current"), "no chest is waiting");
    Value& game = mine["current"];
    const auto rewards = elementsOf(difficultyOf(command, game).at("reward"));
    require(!rewards.empty(), "the chests hold nothing");
    std::vector<int> weights;
    for (const Value& reward : rewards) weights.push_back(reward.at("weight").intValue());

    int seed = game.at("rseed").intValue();
    const Value& reward = rewards[seeded::drawIndex(seed, weights)];
    const int resourceId = reward.at("resourceId").intValue();
    // Takes the second draw from the same seed. Kind first and count second is part of what a seed
    // means: the other way round it would give different rewards.
    const int count =
        seeded::drawBetween(seed, reward.at("minCount").intValue(), reward.at("maxCount").intValue());
    game["rseed"] = seed;
    increase(game["rewardCnt"], -1);
    // The game refers into the member removed here, so it must not be used below.
    if (game.at("rewardCnt").intValue() < 1) mine.unset("current");

    if (command.farm.hasRoomFor({{resourceId, count}}))
        command.farm.give({{resourceId, count}});
    else
        append(mine["drops"], Members{{"resourceId", resourceId}, {"count", count}});
}

void minigameCollectDrop(Command& command) {
    Value& drops = builtMineOf(command)["drops"];
    require(!drops.empty(), "nothing is waiting");
    // Takes one drop per command. If there is no room for this first one, the others wait behind
    // it.
    const auto [key, drop] = *drops.begin();
    const Goods goods{{drop.at("resourceId").intValue(), drop.at("count").intValue()}};
    require(command.farm.hasRoomFor(goods), "there is no room");
    command.farm.give(goods);
    drops.unset(std::string(key));
}

}
