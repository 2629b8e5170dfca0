#pragma once

#include "Classes/MainMap/MapObjects/YardMapObject.h"

// The pond, of 10 by 10 cells. Its fish keep to the water.
class FishYardMapObject : public YardMapObject {
public:
    void rotateObject() override;

protected:
    bool isCellForbidden(int x, int y) const override;
};
