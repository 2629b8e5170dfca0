#pragma once

#include "Classes/GameLogic/Money.h"
#include "NQ/NQSingleton.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

class GameBonus;

struct CollectionItem {
    int id = -1;
    std::string title;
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
    std::string title;
    std::vector<CollectionComponent> items;
    // These two tell the server what may drop, and how often.
    int levelMin = 0;
    int weight = 0;
    std::vector<std::shared_ptr<GameBonus>> rewards;
};

// The catalogue of collections, and what the game data says on asking friends for their items.
class CollectionsController : public NQSingleton<CollectionsController> {
public:
    void initWithAmf(const NQ::NQAmfCpp* collections, const NQ::NQAmfCpp* collectionItems,
                     const NQ::NQAmfCpp* settings);

    int getCollectionsCount() const { return static_cast<int>(collections_.size()); }
    const FarmCollection* getCollection(int index) const { return &collections_[index]; }
    // Null when there is none. What they point to lasts until the next login.
    const FarmCollection* getCollectionById(int id) const;
    const CollectionItem* getCollectionItem(int itemId) const;

    int getRequestsSlotsCount() const { return requestsSlotsCount_; }
    int getRequestSlotTimeout() const { return requestSlotTimeout_; } // seconds
    Money getCancelRequestPrice() const { return cancelRequestPrice_; }

private:
    std::vector<FarmCollection> collections_;
    std::map<int, CollectionItem> items_;
    int requestsSlotsCount_ = 0;
    int requestSlotTimeout_ = 0;
    Money cancelRequestPrice_{0, Money::Gold};
};
