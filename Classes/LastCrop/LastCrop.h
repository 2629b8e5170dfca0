#pragma once

#include "Classes/FarmWindow/GoodsWarning.h"
#include "EngineExtensions/CallerManager/BoundCall.h"
#include "NQ/NQSingleton.h"

#include <functional>

// Warns before an action that would spend the last of a crop. Build it, name the action, and add it.
class LastCrop : public GoodsWarning, public NQSingleton<LastCrop> {
public:
    using GoodsWarning::init;
    void init(int resourceId);

    // What a yes does; the last one counts.
    void setManufactureAccept(int objectId, int recipeId, int slot);
    void setGuestAccept(int guestOrderId);
    void setOrderAccept(int orderId);
    void setTrainAccept(int boxId);
    // Buys what the open NotEnoughRes lists.
    void setPurchaseAccept();

    void onYes(Node* sender) override;
    void onNo(Node* sender) override;

private:
    void setAccept(const BoundCallPtr& action, const std::function<bool()>& subject);
    void onManufactureAccept(int objectId, int recipeId, int slot);
    void onGuestAccept(int guestOrderId);
    void onOrderAccept(int orderId);
    void onTrainAccept(int boxId);
    void onPurchaseAccept();

    BoundCallPtr pendingAction_;
};
