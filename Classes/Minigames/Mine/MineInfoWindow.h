#pragma once

#include "Classes/FarmWindow/BaseInfoWindow.h"

class MineInfoItem;

// The rules of the mine, with all kinds of rock.
class MineInfoWindow : public BaseInfoWindow {
public:
    void initWindow();
    void addMineInfoItem(MineInfoItem* item, float x);
};
