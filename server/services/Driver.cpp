/*
 * Gives the headless driver three web requests: set the clock, make something happen on a farm,
 * and read a farm's state as JSON. The first two run the game's own code and call `catchUp` before
 * they answer. The summary of a farm is gathered by small helpers that each turn one part of its
 * record into JSON. SettableClock keeps its time as a lead over a base, which is either the
 * system's clock or a fixed point.
 */
#include "server/services/Driver.h"

#include "Classes/GameData/ById.h"
#include "server/Json.h"
#include "server/rules/GlobalEvents.h"
#include "server/services/Game.h"
#include "server/transports/WebServer.h"

#include <nlohmann/json.hpp>

using std::chrono::system_clock;

namespace server {

using Reply = std::optional<std::string>;

static int uidIn(const WebRequest& request) { return request.number("uid"); }

static std::string lineIn(const WebRequest& request) {
    // Without a line break find gives npos, and the whole body is the line.
    return request.body.substr(0, request.body.find('\n'));
}

// Without those that have run out.
static Json countsOf(const Value& counts) {
    Json json = Json::object();
    for (const auto& [id, count] : goodsOf(counts)) {
        if (count != 0) json[keyOf(id)] = count;
    }
    return json;
}

static Json callersOf(const Farm& farm) {
    const Value& courier = farm.record.at("courier");
    Json callers{{"hiredUntil", courier.at("employTimeout").intValue()},
                 {"restsUntil", courier.at("relaxTimeout").intValue()}};
    // The slots share one object with the courier's two times; guest 17 in slot 3 becomes "3": 17.
    for (const auto& [slot, guest] : farm.record.at("guests").at("slots"))
        callers[slot] = guest.at("guestId").intValue();
    return callers;
}

static Json mineOf(const Farm& farm) {
    const Value& mine = farm.record.at("minigames").at("mine");
    Json drops = Json::array();
    for (const auto& [key, drop] : mine.at("drops")) drops.push_back(toJson(drop));
    return {{"isBought", !mine.empty()},
            {"chests", mine.at("current").at("rewardCnt").intValue()},
            {"drops", drops}};
}

static Json requestsOf(const Farm& farm) {
    Json requests = Json::object();
    forEachById(farm.record.at("collectionItemRequests"), [&](int slot, const Value& request) {
        requests[keyOf(slot)] = {{"itemId", request.at("itemId").intValue()},
                                 {"timeout", request.at("timeout").intValue()},
                                 {"sender", request.at("sender").at("uid").intValue()}};
    });
    return requests;
}

static Json fortuneOf(const Farm& farm) {
    const Value& session = farm.record.at("fortune").at("session");
    return {{"isThere", farm.record.isSet("fortune")},
            {"stars", session.at("superGameStar").intValue()},
            {"isSuperGame", session.at("isSuperGame").intValue() > 0},
            {"hasWon", session.isSet("reward")}};
}

static Json summaryOf(const Farm& farm) {
    // The JSON library makes an object of a list whose entries are all pairs that begin with a
    // string, as in "points", and an array of other lists. So "globalEvent" is an array of the
    // joined event and the score, in that order.
    return {{"level", farm.level()},
            {"exp", farm.exp()},
            {"gold", farm.money(Currency::Coins)},
            {"brilliants", farm.money(Currency::Brilliants)},
            {"callers", callersOf(farm)},
            {"orders", toJson(farm.record.at("orders"))},
            {"orderDone", toJson(farm.record.at("orderDone"))},
            {"mine", mineOf(farm)},
            {"globalEvent", {joinedEventOf(farm), farm.record.at("guestEvent").at("score").intValue()}},
            {"fortune", fortuneOf(farm)},
            {"resources", countsOf(farm.record.at("resources"))},
            {"artikulStorage", countsOf(farm.record.at("artikulStorage"))},
            {"collectionItems", countsOf(farm.record.at("collectionItems"))},
            {"collectionItemRequests", requestsOf(farm)},
            {"statistics", toJson(farm.record.at("statistics"))},
            {"achievements", countsOf(farm.record.at("achievements"))},
            {"achievementRating", farm.record.at("achievementRating").intValue()},
            {"artikulUnlocked", readIds(farm.record.at("artikulUnlocked"))},
            {"declinedEvents", readIds(farm.record.at("declinedGevents"))},
            {"followed", readIds(farm.notes().at("followed"))},
            {"followers", readIds(farm.notes().at("followers"))},
            {"wishes", toJson(farm.record.at("wishes"))},
            {"points",
             {{"week", farm.record.at("rating").at("value").intValue()},
              {"eggs", farm.record.at("ratingEgg").at("value").intValue()}}},
            {"marketSlots", farm.record.at("skills").at("marketSlots").intValue()},
            {"market", toJson(farm.record.at("market"))},
            {"train", toJson(farm.record.at("train"))},
            {"objects", toJson(farm.record.at("objects"))}};
}

// A standing clock counts from the epoch, so its lead is the time itself: set to 1000, it reads
// 1000 until the next set. A running one that is set to 1000 when the system's clock is at 5000
// has a lead of -4000, and reads 1010 ten seconds later.
system_clock::time_point SettableClock::base() const {
    return isStanding_ ? system_clock::time_point() : system_clock::now();
}

int SettableClock::now() const { return static_cast<int>(system_clock::to_time_t(base() + lead_.load())); }

void SettableClock::set(int time) { lead_ = system_clock::from_time_t(time) - base(); }

// `catchUp` is copied into the handlers because they run after this function has returned. The
// world, the game and the clock are held by reference and must outlive the handlers.
void serveDriver(WebServer& web, World& world, Game& game, SettableClock& clock,
                 const std::function<void()>& catchUp) {
    web.post("driver/clock", [&, catchUp](const WebRequest& request) -> Reply {
        const std::optional<int> time = readId(lineIn(request));
        if (!time || *time < 1) return std::nullopt;
        // Commands sent earlier still run at the old time. The second call, after the chores, sees
        // their events through at the new one.
        catchUp();
        clock.set(*time);
        game.doWhatIsDue();
        catchUp();
        return std::to_string(world.now());
    });
    web.post("driver/happen", [&, catchUp](const WebRequest& request) -> Reply {
        if (!game.happen(uidIn(request), lineIn(request))) return std::nullopt;
        catchUp();
        return "";
    });
    web.get("driver/farm", [&](const WebRequest& request) -> Reply {
        // This transaction ends without a commit, as the summary only reads the farm.
        Transaction transaction(world);
        if (!transaction.hasFarm(uidIn(request))) return std::nullopt;
        return summaryOf(transaction.farm(uidIn(request))).dump();
    });
}

}
