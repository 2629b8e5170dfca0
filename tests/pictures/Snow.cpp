/*
 * Draws the snow after one second of running, counted from start().
 */
#include "Classes/MainMap/Snow/Snow.h"

#include "tests/pictures/Picture.h"

static const Picture snowfall("snow", [](Stage& stage) {
    Snow* const snow = Snow::create();
    stage.root().addChild(snow);
    snow->start();
    stage.run(1);
});
