#pragma once

#include "Classes/FarmWindow/BaseInfoWindow.h"

// The rules of the thimble game.
class FortuneInfoWindow : public BaseInfoWindow {
public:
    void initWindow();
};
