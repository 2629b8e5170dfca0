#pragma once

#include "Classes/FarmWindow/GoodsWarning.h"
#include "NQ/NQSingleton.h"

// Asks before an object of the farm is thrown away.
class ConfirmDeletion : public GoodsWarning, public NQSingleton<ConfirmDeletion> {
public:
    static void show(int objectId);

    void onYes(Node* sender) override;

private:
    int objectId_ = 0;
};
