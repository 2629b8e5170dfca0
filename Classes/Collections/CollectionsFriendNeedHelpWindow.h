#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"

#include <vector>

class ScrollView2;
struct CollectionItem;

// The items that the visited friend asks for. The player gives one of his own, or pays for it.
class CollectionsFriendNeedHelpWindow : public HeaderWindow,
                                        public NQSingleton<CollectionsFriendNeedHelpWindow>,
                                        public CollectionsProtocol {
public:
    CollectionsFriendNeedHelpWindow() { initInterface(); }

    // The button's tag is the slot.
    void onGiftClick(Node* button);
    void sendCollectionItemComplete(int friendUid, int slotId, int itemId, bool paid, bool success) override;

private:
    struct WishItemNode {
        int slotId = -1;
        engine::ColorNode* graphics = nullptr; // holds all but the button, along the centre line
        engine::Sprite* picture = nullptr;
        ScaleButton* giftButton = nullptr;
    };

    void initInterface();
    WishItemNode makeRow(int slotId, const CollectionItem& item);
    void arrangeRows();

    ScrollView2* scrollView_ = nullptr;
    Batch* rowsBatch_ = nullptr;
    float rowPitch_ = 0;
    std::vector<WishItemNode> rows_; // those that wait for an answer
    Listening<CollectionsProtocol> listening_{this};
};
