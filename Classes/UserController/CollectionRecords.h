#pragma once

#include <memory>

class GameBonus;

// A place for asking friends for a collection item. -1 stands for no item and for no sender.
struct CollectionRequestSlot {
    int itemId = -1;
    int timeout = 0; // server time: the end of the request, or from when a free slot can be used
    int sender = -1; // the friend who gave the item
};

// A friend's thanks for an item that the player sent.
struct CollectionItemThank {
    int sender = 0;
    std::shared_ptr<GameBonus> bonus;
    bool taken = false;
};
