#pragma once

#include "Classes/UserController/UserControllerProtocols.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "EngineExtensions/GameButtons/ButtonsProtocol.h"
#include "NQ/Listening.h"

#include <unordered_map>

class Batch;
class HtmlLabel;
class ScaleButton;
class ScrollView2;
struct FarmCollection;

namespace engine {
class Sprite;
}

// The card of one collection: its items, its rewards, and the button that trades the ones for the others.
class CollectionNode : public ButtonsProtocol, public CallerProtocol, public CollectionsProtocol {
public:
    static float cardHeight();
    // Adds itself to the list, with its centre at that place. Its buttons are the list's.
    static CollectionNode* createWithCollection(const FarmCollection& collection, engine::Point position,
                                                Batch* collectionsGroup, Batch* interfaceGroup,
                                                ScrollView2* scrollView);

    void updateInterface();
    void onCheckCollectionItem(Node* button);
    void onGetReward(Node* button);

    void addCollectionItems(int itemId, int count) override;
    void requestCollectionItem(int slotId, int itemId) override;
    void cancelCollectionItemWish(int slotId, bool) override { forgetRequest(slotId); }
    void takeGiftedCollectionItem(int slotId) override { forgetRequest(slotId); }

private:
    struct ItemButtonNode {
        void setCount(int count);
        void setRequestSlot(int slot);
        int getRequestSlot() const { return requestSlot; }

        ScaleButton* button = nullptr;
        engine::Sprite* marker = nullptr; // friends are asked for it
        HtmlLabel* countLabel = nullptr;
        engine::Sprite* picture = nullptr;
        int requestSlot = -1;
    };

    void initInterface(const FarmCollection& collection, engine::Point centre);
    ItemButtonNode makeItemButton(int itemId);
    void forgetRequest(int slotId);
    // Hides the markers of requests that have run out.
    void updateNotifyImages();

    int collectionId_ = 0;
    Batch* collectionsGroup_ = nullptr;
    Batch* interfaceGroup_ = nullptr;
    ScrollView2* scrollView_ = nullptr;
    engine::ColorLayer* highlight_ = nullptr;
    HtmlLabel* awardLabel_ = nullptr;
    ScaleButton* finishButton_ = nullptr;
    std::unordered_map<int, ItemButtonNode> items_;
    Listening<CollectionsProtocol> listening_{this};
};
