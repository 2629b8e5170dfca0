/*
 * Loads the catalogue of collections and their items from the game data and answers lookups by id.
 * Items are read first, because each collection looks up its components among them and copies
 * them. The lookups return pointers into the stored containers, or null for an unknown id.
 */
#include "Classes/Collections/CollectionsController.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/GameBonus.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using NQ::NQAmfCpp;

// Fills in everything but the components, which the caller adds after looking them up. A reward
// for which the factory returns null is left out, so rewards may be shorter than the record's
// list.
static FarmCollection readWithoutItems(const NQAmfCpp& record) {
    FarmCollection collection;
    collection.id = record.at("id").intValue();
    collection.title = record.at("title").toStr();
    collection.levelMin = record.at("levelMin").intValue();
    collection.weight = record.at("weight").intValue();
    const NQAmfCpp& rewards = record.at("reward");
    for (int i = 0; i < rewards.size(); ++i) {
        if (const auto bonus = BonusCreator::create(rewards[i].at("bonus")))
            collection.rewards.push_back(bonus);
    }
    return collection;
}

// The settings are read at once and must not be null. The other two may be null, which is reported
// and ends the load.
void CollectionsController::initWithAmf(const NQAmfCpp* collections, const NQAmfCpp* collectionItems,
                                        const NQAmfCpp* settings) {
    requestsSlotsCount_ = settings->at("maxWishes").intValue();
    requestSlotTimeout_ = settings->at("wishLifetime").intValue();
    cancelRequestPrice_ = Money(*settings, "cancelPrice");

    items_.clear();
    if (!collectionItems) return reportError("amfCollectionItems is NULL");
    for (const auto& [key, record] : *collectionItems) {
        const int id = record.at("id").intValue();
        const std::string imageId = record.at("image").toStr();
        const std::string image = DataHolder::instance()->getGraphicNameById(imageId);
        // An item without a graphic is still kept, with an empty image name, and makeItemPicture
        // then shows an empty sprite for it.
        if (image.empty()) reportError("Graphic for resource " + imageId + " not found");
        // emplace doesn't overwrite, so of two records with the same id the first one stays.
        items_.emplace(id, CollectionItem{id, record.at("title").toStr(), image, Money(record)});
    }

    collections_.clear();
    if (!collections) return reportError("amfCollections is NULL");
    for (const auto& [key, record] : *collections) {
        const NQAmfCpp& components = record.at("items");
        // A collection without rewards or without components is passed over, and the load goes on
        // with the next.
        if (record.at("reward").isUndef() || components.isUndef()) continue;
        FarmCollection collection = readWithoutItems(record);
        for (int i = 0; i < components.size(); ++i) {
            const int itemId = components[i].at("item").intValue();
            const CollectionItem* const item = getCollectionItem(itemId);
            if (!item) return reportError("Coolection item doesnt't exists. Id = " + std::to_string(itemId));
            // The component holds its own copy of the item, so it doesn't depend on the map entry
            // afterwards.
            collection.items.push_back({*item, components[i].at("count").intValue()});
        }
        collections_.push_back(collection);
    }
}

// The result points at the vector's own element, so anything that clears or grows collections_
// makes it invalid.
const FarmCollection* CollectionsController::getCollectionById(int id) const {
    const auto found = std::find_if(collections_.begin(), collections_.end(),
                                    [id](const FarmCollection& collection) { return collection.id == id; });
    return found == collections_.end() ? nullptr : &*found;
}

const CollectionItem* CollectionsController::getCollectionItem(int itemId) const {
    const auto found = items_.find(itemId);
    return found == items_.end() ? nullptr : &found->second;
}
