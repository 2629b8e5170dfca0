#pragma once

// The action that the demo window shows.
enum DemoMode : int {
    DemoNone = 0, // a speech bubble in place of the window
    DemoSowing = 1,
    DemoHarvest = 2,
    DemoFeeding = 3,
    DemoMoving = 4,
    DemoRain = 5,
};
