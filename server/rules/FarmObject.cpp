/*
 * Gives access to one object of a farm: its production slots, its finished products and the effect
 * of its upgrades. Slots are numbered from 1 without gaps, and a recipe id of 0 marks an empty
 * one. Changes go straight into the object's record, while artikul and tables are only read.
 */
#include "server/rules/FarmObject.h"

#include "Classes/GameData/ProductionRules.h"
#include "server/rules/Refusal.h"
#include "server/rules/Tables.h"

namespace server {

static Value recordOf(Product product) {
    return Members{{"recipeId", product.recipeId}, {"hTime", product.readyAt}};
}

FarmObject::FarmObject(Value& objectRecord, const Tables& tables)
    : record(objectRecord), artikul(tables.artikul(record.at("artikulId").intValue())), tables_(tables) {}

Product FarmObject::product(int slot) const {
    const Value& found = record.at("production").at(keyOf(slot));
    // A slot that was never added has no record, which is how it is told from an empty one.
    require(found.isArray(), "no such slot");
    return {found.at("recipeId").intValue(), found.at("hTime").intValue()};
}

void FarmObject::setProduct(int slot, Product product) {
    require(slot >= 1 && slot <= slotsCount(), "no such slot");
    record["production"][keyOf(slot)] = recordOf(product);
}

void FarmObject::addSlot() {
    const int slot = slotsCount() + 1;
    require(slot <= typeInfo("slotsMax").intValue(), "no room for another slot");
    record["production"][keyOf(slot)] = recordOf({});
}

// Ends at the first empty slot, so products behind a gap would not be seen; setQueue writes them
// without gaps.
std::vector<Product> FarmObject::queue() const {
    std::vector<Product> products;
    for (int slot = 1; slot <= slotsCount() && product(slot).recipeId != 0; ++slot)
        products.push_back(product(slot));
    return products;
}

void FarmObject::setQueue(const std::vector<Product>& products) {
    require(std::ssize(products) <= slotsCount(), "the queue is full");
    // Every slot is written, so that a shorter queue leaves nothing old behind: two products in
    // three slots empty the third.
    for (int slot = 1; slot <= slotsCount(); ++slot)
        setProduct(slot, slot <= std::ssize(products) ? products[slot - 1] : Product());
}

std::vector<int> FarmObject::finished() const {
    std::vector<int> recipeIds;
    // goodsOf serves here for pairs of place and recipe id, not of good and count.
    for (const auto& [place, recipeId] : goodsOf(record.at("produced"))) recipeIds.push_back(recipeId);
    return recipeIds;
}

void FarmObject::setFinished(const std::vector<int>& recipeIds) {
    // Begins with an empty list, as places left from a longer one would otherwise remain.
    Value& produced = record["produced"] = Members();
    int place = 0;
    for (const int recipeId : recipeIds) produced[keyOf(++place)] = recipeId;
}

int FarmObject::bonus(const char* type) const {
    const Value& upgrade = artikul.at("upgrade");
    return starBonus(tables_["artikulUpgrades"].at(upgrade.at("upgradeInfo").toStr()),
                     upgrade.at("level").intValue(), type);
}

int FarmObject::timeFor(const Value& recipe) const {
    return timeInFactory(recipe.at("harvestTime").intValue(), bonus("speed"));
}

}
