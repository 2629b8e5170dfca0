/*
 * Sends touches to a scrolling view, frame by frame, and checks where its content lies, what it
 * tells its delegate and which buttons get clicked. A fake clock moves on with each frame, so that
 * speeds and glides come out the same on every machine. A drag helper presses and moves but leaves
 * the finger down; a test must lift it before a glide can begin. Most tests read the content
 * offset, which for a vertical view starts at minus the content's height and grows as the content
 * moves up.
 */
#include "EngineExtensions/ScrollView2/ScrollView2.h"

#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "EngineExtensions/Skins/GroupSprite9x.h"
#include "NQ/NQDefine.h"
#include "engine/node/ColorLayer.h"
#include "tests/support/FakeClock.h"
#include "tests/support/Finger.h"
#include "tests/support/GlScreen.h"
#include "tests/support/LetterPicture.h"
#include "tests/support/RunningScene.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <functional>

using namespace engine;

namespace {

// Keeps each reported place, so that a test can find the furthest point of a movement and not just
// its end.
struct Listener : ScrollView2Protocol {
    void scrollViewDidScroll(ScrollView2*, Point position) override { places.push_back(position); }
    void scrollViewDidEndDecelerating() override { ++ends; }
    std::vector<Point> places;
    int ends = 0;
};

// What it does when it is clicked.
struct Target : Object {
    void click(Node*) { onClick(); }
    std::function<void()> onClick = [] {};
};

// The view is 200 x 300 in the middle of a screen of 960 x 640.
struct ScrollViewTest : testing::Test {
    ScrollViewTest() {
        NQDefine::getDeviceType();
        NQDefine::setDeviceType(MediumDevice);
        view->setDelegate(&listener);
        view->setPosition(kCentre);
        // The offset runs from -1000, the beginning of the content, to -300, where its end meets
        // the lower edge of the view.
        view->setContentSize({200, 1000});
        scene->addChild(view.get());
    }

    void frames(int count) {
        for (int i = 0; i < count; ++i) {
            // The clock goes first, so that the frame sees a sixtieth of a second gone by.
            clock.advance(1.0 / 60);
            scene.frames(1);
        }
    }
    // Drags by one step a frame, without lifting the finger.
    void drag(Point step, int steps, Point from = kCentre) {
        finger.press(from);
        // This frame without a movement counts for the speed: a drag of six steps takes seven
        // frames.
        frames(1);
        for (int i = 1; i <= steps; ++i) {
            finger.moveTo(from + step * static_cast<float>(i));
            frames(1);
        }
    }
    ScaleButton* addButton(Point place) {
        Sprite* const picture = Sprite::create();
        picture->setTextureRect({0, 0, 100, 40});
        ScaleButton* const button = ScaleButton::create(picture, target.get(), &Target::click);
        view->addChildAtPos(button, place);
        return button;
    }

    static constexpr Point kCentre{480, 320};
    FakeClock clock;
    RunningScene scene;
    Listener listener;
    Ref<Target> target = makeRef<Target>();
    Ref<ScrollView2> view = Ref<ScrollView2>(ScrollView2::create({200, 300}, ScrollVertical));
    Finger finger;
};

}

TEST_F(ScrollViewTest, TheContentStaysUnderTheFinger) {
    EXPECT_EQ(view->getContentOffset(), (Point{0, -1000}));
    drag({3, 9}, 2);
    EXPECT_EQ(view->getContentOffset().y, -1000) << "a tap may shake";
    finger.lift();
    // No step is long enough to start a drag by itself, so the way is added up. Nine steps make 18
    // points and move nothing; from the tenth on the content follows: 60 - 18 = 42.
    drag({0, 2}, 30);
    EXPECT_EQ(view->getContentOffset().y, -958) << "a slow finger drags from its twentieth point on";
    finger.lift();
    // Lets the glide of the slow drag run out, or it would carry on from the offset that is set
    // next.
    frames(60);
    view->setContentOffset({0, -1000});

    drag({3, 20}, 5);
    EXPECT_EQ(view->getContentOffset(), (Point{0, -900}));
    EXPECT_TRUE(view->getIsDragging());
    finger.moveTo({480, 419});
    EXPECT_EQ(view->getContentOffset().y, -901) << "later steps may be short";
    finger.lift();

    // In a window that is scaled, too.
    Node* const window = Node::create();
    window->setScale(0.5f);
    scene->addChild(window);
    window->addChild(view.get());
    view->setContentOffset({0, -1000});
    // The window halves the view's place to {240, 160}. Two steps of 20 points on the screen are
    // 80 points in the content.
    drag({0, -20}, 2, {240, 160});
    EXPECT_EQ(view->getContentOffset().y, -1080);
}

TEST_F(ScrollViewTest, GlidesAndSettlesWithinTheContent) {
    constexpr float kTop = -1000;
    constexpr float kBottom = -300;
    const struct {
        const char* what;
        float from;
        float step;
        int steps;
        float furthest;
        float end;
    } cases[] = {
        // Six steps of 20 points in 7 frames: 171 points a second, which carry it 14.7 points on.
        {"a flick glides on", -800, 20, 6, -665.3f, -665.3f},
        {"a fast one goes beyond the edge, but not far", -500, 60, 2, kBottom + 40, kBottom},
        {"the same at the top", -800, -60, 2, kTop - 40, kTop},
        {"content that was pulled beyond the edge snaps back", kTop, -20, 5, -1100, kTop},
    };
    // In the second case the finger brings the content from -500 to -380; the glide then passes
    // the edge at -300 by 40 and returns. Just one end is reported, although that is a glide and a
    // way back.
    for (const auto& [what, from, step, steps, furthest, end] : cases) {
        view->setContentOffset({0, from});
        // Whatever setting the offset reports is over before the listener is emptied.
        frames(1);
        listener = {};
        drag({0, step}, steps);
        finger.lift();
        frames(90);
        ASSERT_FALSE(listener.places.empty()) << what;
        // Measures the distance from the start, so that one comparison serves both directions. The
        // start is copied under a new name because lambdas can't capture structured bindings
        // before C++20.
        const auto farther = [start = from](Point a, Point b) {
            return std::abs(a.y - start) < std::abs(b.y - start);
        };
        EXPECT_NEAR(std::max_element(listener.places.begin(), listener.places.end(), farther)->y, furthest, 2)
            << what;
        EXPECT_NEAR(view->getContentOffset().y, end, 0.5) << what;
        EXPECT_EQ(listener.ends, 1) << what;
    }
}

TEST_F(ScrollViewTest, AFingerThatRestsLetsTheContentLie) {
    drag({0, 30}, 4);
    // Twenty frames without a movement use up the speed of the drag, so lifting the finger adds
    // nothing to its 120 points.
    frames(20);
    finger.lift();
    frames(60);
    EXPECT_EQ(view->getContentOffset().y, -880);
}

TEST_F(ScrollViewTest, ShortContentReturnsToItsBeginning) {
    view->setContentSize({200, 100});
    // The content is shorter than the view, so both edges fall together at -100. The finger still
    // moves it freely, by 120 points either way, and it returns once it is let go.
    for (const float step : {30.f, -30.f}) {
        drag({0, step}, 4);
        EXPECT_EQ(view->getContentOffset().y, -100 + step * 4);
        finger.lift();
        frames(30);
        EXPECT_EQ(view->getContentOffset().y, -100);
    }
}

TEST_F(ScrollViewTest, ATapStopsTheContentButNotBeyondAnEdge) {
    view->setContentOffset({0, -700});
    drag({0, 30}, 3);
    finger.lift();
    frames(3);
    const Point place = view->getContentOffset();
    // This tap lies outside the view, which covers x from 380 to 580, and stops the glide all the
    // same.
    Finger::tap({10, 10});
    frames(30);
    EXPECT_EQ(view->getContentOffset(), place);

    view->setContentOffset({0, -1000});
    drag({0, -30}, 5);
    finger.lift();
    frames(3);
    // The content is still beyond its beginning here. The tap must not hold it there, so it goes
    // on to the edge.
    Finger::tap(kCentre);
    frames(30);
    EXPECT_EQ(view->getContentOffset().y, -1000);
}

TEST_F(ScrollViewTest, SettlesWhenItIsDisabledInTheMiddleOfADrag) {
    drag({0, -30}, 5);
    // The finger is still down, so no lift will start the way back; disabling has to do it. The
    // later lift and enabling must not move the content again.
    view->disableButtons();
    frames(30);
    EXPECT_EQ(view->getContentOffset().y, -1000);
    finger.lift();
    view->enableButtons();
    frames(30);
    EXPECT_EQ(view->getContentOffset().y, -1000);
}

TEST_F(ScrollViewTest, ScrollsSideways) {
    const Ref<ScrollView2> row(ScrollView2::create({200, 300}, ScrollHorizontal));
    row->setPosition(kCentre);
    // No height is set for many rows.
    row->setContentSize({1000, 0});
    // Takes the fixture's view away, which stands at the same place and would get the same
    // touches.
    scene->removeAllChildren();
    scene->addChild(row.get());
    drag({-20, 5}, 3);
    EXPECT_EQ(row->getContentOffset(), (Point{-60, 0}));
    finger.lift();
    frames(60);
    EXPECT_LT(row->getContentOffset().x, -65) << "it glides";
    drag({30, 0}, 8);
    finger.lift();
    frames(60);
    EXPECT_EQ(row->getContentOffset().x, 0);
}

TEST_F(ScrollViewTest, TwoFingersDontScroll) {
    const auto touch = [](TouchDispatcher::Phase phase, float y) {
        // Both fingers arrive in one call. The way of 40 points would be long enough to scroll if
        // there were one finger.
        TouchDispatcher::instance().dispatch(phase, {{0, {480, y}}, {1, {500, y}}});
    };
    touch(TouchDispatcher::Phase::Began, 300);
    touch(TouchDispatcher::Phase::Moved, 340);
    touch(TouchDispatcher::Phase::Ended, 340);
    EXPECT_EQ(view->getContentOffset().y, -1000);
}

TEST_F(ScrollViewTest, ADragClicksNoButton) {
    int clicks = 0;
    target->onClick = [&] { ++clicks; };
    // The first in the middle, the second below the view.
    ScaleButton* const button = addButton({100, 150});
    addButton({100, 330});
    Finger::tap(kCentre);
    EXPECT_EQ(clicks, 1);
    Finger::tap({480, 140});
    EXPECT_EQ(clicks, 1) << "that one can't be seen";

    // A single step of ten points starts a drag at once, unlike the steps of nine in the first
    // test. The content moves to -990, and the click is lost though the button still looks
    // pressed.
    drag({0, 10}, 1);
    EXPECT_EQ(button->getSprite()->getScale(), 0.85f) << "it is still under the finger";
    finger.lift();
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(button->getSprite()->getScale(), 1);

    view->disableButtons();
    Finger::tap(kCentre);
    drag({0, 30}, 3);
    finger.lift();
    EXPECT_EQ(clicks, 1);
    // The offset is that of the ten-point step before; the 90 points dragged while the view was
    // disabled add nothing.
    EXPECT_EQ(view->getContentOffset().y, -990);
}

// Lists are made anew by the buttons in them.
TEST_F(ScrollViewTest, AClickMayRebuildTheContent) {
    int clicks = 0;
    target->onClick = [&] {
        ++clicks;
        view->removeAllChildren();
        // Frees what only the pool still holds, the clicked button included, while its click is
        // still running. Whoever called must not depend on the button being alive afterwards,
        // unless it holds on to it.
        drainAutoreleasePool();
        view->addChildAtPos(Node::create(), {10, 20});
        addButton({100, 150});
    };
    addButton({100, 150});
    for (int i = 0; i < 3; ++i) Finger::tap(kCentre);
    EXPECT_EQ(clicks, 3);
    // Only the plain node counts as an item; buttons are kept apart from these.
    EXPECT_EQ(view->getItems()->count(), 1);

    target->onClick = [&] { view->removeFromParent(); };
    const Ref<ScrollView2> hold = std::exchange(view, nullptr);
    view = hold;
    Finger::tap(kCentre);
    EXPECT_FALSE(hold->isInScene());
}

// At an offset of -600 the view shows the content from 400 to 700. Items 120 points away from that
// stay visible and those 180 away are hidden. The tall frame has its middle at 100, but with half
// of its 700 points it reaches down to 450.
TEST_F(ScrollViewTest, HidesItemsThatAreFarAway) {
    const auto add = [&](float y, float height) {
        Node* const item = Node::create();
        item->setContentSize({10, height});
        item->setAnchorPoint({0.5f, 0.5f});
        view->addChildAtPos(item, {100, y});
        return item;
    };
    Node* const above = add(220, 10);
    Node* const nearAbove = add(280, 10);
    Node* const below = add(880, 10);
    Node* const nearBelow = add(820, 10);
    // Frames have their place in the middle.
    Node* const tall = GroupSprite9x::createWithGroupName("none", {10, 700});
    view->addChildAtPos(tall, {100, 100});
    Node* const removed = add(220, 10);
    // Must be taken before the removal, after which the plain pointer may lead nowhere.
    const WeakRef<Node> removedItem(removed);
    removed->removeFromParent();
    view->setContentOffset({0, -600});
    frames(1);
    EXPECT_FALSE(above->isVisible()) << "0.6 views above";
    EXPECT_TRUE(nearAbove->isVisible()) << "0.4 views above";
    EXPECT_FALSE(below->isVisible());
    EXPECT_TRUE(nearBelow->isVisible());
    EXPECT_TRUE(tall->isVisible()) << "its end can be seen";
    EXPECT_FALSE(removedItem) << "the list keeps nobody who left it";
}

TEST(ScrollView, ShowsOnlyWhatLiesInIt) {
    GlScreen screen(8, 6);
    const auto root = makeRef<Node>();
    ScrollView2* const view = ScrollView2::create({4, 3}, ScrollVertical);
    view->setPosition({4, 3});
    view->setContentSize({4, 9});
    root->addChild(view);
    // Squares of 2 x 2, placed by their lower left corners.
    const auto add = [&](ColorAlpha color, Point place) {
        view->addChildAtPos(ColorLayer::create(color, {2, 2}), place);
    };
    add({255, 0, 0, 255}, {0, 2});
    add({0, 255, 0, 255}, {3, 3});
    add({0, 0, 255, 255}, {-1, 4});
    // The view covers columns 2 to 5 and rows 1 to 3 of the picture, counted from 0. Green starts
    // at its last column and blue one column before its first, so just one column of each is left,
    // and the lower row of blue is cut off.
    screen.draw(root.get());
    EXPECT_EQ(lettersOf(screen.picture()),
              (Letters{"........", "..RR....", "..RR.G..", "..B..G..", "........", "........"}));
    // Two rows further on, red has left at the top, and green keeps only its lower row.
    view->setContentOffset({0, -7});
    screen.draw(root.get());
    EXPECT_EQ(lettersOf(screen.picture()),
              (Letters{"........", "..B..G..", "..B.....", "........", "........", "........"}));
}
