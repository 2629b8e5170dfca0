#pragma once

#include "Classes/Market/AdvertisingWindow.h"
#include "NQ/NQSingleton.h"

class Batch;
class ButtonText;
class MarketItem;

// An offer of the player's own market, which he can advertise or take away.
class MarketGoodsInfo : public AdvertisingWindow, public NQSingleton<MarketGoodsInfo> {
public:
    void initWithMarketItem(MarketItem* basket);

    // Advertises it.
    void onOfferingItems(Node* sender);
    // Asks first, as the goods are lost.
    void onDelete(Node* sender);
    void removeOffer();
    void onClose(Node* sender);
    void clickOutsideWindow() override { onClose(this); }
    void updateCounterLabel() override;

private:
    void addOffer(const MarketItem& basket, float y);
    void addRemoval(float y);

    int slot_ = 0;
    bool advertised_ = false;
    Batch* batch_ = nullptr;
    ButtonText* advertButton_ = nullptr;
    Node* deleteButton_ = nullptr;
};
