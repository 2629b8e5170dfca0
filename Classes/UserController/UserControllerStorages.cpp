/*
 * Counts what the player owns in two limited storages, which are chosen by the resource's
 * storageType, and in a separate store of map objects. Single changes go through addResource and
 * takeResource, which tell the ResourceProtocol listeners; the methods for several resources are
 * built on them and undo their part when one step fails. Capacities aren't set here by hand but
 * read from the decorations on the map, and while a friend's farm is shown they go to the visited
 * storages instead of the player's own.
 */
#include "Classes/GameData/ById.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Flags.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/UserController/UserController.h"

#include <algorithm>

using NQ::NQAmfCpp;

// The barn, the silo, the objects storage and the unlocked items.

static int countOf(const std::map<int, int>& stock, int id) {
    const auto found = stock.find(id);
    return found == stock.end() ? 0 : found->second;
}

static std::string storageType(int resourceId) {
    return DataHolder::instance()->getResourceById(resourceId)->at("storageType").toStr();
}

static void syncResourceBars() {
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->getResourceBarController()->sync();
}

int UserController::Storage::itemsCount() const {
    int sum = 0;
    for (const auto& [id, count] : stock) sum += count;
    return sum;
}

// Whatever doesn't belong into the barn goes into the silo.
UserController::Storage& UserController::storageFor(int resourceId) {
    return storageType(resourceId) == "barn" ? barn_ : silo_;
}

void UserController::setResources(const NQAmfCpp& counts) {
    // Both maps are emptied first because addResource adds to what is there. The counts are forced
    // in, so a stock above the capacity is loaded in full.
    barn_.stock.clear();
    silo_.stock.clear();
    forEachById(counts, [this](int id, const NQAmfCpp& count) { addResource(id, count.intValue(), true); });
}

std::map<int, int> UserController::getResources() const {
    std::map<int, int> all = barn_.stock;
    // insert keeps the entry that is already there. No count is lost by that, as storageFor puts a
    // resource into one storage only.
    all.insert(silo_.stock.begin(), silo_.stock.end());
    return all;
}

bool UserController::canAddResoource(int resourceId, int count) {
    const Storage& storage = storageFor(resourceId);
    // The limit applies to the sum of all kinds, not to each: with 48 items and a capacity of 50,
    // 2 more fit and 3 don't.
    return storage.itemsCount() + count <= storage.capacity;
}

bool UserController::addResource(int resourceId, int count, bool force) {
    // A refusal changes nothing and tells no listener.
    if (!force && !canAddResoource(resourceId, count)) return false;
    storageFor(resourceId).stock[resourceId] += count;
    notifyObservers<ResourceProtocol>(&ResourceProtocol::updateResource, resourceId);
    return true;
}

bool UserController::takeResource(int resourceId, int count) {
    // The reference creates an entry of 0 for a resource that was never stored, so the stock can
    // list resources with a count of 0.
    int& stock = storageFor(resourceId).stock[resourceId];
    if (stock < count) return false;
    stock -= count;
    notifyObservers<ResourceProtocol>(&ResourceProtocol::updateResource, resourceId);
    syncResourceBars();
    return true;
}

// All or nothing. The resource that didn't fit was never added, so the way back stops before it.
// Listeners hear of each step, also of those that are undone.
bool UserController::addResources(const std::map<int, int>& resources, bool force) {
    for (auto next = resources.begin(); next != resources.end(); ++next) {
        if (addResource(next->first, next->second, force)) continue;
        for (auto added = resources.begin(); added != next; ++added)
            takeResource(added->first, added->second);
        return false;
    }
    return true;
}

bool UserController::takeResources(const std::map<int, int>& resources) {
    // Same scheme as addResources: when one resource is short, those taken before it are put back
    // and the caller gets false.
    for (auto next = resources.begin(); next != resources.end(); ++next) {
        if (takeResource(next->first, next->second)) continue;
        // By force, as a storage can hold more than its capacity.
        for (auto taken = resources.begin(); taken != next; ++taken) {
            addResource(taken->first, taken->second, true);
        }
        return false;
    }
    syncResourceBars();
    return true;
}

std::string UserController::getFullStorageName(const std::map<int, int>& resources) {
    // Sums the new items per storage, since each resource alone might fit while all together
    // don't. With 45 of 50 in the silo, 3 of one crop make 48 and pass, 4 of the next make 52 and
    // the answer is "silo". An empty string means that everything fits.
    std::map<const Storage*, int> added;
    for (const auto& [id, count] : resources) {
        const Storage& storage = storageFor(id);
        added[&storage] += count;
        if (storage.itemsCount() + added[&storage] > storage.capacity) return getResurceStorage(id);
    }
    return {};
}

std::string UserController::getResurceStorage(int resourceId) const {
    const std::string type = storageType(resourceId);
    return type == "barn" || type == "silo" ? type : "Wrong storage type";
}

int UserController::getResourceCount(int resourceId) const {
    const NQAmfCpp& resource = *DataHolder::instance()->getResourceById(resourceId);
    if (resource.isUndef()) {
        report("resource is undef!");
        return 0;
    }
    // Stricter than storageFor, which takes each type but "barn" for the silo: here an unknown
    // type is reported and counts as 0.
    const std::string type = resource.at("storageType").toStr();
    if (type == "barn") return countOf(barn_.stock, resourceId);
    if (type == "silo") return countOf(silo_.stock, resourceId);
    report("Unknown resource storage type (resource id = " + std::to_string(resourceId) + ")");
    return 0;
}

int UserController::getStorageItemsCount(const std::string& storage) const {
    return (storage == "barn" ? barn_ : silo_).itemsCount();
}

float UserController::getStorageFilledPercent(const std::string& storage) const {
    const bool isBarn = storage == "barn";
    if (!isBarn && storage != "silo") return 0;
    const Storage& own = isBarn ? barn_ : silo_;
    const VisitedStorage& visited = isBarn ? visitedBarn_ : visitedSilo_;
    // On a friend's farm the numbers come from the visited storage.
    const int capacity = isUserFarm_ ? own.capacity : visited.capacity;
    const int count = isUserFarm_ ? own.itemsCount() : visited.itemsCount;
    // Keeps the division below from a capacity of 0, as before setStoragesCapacity has found the
    // building.
    if (capacity < 1) return 0;
    // Forced additions can overfill a storage: 60 items of 50 still give 1.
    return std::min(1.0f, static_cast<float>(count) / static_cast<float>(capacity));
}

bool UserController::isLastResource(int resourceId, int count) const {
    const NQAmfCpp& resource = *DataHolder::instance()->getResourceById(resourceId);
    // Only a crop whose whole stock is about to go can be the last one.
    if (count != getResourceCount(resourceId) || !(resource.at("flags").intValue() & ResourceIsCrop))
        return false;
    // A bed in which a recipe yielding this crop is under way will bring more of it, so then it
    // isn't the last. A bed without a product, or with recipe 0, doesn't count.
    return std::none_of(mapObjects_->begin(), mapObjects_->end(), [resourceId](const auto& object) {
        const MapObjectDataBase& record = *object.second;
        const productInfo* const product = record.typeChoice == "bed" ? record.getProductAtSlot(1) : nullptr;
        return product && product->recipeId != 0 &&
               RecipeData::instance()
                   ->getRecipeForId(product->recipeId)
                   ->getProduction()
                   .contains(resourceId);
    });
}

void UserController::setStoragesCapacity() {
    // isUserFarm_ has to be right before this runs, as it decides whose capacity is written. The
    // value is assigned, not summed up.
    for (const auto& [id, object] : *mapObjects_) {
        if (object->typeChoice != "decoration") continue;
        const NQAmfCpp* const artikul = object->getArtikulData();
        if (!artikul) {
            report("artikulDataPtr is NULL!");
            return;
        }
        const std::string use = artikul->at("typeInfo").at("use").toStr();
        const NQAmfCpp& skills = artikul->at("skills");
        if (skills.isUndef()) continue;
        if (use == "barn") {
            (isUserFarm_ ? barn_.capacity : visitedBarn_.capacity) =
                skills.at("storageBarnCapacity").intValue();
        } else if (use == "silo") {
            (isUserFarm_ ? silo_.capacity : visitedSilo_.capacity) =
                skills.at("storageSiloCapacity").intValue();
        }
    }
}

void UserController::setObjectsStorage(const NQAmfCpp& counts) {
    storedObjects_.clear();
    forEachById(counts, [this](int artikulId, const NQAmfCpp& count) {
        // Counts of 0 are left out, so an entry means that at least one object is stored;
        // takeFromObjectsStorage keeps to that by erasing the entry with its last object.
        if (count.intValue() > 0) storedObjects_[artikulId] = count.intValue();
    });
}

void UserController::addToObjectsStorage(int artikulId) { ++storedObjects_[artikulId]; }

void UserController::takeFromObjectsStorage(int artikulId) {
    const auto found = storedObjects_.find(artikulId);
    if (found != storedObjects_.end() && --found->second <= 0) storedObjects_.erase(found);
}

int UserController::getStoredObjectCount(int artikulId) const { return countOf(storedObjects_, artikulId); }

void UserController::setResourceDrop(const NQAmfCpp& record) {
    resourceDrop_.clear();
    const int count = record.at("count").intValue();
    // Holds one kind of resource at most; a count of 0 leaves no drop.
    if (count > 0) resourceDrop_[record.at("resourceId").intValue()] = count;
}

// The drop is emptied before its resources are added, so a listener that looks at it meanwhile
// finds nothing, and a second call adds nothing. By force, so a full storage can't refuse it.
void UserController::takeResourceDrop() { addResources(std::exchange(resourceDrop_, {}), true); }
