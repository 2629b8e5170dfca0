#pragma once

#include "server/rules/FarmObject.h"

namespace server {

enum class Currency { Coins = 1, Brilliants = 2 };

struct Money {
    std::int64_t amount = 0;
    Currency currency = Currency::Coins;
};

// What a table gives under `key` and `key` + "Type".
Money moneyOf(const Value& entry, const std::string& key);

// All that a player has, or a made-up neighbour. What can't be done is refused before anything changes.
class Farm {
public:
    Farm(Value farmRecord, const Tables& tables, int time)
        : record(std::move(farmRecord)), tables_(tables), now_(time) {}

    // As its owner gets it at login, but for the notes.
    Value record;
    // What the server keeps to itself.
    Value& notes() { return record["notes"]; }
    const Value& notes() const { return record.at("notes"); }

    int now() const { return now_; } // when it was opened
    int uid() const { return record.at("uid").intValue(); }
    int level() const { return record.at("level").intValue(); }
    int exp() const { return record.at("exp").intValue(); }
    void requireLevelOf(const Value& entry) const;
    // The client counts experience itself; only the level-ups and their rewards are told.
    void gainExp(int amount);

    int money(Currency currency) const;
    void pay(Money price);
    void earn(Money income);
    void earnAndTell(Money income); // what the client doesn't credit itself

    int stock(int resourceId) const { return record.at("resources").at(keyOf(resourceId)).intValue(); }
    void take(const Goods& goods);
    void give(const Goods& goods); // also beyond the room that there is
    bool hasRoomFor(const Goods& goods) const;
    int stored(const std::string& storage) const; // in the "barn" or the "silo"

    FarmObject object(int id);
    std::vector<FarmObject> objects();
    FarmObject addObject(int artikulId, int x, int y); // under the id above the highest
    void removeObject(int id);

    // Adds to one of the counters that the client keeps as well, and to its daily twin.
    void count(const char* statistic, int id, int amount = 1);
    // Sets one that only the server keeps, and tells the owner.
    void announce(const std::string& statistic, int value);
    int counted(const std::string& statistic, const std::string& subKey) const;

    // An event for the owner. It goes out when the change is on disk, if he is there.
    void tell(const char* code, Value event = Members());
    Elements events;
    // One who is logging in is not: his record comes after the chores.
    bool isOwnerThere = true;

    // The time at which the chores have something to do here; 0: never. Of several the earliest counts.
    int dueAt() const { return notes().at("dueAt").intValue(); }
    void wakeAt(int time);

private:
    int capacity(const std::string& storage) const;
    void levelUp();

    const Tables& tables_;
    int now_;
};

}
