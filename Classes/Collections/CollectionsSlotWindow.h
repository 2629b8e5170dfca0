#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"

class ButtonText;

// Offers to clear a busy request slot: for a price while its time runs, and for nothing afterwards.
class CollectionsSlotWindow : public HeaderWindow,
                              public NQSingleton<CollectionsSlotWindow>,
                              public CollectionsProtocol {
public:
    void initWithSlot(int slotId);
    void onBtnClick(Node* button);
    void cancelCollectionItemWish(int slotId, bool paid) override;

private:
    void updateTime();

    int slotId_ = -1;
    bool isAvailable_ = false; // its time is up
    HtmlLabel* countdown_ = nullptr;
    ButtonText* button_ = nullptr;
    Listening<CollectionsProtocol> listening_{this};
};
