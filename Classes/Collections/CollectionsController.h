#pragma once

#include "Classes/GameLogic/Money.h"
#include "NQ/NQSingleton.h"

#include <map>
#include <string>
#include <vector>

struct CollectionItem {
    int id = -1;
    std::string image; // the name of its picture
    Money price{0, Money::Gold};
};

// How many of an item a collection needs.
struct CollectionComponent {
    CollectionItem item;
    int count = 0;
};

struct FarmCollection {
    int id = 0;
    std::vector<CollectionComponent> items;
};

// The catalogue of collections, and what the game data says on asking friends for their items.
class CollectionsController : public NQSingleton<CollectionsController> {
public:
    void initWithAmf(const NQ::NQAmfCpp* collections, const NQ::NQAmfCpp* collectionItems,
                     const NQ::NQAmfCpp* settings);

    // Null when there is none.
    const FarmCollection* getCollectionById(int id) const;
    const CollectionItem* getCollectionItem(int itemId) const;

    int getRequestsSlotsCount() const { return requestsSlotsCount_; }
    int getRequestSlotTimeout() const { return requestSlotTimeout_; } // seconds

private:
    std::vector<FarmCollection> collections_;
    std::map<int, CollectionItem> items_;
    int requestsSlotsCount_ = 0;
    int requestSlotTimeout_ = 0;
};
