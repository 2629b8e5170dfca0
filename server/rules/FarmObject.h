#pragma once

#include "server/Value.h"

#include <vector>

namespace server {

class Tables;

// What is made in a slot.
struct Product {
    int recipeId = 0; // 0: the slot is empty
    int readyAt = 0;
};

// A way into the record of one object of a farm. It holds until the farm's list of objects changes.
class FarmObject {
public:
    FarmObject(Value& objectRecord, const Tables& tables);

    Value& record;
    const Value& artikul;

    const Value& typeInfo(const char* key) const { return artikul.at("typeInfo").at(key); }
    bool is(const char* kind) const { return typeInfo("choice").toStr() == kind; }

    // Slots count from 1. One that the object doesn't have is refused.
    int slotsCount() const { return record.at("production").assocSize(); }
    Product product(int slot) const;
    void setProduct(int slot, Product product);
    void addSlot();

    // The products in a factory's slots, which are made one after the other.
    std::vector<Product> queue() const;
    void setQueue(const std::vector<Product>& products);
    // The recipes of what has left the queue and waits at the door, the oldest first.
    std::vector<int> finished() const;
    void setFinished(const std::vector<int>& recipeIds);

    // In per cent, what the highest of its stars with that kind of bonus gives.
    int bonus(const char* type) const;
    // The seconds that the recipe takes here: stars make a factory faster.
    int timeFor(const Value& recipe) const;

private:
    const Tables& tables_;
};

}
