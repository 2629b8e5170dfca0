#pragma once

#include "Classes/ResourceBar/ResourceBarController.h"
#include "NQ/NQSingleton.h"

// The heads-up interface over the map.
class MainMapInterface : public NQSingleton<MainMapInterface> {
public:
    ResourceBarController* getResourceBarController() { return &resourceBars_; }

private:
    ResourceBarController resourceBars_;
};
