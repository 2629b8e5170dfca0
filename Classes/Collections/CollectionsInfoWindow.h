#pragma once

#include "Classes/FarmWindow/BaseInfoWindow.h"

// Explains the collections in three pictures.
class CollectionsInfoWindow : public BaseInfoWindow {
public:
    CollectionsInfoWindow() { initInterface(); }

private:
    void initInterface();
};
