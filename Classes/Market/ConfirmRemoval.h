#pragma once

#include "Classes/FarmWindow/GoodsWarning.h"
#include "NQ/NQSingleton.h"

struct MarketItemData;

// Asks before the offer of the open MarketGoodsInfo is thrown away.
class ConfirmRemoval : public GoodsWarning, public NQSingleton<ConfirmRemoval> {
public:
    static void show(const MarketItemData& offer);

    void onYes(Node* sender) override;
};
