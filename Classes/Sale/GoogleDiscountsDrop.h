#pragma once

#include "Classes/Bank/GiftWindow.h"
#include "NQ/NQSingleton.h"

#include <string>

namespace engine {
class Sprite;
}

// Shows a catalogue item that the server has granted, such as the gift of a discounted purchase.
class GoogleDiscountsDrop : public GiftWindow, public NQSingleton<GoogleDiscountsDrop> {
public:
    // Puts them into the objects storage at once. One that is still shown flies off first.
    static void showArtikulDrop(int artikulId, int count);

private:
    using GiftWindow::init;
    bool init(int artikulId);
    void flyOff() override;

    std::string pictureName_;
    engine::Sprite* icon_ = nullptr;
};
