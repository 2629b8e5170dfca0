#pragma once

#include "server/rules/Farm.h"
#include "server/storage/World.h"

namespace server {

// Has the world to itself for as long as it lives. Nothing of what it does lasts without commit().
class Transaction {
    std::scoped_lock<std::mutex> lock_;

public:
    using EventsByFarm = std::map<int, Elements>;

    explicit Transaction(World& world);
    ~Transaction() { database.rollBack(); }

    const Tables& tables;
    Database& database;
    Chance& chance;
    const int now;

    void verifyFarms() const; // throws when one is damaged
    bool hasFarm(int uid) const;
    Farm& farm(int uid); // refuses one that doesn't exist
    Farm& addFarm(int uid, Value record);
    // Undoes what was done to farms, and ends the references to them.
    void forgetFarms() { farms_.clear(); }

    // Saves the farms that have changed. Returns what their owners are to be told.
    EventsByFarm commit();

private:
    struct OpenFarm {
        Farm farm;
        std::string saved;
    };

    FarmClock& clock_;
    std::map<int, OpenFarm> farms_;
};

}
