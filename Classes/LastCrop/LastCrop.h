#pragma once

#include "Classes/FarmWindow/GoodsWarning.h"
#include "Classes/FarmWindow/ShowNew.h"
#include "EngineExtensions/CallerManager/BoundCall.h"
#include "NQ/NQSingleton.h"

#include <functional>

// Asks before an action that would spend the last of a crop.
class LastCrop : public GoodsWarning, public NQSingleton<LastCrop> {
public:
    // What a yes does is one of the setters below: ask(crop, &LastCrop::setOrderAccept, orderId).
    template <class... Ids>
    static void ask(int resourceId, void (LastCrop::*setAccept)(Ids...), Ids... ids) {
        LastCrop* const question = instance();
        question->init(resourceId);
        (question->*setAccept)(ids...);
        showOrDiscard(question);
    }

    using GoodsWarning::init;
    void init(int resourceId);

    // What a yes does; the last one counts.
    void setManufactureAccept(int objectId, int recipeId, int slot);
    void setGuestAccept(int guestOrderId);
    void setOrderAccept(int orderId);
    void setTrainAccept(int boxId);
    // Buys what the open NotEnoughRes lists.
    void setPurchaseAccept();
    // Hands in what the open GlobalEventWindow counts.
    void setEventAccept();

    void onYes(Node* sender) override;
    void onNo(Node* sender) override;

private:
    void setAccept(const BoundCallPtr& action, const std::function<bool()>& subject);
    void onManufactureAccept(int objectId, int recipeId, int slot);
    void onGuestAccept(int guestOrderId);
    void onOrderAccept(int orderId);
    void onTrainAccept(int boxId);
    void onPurchaseAccept();
    void onEventAccept();

    BoundCallPtr pendingAction_;
};
