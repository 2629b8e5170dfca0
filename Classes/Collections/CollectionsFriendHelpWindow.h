#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

// A friend has given the item of a request slot. The button takes it with thanks, closing takes it without,
// and a tap outside leaves it there.
class CollectionsFriendHelpWindow : public HeaderWindow, public NQSingleton<CollectionsFriendHelpWindow> {
public:
    void initWithFriendHelpInfo(int senderUid, int slotId, int itemId);

    void onThankClick(Node* button);
    void clickOutsideWindow() override;
    void clcClose(Node* sender) override;

private:
    void addThankButton();
    void takeGift(bool withThanks);

    int slotId_ = -1;
    bool isDecided_ = false; // the gift is taken, or left
};
