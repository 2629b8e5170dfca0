#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

// Shows the announcement of DiscountsHelper.
class Discounts : public HeaderWindow, public NQSingleton<Discounts> {
public:
    Discounts();

    // Dismisses the announcement for good.
    void clcClose(Node* sender) override;
};
