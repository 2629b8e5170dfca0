/*
 * Moves simulated fingers over the map and reads where it lies, what part of the field it shows
 * and how far it is zoomed. Scrolling is measured from the position the map had when the fixture
 * was built, and stage.run lets glides and timed moves play out. The view rectangle is static
 * state in BaseMapObject and shifts against the map: when the map goes left, the view goes right.
 */
#include "tests/support/MapStage.h"

using engine::Point;

namespace {

class Scrolling : public MapStage {
protected:
    Point scrolled() const { return map().getPosition() - start; }
    // The first step only takes hold of the map.
    void beginDrag() {
        // Five points in one step are enough to take hold. The finger stays down at kMiddle, so
        // callers go on moving it from there and lift it themselves.
        finger.press(kMiddle - Point{5, 0});
        finger.moveTo(kMiddle);
    }
    void pinch(float from, float to) {
        finger.press(kMiddle);
        second.press(kMiddle + Point{from, 0});
        second.moveTo(kMiddle + Point{to, 0});
        second.lift();
        finger.lift();
    }

    const Point start = map().getPosition();
    Finger finger;
    Finger second{1};
};

struct Arrival : CallerProtocol {
    void note() { viewports.push_back(BaseMapObject::screenRect); }
    std::vector<engine::Rect> viewports;
};

}

TEST_F(Scrolling, TheMapFollowsAFingerThatHasMovedFivePointsAtOnce) {
    finger.press(kMiddle);
    finger.moveTo(kMiddle + Point{4, 0});
    // The finger is now eight points away, but neither step reached five, so the map is not held.
    finger.moveTo(kMiddle + Point{8, 0});
    EXPECT_FALSE(map().getIsDragging());
    finger.lift();

    map().scaleMainMap(kMiddle, 0.5f);
    beginDrag();
    EXPECT_EQ(scrolled(), Point());
    finger.moveTo(kMiddle + Point{1, 2});
    // At half zoom a point on the screen is two on the map. The view is likewise twice 960 x 640,
    // hence the halves 960 and 640 taken off its centre.
    EXPECT_EQ(scrolled(), Point(2, 4));
    EXPECT_EQ(BaseMapObject::screenRect, engine::Rect(1320 - 2 - 960, -180 - 4 - 640, 1920, 1280));
}

TEST_F(Scrolling, ASlowFingerTakesHoldOnceItIsTooFarOffForATap) {
    finger.press(kMiddle);
    for (float x = 1; x <= 30; ++x) finger.moveTo(kMiddle + Point{x, 0});
    // Hold is taken at the eleventh point, and that step itself moves nothing, so 19 of the 30
    // points reach the map.
    EXPECT_EQ(scrolled(), Point(30 - 11, 0));
}

TEST_F(Scrolling, AFlickGlidesUntilTheNextTouchAndARestingFingerDoesNot) {
    beginDrag();
    finger.moveTo(kMiddle + Point{-10, 0});
    stage.run(0.3f);
    finger.lift();
    stage.run(1);
    EXPECT_EQ(scrolled(), Point(-10, 0));

    beginDrag();
    finger.moveTo(kMiddle + Point{-10, 0});
    stage.run(0.049f);
    finger.lift();
    stage.run(3);
    EXPECT_NEAR(scrolled().x, -20 - 170, 1);
    EXPECT_NEAR(BaseMapObject::screenRect.minX(), 1320 + 190 - 480, 1);

    const Point before = map().getPosition();
    beginDrag();
    finger.moveTo(kMiddle + Point{-30, 0});
    finger.lift();
    stage.run(1);
    EXPECT_NEAR(map().getPosition().x - before.x, -30 - 170, 1) << "the step and the end came in one frame";

    map().moveMapToDistance({500, 0}, 1);
    stage.run(0.2f);
    finger.press(kMiddle);
    const Point caught = scrolled();
    stage.run(1);
    EXPECT_EQ(scrolled(), caught);
}

TEST_F(Scrolling, AFlickGlidesAsFarOnASlowPhone) {
    // Six hundred points a second, and the finger's end comes with its last step or a frame later.
    const auto glideAt = [&](int framesASecond, bool endsLater) {
        const float frame = 1.0f / static_cast<float>(framesASecond);
        Point place = kMiddle;
        finger.press(place);
        for (int step = 0; step < 4; ++step) {
            stage.run(frame);
            finger.moveTo(place += Point{600 * frame, 0});
        }
        if (endsLater) stage.run(frame);
        const float before = scrolled().x;
        finger.lift();
        stage.run(3);
        return scrolled().x - before;
    };
    for (const bool endsLater : {false, true}) {
        // At 60 frames the finger goes 10 points a step and at 20 frames 30, yet both must glide
        // 3400 / 60 = 56 points in whole numbers, give or take 3.
        EXPECT_NEAR(glideAt(60, endsLater), 10 * 340 / 60, 3);
        EXPECT_NEAR(glideAt(20, endsLater), 10 * 340 / 60, 3);
    }
}

TEST_F(Scrolling, TheViewStaysOnTheField) {
    Arrival arrival;
    for (const Point far : {Point{9000, 9000}, Point{-9000, -9000}}) {
        map().moveMapToDistance(far, 0.1f, BoundCallCreator::create(&arrival, &Arrival::note));
        stage.run(0.2f);
    }
    // The field thus reaches from 150 to 5430 + 960 = 6390 across and from -1425 to 1100 + 640 =
    // 1740 in height.
    EXPECT_EQ(arrival.viewports, (std::vector<engine::Rect>{{150, -1425, 960, 640}, {5430, 1100, 960, 640}}));

    map().scaleMainMap(kMiddle, 0.125f);
    EXPECT_EQ(map().getViewportRectStat().maxX(), 6390);
    EXPECT_EQ(map().getViewportRectStat().minY(), -1425);
}

TEST_F(Scrolling, TwoFingersZoomWithinTheLimitsOfTheDevice) {
    map().initMap();
    EXPECT_FLOAT_EQ(map().getMapScale(), 1.11f);
    pinch(200, 100);
    EXPECT_FLOAT_EQ(map().getMapScale(), 0.555f);
    // Fingers that start on the same point give no ratio, so the zoom stays.
    pinch(0, 100);
    EXPECT_FLOAT_EQ(map().getMapScale(), 0.555f);
    pinch(10, 400);
    // 1.5 and 0.4 are the limits: forty times 0.555 and a fortieth of 1.5 lie far outside them.
    EXPECT_FLOAT_EQ(map().getMapScale(), 1.5f);
    pinch(400, 10);
    EXPECT_FLOAT_EQ(map().getMapScale(), 0.4f);
}

TEST_F(Scrolling, APinchZoomsByTheDistanceOfTheFingersWhicheverMoves) {
    finger.press({400, 320});
    second.press({600, 320});
    finger.moveTo({390, 320});
    for (float x = 601; x <= 610; ++x) second.moveTo({x, 320});
    // The first finger widens the distance from 200 to 210 points, the second to 220, and 220 /
    // 200 = 1.1.
    EXPECT_NEAR(map().getMapScale(), 1.1f, 0.001f);

    // The finger that stays down drags nothing.
    second.lift();
    const Point before = map().getPosition();
    finger.moveTo({300, 320});
    finger.moveTo({200, 320});
    EXPECT_EQ(map().getPosition(), before);
}

TEST_F(Scrolling, ItIsLockedUntilEveryNodeHasUnlocked) {
    const auto fan = engine::makeRef<engine::Node>();
    const auto cloud = engine::makeRef<engine::Node>();
    const auto drags = [&] {
        const Point before = map().getPosition();
        beginDrag();
        finger.moveTo(kMiddle + Point{20, 0});
        finger.lift();
        return map().getPosition() != before;
    };
    map().setLockMapScrolling(fan.get(), true);
    map().setLockMapScrolling(fan.get(), true);
    map().setLockMapScrolling(cloud.get(), true);
    // A node holds one lock however often it asks, so one release frees the fan, while the cloud
    // still holds the map.
    map().setLockMapScrolling(fan.get(), false);
    EXPECT_FALSE(drags());
    map().setLockMapScrolling(cloud.get(), false);
    EXPECT_TRUE(drags());
}
