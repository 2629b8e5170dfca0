#include "Classes/Collections/CollectionsController.h"

#include "Classes/GameData/DataHolder.h"

#include <algorithm>

using NQ::NQAmfCpp;

static CollectionItem readItem(const NQAmfCpp& record) {
    return {record.at("id").intValue(),
            DataHolder::instance()->getGraphicNameById(record.at("image").toStr()), Money(record)};
}

void CollectionsController::initWithAmf(const NQAmfCpp* collections, const NQAmfCpp* collectionItems,
                                        const NQAmfCpp* settings) {
    requestsSlotsCount_ = settings->at("maxWishes").intValue();
    requestSlotTimeout_ = settings->at("wishLifetime").intValue();
    items_.clear();
    for (const auto& [key, record] : *collectionItems) {
        const CollectionItem item = readItem(record);
        items_.emplace(item.id, item);
    }
    collections_.clear();
    for (const auto& [key, record] : *collections) {
        FarmCollection collection{record.at("id").intValue(), {}};
        const NQAmfCpp& components = record.at("items");
        for (int i = 0; i < components.size(); ++i) {
            const CollectionItem* const item = getCollectionItem(components[i].at("item").intValue());
            if (item) collection.items.push_back({*item, components[i].at("count").intValue()});
        }
        // One with unknown items could never be completed as it should be.
        if (std::ssize(collection.items) == components.size()) collections_.push_back(collection);
    }
}

const FarmCollection* CollectionsController::getCollectionById(int id) const {
    const auto found = std::find_if(collections_.begin(), collections_.end(),
                                    [id](const FarmCollection& collection) { return collection.id == id; });
    return found == collections_.end() ? nullptr : &*found;
}

const CollectionItem* CollectionsController::getCollectionItem(int itemId) const {
    const auto found = items_.find(itemId);
    return found == items_.end() ? nullptr : &found->second;
}
