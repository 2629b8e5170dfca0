#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"

#include <vector>

class ScrollView2;
struct CollectionRequestSlot;

// The player's collections, a card for each, above the slots in which he asks friends for items.
class CollectionsWindow : public HeaderWindow,
                          public NQSingleton<CollectionsWindow>,
                          public CollectionsProtocol {
public:
    CollectionsWindow();

    // The first one that is complete, or else the first.
    static int getAvailableCollectionIndex();
    void setToAvailableCollection();

    void onSlotClick(Node* button);
    void onInfo(Node* button);

    void requestCollectionItem(int slotId, int) override { updateSlotNode(slotId); }
    void cancelCollectionItemWish(int slotId, bool) override { updateSlotNode(slotId); }
    void newCollectionItemGift(int slotId, int, int) override { updateSlotNode(slotId); }
    void takeGiftedCollectionItem(int slotId) override { updateSlotNode(slotId); }

private:
    struct RequestSlotNode {
        ScaleButton* button = nullptr;
        // Holds all that is drawn on the button, around its centre.
        engine::ColorNode* graphics = nullptr;
        HtmlLabel* countdown = nullptr; // only while the slot cools down
    };

    void initInterface();
    void addHeader(float top);
    void initFooter(float y);

    void showCollectionsList();
    // Adds some cards above and below those from `up` to before `down`, and the others later.
    void showPartOfItems(int up, int down);
    void createCollectionNode(int index);

    void updateSlotNode(int slotId);
    static void clearSlotGraphics(RequestSlotNode& node);
    void drawSlotNodeWithRequestedItem(RequestSlotNode& node, const CollectionRequestSlot& slot);
    void drawBusySlotNodeWithTimeout(RequestSlotNode& node, const CollectionRequestSlot& slot);
    static void drawFreeSlotNode(RequestSlotNode& node) { node.button->setIsEnabled(false); }
    void updateExpireTime();

    int collectionsCount_ = 0;
    ScrollView2* scrollView_ = nullptr;
    Batch* collectionsGroup_ = nullptr;
    Batch* interfaceGroup_ = nullptr;
    std::vector<RequestSlotNode> slotNodes_;
    Listening<CollectionsProtocol> listening_{this};
};
