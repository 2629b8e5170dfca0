#pragma once

#include "NQ/Observer.h"

// Hears of the full-screen advertisement, through Observer<NQGSProtocol>.
class NQGSProtocol : public BaseObserverProtocol {
public:
    virtual void onNqgsAdvertisingLoaded() = 0;
    virtual void onNqgsAdvertisingFinished() = 0;
};
