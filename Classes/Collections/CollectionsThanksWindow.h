#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"

#include <vector>

class ScrollView2;

// The rewards with which friends have thanked the player for items. One button takes all that there is room
// for.
class CollectionsThanksWindow : public HeaderWindow,
                                public NQSingleton<CollectionsThanksWindow>,
                                public CollectionsProtocol {
public:
    CollectionsThanksWindow() { initInterface(); }

    void onTakeBtnClick(Node* button);
    void newCollectionThank(int index) override;

private:
    struct ThankViewItem {
        // Holds the row's pictures along its centre line. Null once it is taken, and for an unknown sender.
        engine::ColorNode* graphics = nullptr;
        float avatarHeight = 0;
        int index = 0; // among the player's thanks
    };

    void initInterface();
    ThankViewItem createThankViewItem(int index);
    static void clearThankViewItemGraphic(ThankViewItem& row);
    void updateViewItems();

    ScrollView2* scrollView_ = nullptr;
    Batch* listBatch_ = nullptr;
    std::vector<ThankViewItem> rows_;
    Listening<CollectionsProtocol> listening_{this};
};
