/*
 * Holds the state of an object on the map: what the catalogue says of its kind, its production
 * slots, the finished recipes waiting to be taken and the progress of joint production. setArtikul
 * loads the catalogue part and makes the slots, which the record's production then fills. Slots
 * are numbered from 1 outside and from 0 in products_. Ripeness isn't stored but follows from
 * comparing a slot's hTime with the server's time. A tree uses its first slot for its stage, with
 * recipes_ as the list of stages.
 */
#include "Classes/GameData/MapObjectData.h"

#include "Classes/GameData/ById.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Flags.h"
#include "Classes/GameData/ProductionRules.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/League/RatingEggHandler.h"
#include "Classes/UserController/ServerTime.h"
#include "NQ/ErrorReport.h"

#include <algorithm>
#include <cmath>
#include <iterator>

using NQ::NQAmfCpp;

static void report(int line, const char* function, const std::string& message) {
    reportErrorAt("Classes/GameData/MapObjectData", line, function, message);
}

MapObjectDataBase::MapObjectDataBase(const NQAmfCpp& record)
    : x(record.at("x").intValue()), y(record.at("y").intValue()), objectId(record.at("id").intValue()),
      needsHelp(record.at("helpMe").intValue() != 0), helpUsed(record.at("helpUsed").intValue() != 0),
      helperUid(record.at("helped").at("uid").intValue()), objectFlags(record.at("flags").intValue()),
      finishBuildingTime_(record.at("buildingTime").intValue()),
      helperSocialDescription_(record.at("helped").at("socialid")), isPaid_(true), isPlaced_(true),
      productionTime_(record.at("productionTime").intValue()) {
    isFlipped = (objectFlags & ObjectIsMirrored) != 0;
    // Comes before the production is read: it makes the default slots, and addSlots does nothing
    // once there are some.
    setArtikul(record.at("artikulId").intValue());
    readProduction(record);
    readJointProduction(record);
}

void MapObjectDataBase::readProduction(const NQAmfCpp& record) {
    const NQAmfCpp& finished = record.at("produced");
    // The members are named "1", "2" and so on, so they are read by number to keep the order in
    // which they are to be taken.
    for (int i = 1; i <= finished.assocSize(); ++i) {
        produced_.push_back(finished.at(std::to_string(i)).intValue());
    }
    const NQAmfCpp& slots = record.at("production");
    for (int i = 1; i <= slots.assocSize(); ++i) {
        // The record may have more slots than the default. With 2 by default and 4 in the record,
        // the third and fourth are added here, which also makes sure that the slot changed below
        // exists.
        if (i > getSlotsCount()) products_.emplace_back();
        const NQAmfCpp& slot = slots.at(std::to_string(i));
        productInfo& product = *changeProductAtSlot(i);
        product.hTime = slot.at("hTime").intValue();
        product.recipeId = slot.at("recipeId").intValue();
        // Tested first, so that a record without the member leaves the product's own initial
        // value.
        if (slot.isSet("rainGrowEffectLeft")) {
            product.rainGrowEffectLeft = slot.at("rainGrowEffectLeft").intValue();
        }
        if (slot.isSet("harvestRatingEggs")) {
            // The eggs are kept by the handler, under the object's id and the slot's number, not
            // in the product.
            RatingEggHandler::instance()->addRaitingEgg(objectId, i, slot.at("harvestRatingEggs").intValue());
        }
    }
}

void MapObjectDataBase::startFabricCooldown(int uid) {
    const NQAmfCpp* const artikul = getArtikulData();
    // Without catalogue data the cooldown ends at once.
    const int end =
        serverTime() + (artikul ? artikul->at("typeInfo").at("friendsUsageCooldown").intValue() : 0);
    // Each user has one entry at most. With a cooldown of 300, a use at 1000 sets 1300, and
    // another at 1400 overwrites it with 1700.
    const auto earlier = std::ranges::find(fabricCooldowns_, uid, &FabricUserCooldown::uid);
    if (earlier == fabricCooldowns_.end()) {
        fabricCooldowns_.push_back({uid, end});
    } else {
        *earlier = {uid, end};
    }
}

void MapObjectDataBase::removeFabricUsers(const std::set<int>& uids) {
    std::erase_if(fabricUsers_, [&uids](int uid) { return uids.contains(uid); });
}

void MapObjectDataBase::readJointProduction(const NQAmfCpp& record) {
    const NQAmfCpp& progress = record.at("progress");
    fabricStartTime_ = progress.at("startTime").intValue();
    // The progress comes as a fraction and is rounded to the nearest whole number: 12.6 becomes
    // 13.
    fabricProcessedTime_ = static_cast<int>(std::lround(progress.at("produced").doubleValue()));
    // The mere presence of a reward marks the end, whatever it holds.
    isProductionFinished_ = progress.isSet("reward");
    forEachById(record.at("fabricUsers"), [this](int uid, const NQAmfCpp&) { fabricUsers_.push_back(uid); });
    forEachById(record.at("fabricUsersCooldown"), [this](int uid, const NQAmfCpp& end) {
        // Cooldowns that have run out, or run out in this very second, are not taken over.
        if (end.intValue() > serverTime()) fabricCooldowns_.push_back({uid, end.intValue()});
    });
}

static std::vector<int> readNumbers(const NQAmfCpp& list) {
    std::vector<int> numbers;
    for (int i = 0; i < list.size(); ++i) numbers.push_back(list[i].intValue());
    return numbers;
}

void MapObjectDataBase::setArtikul(int id) {
    artikulId_ = id;
    const NQAmfCpp* const artikul = getArtikulData();
    if (!artikul) {
        report(371, "setArtikul", "objArticulsPtr is NULL");
        return;
    }
    // An undefined item leaves everything but the id as it was.
    if (artikul->isUndef()) return;
    const NQAmfCpp& typeInfo = artikul->at("typeInfo");
    title_ = artikul->at("title").toStr();
    artikulFlags = artikul->at("flags").intValue();
    description_ = artikul->at("description").toStr();
    typeChoice = typeInfo.at("choice").toStr();
    width = artikul->at("size").at("width").intValue();
    height = artikul->at("size").at("height").intValue();
    slotsMaxCount_ = typeInfo.at("slotsMax").intValue();
    slotsDefault_ = typeInfo.at("slotsDefault").intValue();
    // Points into the catalogue table rather than copying. That holds because DataHolder keeps
    // replaced tables alive.
    slotPricesAmf_ = &typeInfo.at("slotsPrice");
    // Needs typeChoice and slotsDefault_, which are set above.
    addSlots();

    if (typeChoice == "tree") {
        if (!typeInfo.at("stages").isUndef()) recipes_ = readNumbers(typeInfo.at("stages"));
    } else if (typeChoice == "bed" || typeChoice == "manufacture" || typeChoice == "yard") {
        if (typeInfo.at("recipes").size() > 0) recipes_ = readNumbers(typeInfo.at("recipes"));
    }
    // Looks the item up again by artikulId_, so the id has to be set by then.
    setProductionLevel(artikul->at("upgrade").at("level").intValue());
    rootArtikulId_ = artikul->at("upgrade").at("rootArtikulId").intValue();
}

const NQAmfCpp* MapObjectDataBase::getArtikulData() const {
    // Looked up at each call, so a catalogue that was loaded again takes effect without further
    // steps.
    return DataHolder::instance()->getArtikulById(artikulId_);
}

void MapObjectDataBase::setProductionLevel(int level) {
    productionLevel_ = level;
    // Reset first, so that each early return below leaves no speed-up from an earlier level.
    productionSpeedup_ = 0;
    const NQAmfCpp* const artikul = level == 0 ? nullptr : getArtikulData();
    const NQAmfCpp* const upgrades = DataHolder::instance()->artikulUpgrades;
    if (!artikul || !upgrades) return;
    const int upgradeId = artikul->at("upgrade").at("upgradeInfo").intValue();
    if (upgradeId == 0) return;
    productionSpeedup_ = starBonus(upgrades->at(std::to_string(upgradeId)), level, "speed");
}

void MapObjectDataBase::init() {
    // Starts a tree at its first stage. For other kinds startStage refuses and nothing happens.
    if (artikulId_ != 0) startStage(1);
}

const productInfo* MapObjectDataBase::getProductAtSlot(int slot) const {
    // The one place where slot numbers are checked. Numbers below 1 or above the count give null,
    // and the methods that take a slot rely on it.
    return slot >= 1 && slot <= getSlotsCount() ? &products_[slot - 1] : nullptr;
}

productInfo* MapObjectDataBase::changeProductAtSlot(int slot) {
    // Uses the const look-up for the range check, then gives access for changing.
    return getProductAtSlot(slot) ? &products_[slot - 1] : nullptr;
}

void MapObjectDataBase::addSlot() {
    // The limit of the catalogue holds here, for slots added in play; readProduction takes what
    // the record has.
    if (getSlotsCount() < slotsMaxCount_) {
        products_.emplace_back();
    } else {
        report(348, "addSlot",
               "Too many slots: cur " + std::to_string(getSlotsCount()) + " max " +
                   std::to_string(slotsMaxCount_));
    }
}

void MapObjectDataBase::addSlots() {
    if (haveSlots()) return;
    if (typeChoice == "bed") {
        products_.resize(1);
    } else if (typeChoice == "tree" || typeChoice == "manufacture" || typeChoice == "yard") {
        // resize takes an unsigned size, so a negative default has to be raised to 0 first.
        products_.resize(std::max(0, slotsDefault_));
    }
}

static bool isEmpty(const productInfo& product) { return product.hTime == 0 || product.recipeId == 0; }

// From the second on in which it ripens, as on the server.
static bool isReady(const productInfo& product) { return !isEmpty(product) && product.hTime <= serverTime(); }

bool MapObjectDataBase::isSlotReady(int slot) const {
    const productInfo* const product = getProductAtSlot(slot);
    // A slot that doesn't exist is neither ready nor empty.
    return product && isReady(*product);
}

bool MapObjectDataBase::isSlotEmpty(int slot) const {
    const productInfo* const product = getProductAtSlot(slot);
    return product && isEmpty(*product);
}

bool MapObjectDataBase::isSomeSlotEmpty() const {
    return std::any_of(products_.begin(), products_.end(), isEmpty);
}

int MapObjectDataBase::getReadySlotNum() const {
    int ready = -1;
    for (int slot = 1; slot <= getSlotsCount(); ++slot) {
        if (!isSlotReady(slot)) continue;
        // Picks the product that ripened first; of several with the same time, the last slot wins.
        // Ready slots with times 100, 90 and 90 give slot 3.
        if (ready == -1 || getProductAtSlot(slot)->hTime <= getProductAtSlot(ready)->hTime) ready = slot;
    }
    return ready;
}

int MapObjectDataBase::getGrowingSlotNum() const {
    int growing = -1;
    for (int slot = 1; slot <= getSlotsCount(); ++slot) {
        if (isSlotEmpty(slot) || isSlotReady(slot)) continue;
        // Picks the product that ripens next; here the first slot wins among equal times, as the
        // comparison is strict.
        if (growing == -1 || getProductAtSlot(slot)->hTime < getProductAtSlot(growing)->hTime) growing = slot;
    }
    return growing;
}

int MapObjectDataBase::getEmptySlotNum() const {
    const auto found = std::ranges::find(products_, 0, &productInfo::hTime);
    // Goes by the time alone. The result is turned from a place in products_ into a slot number.
    return found == products_.end() ? -1 : static_cast<int>(found - products_.begin()) + 1;
}

void MapObjectDataBase::speedupProduct(int slot) {
    productInfo* const product = changeProductAtSlot(slot);
    if (!product || product->hTime == 0) return;
    // 0 for a product that is already ripe, so that those behind it don't move.
    const int timeLeft = std::max(0, product->hTime - serverTime());
    product->hTime = serverTime();
    for (int later = slot + 1; later <= getSlotsCount(); ++later) {
        int& time = changeProductAtSlot(later)->hTime;
        // The later ones move up by the time saved. At 1000, with slots ending at 1300, 1600 and
        // 1900, finishing the first gives 1000, 1300 and 1600. Empty slots keep their 0, which
        // marks them as empty.
        if (time > 0) time -= timeLeft;
    }
}

void MapObjectDataBase::removeFirstProductFromQueue(int slot) {
    productInfo* const product = changeProductAtSlot(slot);
    if (!product) {
        report(274, "removeFirstProductFromQueue", "Harvest slot error");
    } else if (getSlotsCount() == 1) {
        // The rain's effect stays with a single slot.
        product->hTime = 0;
        product->recipeId = 0;
    } else {
        // The later products move up one slot and an empty one joins at the end, so the count
        // stays the same: A, B, C without its first becomes B, C, empty.
        products_.erase(products_.begin() + slot - 1);
        products_.emplace_back();
    }
}

void MapObjectDataBase::removeFinishedProductsFromQueue() {
    int slot = 1;
    while (const productInfo* const product = getProductAtSlot(slot)) {
        // After a removal the next product has moved into this slot, so the number stays and the
        // slot is looked at again. Empty slots aren't ready, so the loop gets past them and ends
        // after the last.
        if (isReady(*product)) {
            produced_.push_back(product->recipeId);
            removeFirstProductFromQueue(slot);
        } else {
            ++slot;
        }
    }
}

int MapObjectDataBase::getProducedRecipe() const { return produced_.empty() ? 0 : produced_.front(); }

int MapObjectDataBase::takeProducedRecipe() {
    // The oldest one is read before it is erased; 0 means that none was waiting.
    const int recipeId = getProducedRecipe();
    if (!produced_.empty()) produced_.erase(produced_.begin());
    return recipeId;
}

int MapObjectDataBase::getCurrentStage() const {
    if (typeChoice != "tree" || products_.empty()) return 0;
    const int stagesCount = static_cast<int>(recipes_.size());
    const int recipeId = products_.front().recipeId;
    // A tree whose slot has been emptied counts as being in its last stage, which isWithered
    // relies on.
    if (recipeId == 0) return stagesCount;
    const int place = static_cast<int>(std::ranges::find(recipes_, recipeId) - recipes_.begin());
    // With stages 11, 12 and 13, recipe 12 gives stage 2. A recipe that isn't among them gives 0.
    return place == stagesCount ? 0 : place + 1;
}

bool MapObjectDataBase::isWithered() const {
    // The last stage alone isn't enough: while hTime is set, the tree is still growing or bears
    // fruit.
    return typeChoice == "tree" && haveSlots() && products_.front().hTime == 0 &&
           getCurrentStage() == std::ssize(recipes_);
}

bool MapObjectDataBase::startStage(int stage) {
    // Stages count from 1, so the check also keeps the index below within recipes_.
    if (typeChoice != "tree" || !haveSlots() || stage < 1 || stage > std::ssize(recipes_)) return false;
    productInfo& fruit = products_.front();
    fruit.recipeId = recipes_[stage - 1];
    // The new stage is timed from now, not from the end of the one before.
    fruit.hTime = serverTime() + RecipeData::instance()->getRecipeForId(fruit.recipeId)->getHarvestTime();
    return true;
}

bool compareRecipes(const Recipe* a, const Recipe* b) { return a->getLevelMin() < b->getLevelMin(); }

std::vector<int> MapObjectDataBase::getAvailableRecipes(int level) const {
    const auto recipeOf = [](int id) { return RecipeData::instance()->getRecipeForId(id); };
    std::vector<int> open;
    // The level at which a recipe opens is included.
    std::ranges::copy_if(recipes_, std::back_inserter(open),
                         [&](int id) { return recipeOf(id)->getLevelMin() <= level; });
    // Stable, so recipes with the same level keep the catalogue's order. Recipes 5, 7 and 9 that
    // open at levels 3, 1 and 3 come out as 7, 5, 9 for level 3, and as 7 alone for level 2.
    std::ranges::stable_sort(open, compareRecipes, recipeOf);
    return open;
}
