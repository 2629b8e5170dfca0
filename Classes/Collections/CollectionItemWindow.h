#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

struct CollectionItem;

// An item that the player lacks: he can ask his friends for it, or buy it.
class CollectionItemWindow : public HeaderWindow, public NQSingleton<CollectionItemWindow> {
public:
    void initWithCollectionItem(const CollectionItem& item);
    void onRequestItemButton(Node* button);
    void onBuyItemButton(Node* button);

private:
    void addItem(const CollectionItem& item, float y);

    int itemId_ = -1;
    int freeSlot_ = -1;
};
