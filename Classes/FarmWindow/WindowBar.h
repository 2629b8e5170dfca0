#pragma once

#include "EngineExtensions/Layout/Widgets.h"
#include "EngineExtensions/ProgressBar/ProgressBar.h"

// The progress bar of windows, empty at first. The group is "Interface".
ProgressBar* addBar(Borrowed<engine::Node> parent, Borrowed<Batch> batch, const Placement& place);
ProgressBar* addGlazedBar(Borrowed<engine::Node> parent, Borrowed<Batch> batch, const Placement& place);

// How full such a bar is: all of it when nothing is needed.
inline float shareOf(int have, int need) {
    return have < need ? static_cast<float>(have) / static_cast<float>(need) : 1;
}
