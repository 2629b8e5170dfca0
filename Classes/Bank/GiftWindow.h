#pragma once

#include "Classes/FarmWindow/FarmWindow.h"

// Base of the windows that show a gift before turning sunbeams, until a touch or the back key sends it off.
class GiftWindow : public FarmWindow {
public:
    GiftWindow();

    // Lets the gift fly and closes the window, once.
    void getDrop();

    void safeRemove() override;
    void touchesBegan(const engine::TouchSet& touches) override;
    bool onBackKey() override;

private:
    virtual void flyOff() = 0;
    // What the flight would have brought, for a window that is swept away.
    virtual void creditUnseen() {}

    bool isHandedOut_ = false;
};
