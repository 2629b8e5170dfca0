/*
 * Carries a bed over the map with pointer events sent through the Java Mouse object, and checks
 * the cell where it stands. The first test holds a placed bed by two different cells, the second
 * moves one that is not placed yet.
 */
#include "engine/java/JavaBridge.h"
#include "tests/java/JavaLayer.h"
#include "tests/support/MapStage.h"

using engine::Point;

static constexpr const char* kMouse = "ru/quorvo/games/android/tillbrook/Mouse";

namespace {

// The stage of a map has a virtual machine of its own, so this one comes first.
struct RealMouse {
    RealMouse() {
        layer.connectEntries("ru/quorvo/games/android/tillbrook/FrameLoop");
        layer.connectEntries(kMouse);
    }

    const JavaLayer layer;
    JNIEnv* const env = engine::java::environment();
    const jclass type = env->FindClass(kMouse);
    const jobject mouse = env->NewObject(type, env->GetMethodID(type, "<init>", "()V"));
};

// A bed of 2 x 2 at (28, 16).
class MouseOnTheFarm : RealMouse, public MapStage {
protected:
    MouseOnTheFarm() { bed->getObjectData()->artikulFlags = 1; }

    void act(const char* what, Point place) {
        // The stage counts y upwards and the mouse downwards from the top of a screen 640 high, so
        // 100 becomes 540.
        env->CallVoidMethod(mouse, env->GetMethodID(type, what, "(FF)V"), place.x, 640 - place.y);
    }
    void carry(Point from, Point to) {
        act("press", from);
        stage.run(0.75f);
        act("move", from.midpoint(to));
        act("move", to);
        act("release", to);
    }
    Point place() const { return map().getCellMapCoords(bed); }

    Dummy* const bed = put(28, 16, 2, 2);
};

}

TEST_F(MouseOnTheFarm, WhatItCarriesStaysWhereThePointerTookHold) {
    for (const Point hold : {Point{28, 16}, Point{29, 15}}) {
        // Read anew for each hold, as the bed stays where the last turn left it: first (31, 18),
        // then (34, 20).
        const Point from = place();
        const Point grip = hold - Point{28, 16};
        const auto pointer = [&](Point cell) { return map().toWorld(MainMapModel::positionOf(cell + grip)); };
        carry(pointer(from), pointer(from + Point{3, 2}));
        EXPECT_EQ(place(), from + Point(3, 2));
    }
}

TEST_F(MouseOnTheFarm, WhatComesOutOfTheShopStandsInTheMiddleUnderThePointer) {
    bed->getObjectData()->setIsPlaced(false);
    act("press", screenOf(28, 16));
    stage.run(0.75f);
    for (const Point cell : {Point{31, 18}, Point{34, 20}}) {
        // The bed reaches from its cell to one more in x and one less in y, so its middle is half
        // a cell off each way.
        act("move", map().toWorld(MainMapModel::positionOf(cell + Point{0.5f, -0.5f})));
        EXPECT_EQ(place(), cell);
    }
}
