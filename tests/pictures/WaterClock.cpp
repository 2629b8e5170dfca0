/*
 * Sets out water clocks in two rows of five, those with hands above those without.
 */
#include "Classes/MainMap/MapObjects/WaterClock.h"

#include "EngineExtensions/Layout/Widgets.h"
#include "tests/pictures/Picture.h"

// At several times of its span, with hands and without.
static const Picture waterClocks("water_clock", [](Stage& stage) {
    for (const bool handsShown : {true, false}) {
        float x = -200;
        // Times out of 60; with steps of 80 the clocks stand from -200 to 120.
        for (const int current : {0, 7, 25, 43, 58}) {
            addTo(&stage.root(), WaterClock::create(handsShown), at(x, handsShown ? 0 : -80))
                ->show(current, 60);
            x += 80;
        }
    }
    stage.run(0.5f);
});
