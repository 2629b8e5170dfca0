/*
 * Sends simulated touches to a node and reads from its log which handlers were called and in which
 * order. The node must be registered for touches first, and what counts as inside depends on its
 * size or touch frame, its own scale, the scale of windows and the nodes above it.
 */
#include "EngineExtensions/TouchDispatcherExtension/TouchDispatcherExtension.h"

#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "tests/support/Finger.h"
#include "tests/support/RunningScene.h"

#include <gtest/gtest.h>

namespace {

struct Card : engine::ColorNode, TouchDispatcherExtension<Card> {
    void selected() override { log += "selected "; }
    void click() override { log += "click "; }
    void move() override { log += "move "; }
    void lost() override { log += "lost "; }

    std::string log;
};

// A card of 40 x 20 units whose middle is at (100, 100).
class TouchDispatcherExtensionTest : public testing::Test {
protected:
    TouchDispatcherExtensionTest() {
        card->setContentSize({40, 20});
        card->setAnchorPoint({0.5f, 0.5f});
        card->setPosition({100, 100});
        card->registerTouch();
        scene->addChild(card.get());
    }
    bool isHit(engine::Point place) {
        // Earlier calls would spoil the comparison, which holds only for a touch that begins and
        // ends on the card without moving or being lost.
        card->log.clear();
        Finger::tap(place);
        return card->log == "selected click ";
    }

    RunningScene scene;
    engine::Ref<Card> card = engine::makeRef<Card>();
};

}

TEST_F(TouchDispatcherExtensionTest, TellsWhatAFingerDoesOnTheNode) {
    Finger finger;
    finger.press({100, 100});
    finger.moveTo({101, 100});
    // The card ends at x = 120, so the finger leaves it here; lifting it afterwards adds nothing
    // to the log.
    finger.moveTo({200, 100});
    finger.lift();
    EXPECT_EQ(card->log, "selected move lost ");

    // A touch that began elsewhere is followed too.
    card->log.clear();
    finger.press({200, 100});
    finger.moveTo({100, 100});
    finger.lift();
    EXPECT_EQ(card->log, "selected click ");

    card->unregisterTouch();
    EXPECT_FALSE(isHit({100, 100}));
}

TEST_F(TouchDispatcherExtensionTest, TakesTouchesInItsFrameAtTheScaleOfWindows) {
    Window::windowScale = 0.5f;
    // The touch area grows by 4 * 0.5 = 2 to 80 x 40 around (100, 100), so x runs from 60 to 140
    // and y from 80 to 120.
    card->setScale(4);
    EXPECT_TRUE(isHit({61, 81}));
    EXPECT_TRUE(isHit({139, 119}));
    EXPECT_FALSE(isHit({59, 100}));
    EXPECT_FALSE(isHit({100, 121}));

    // The frame starts at the card's position and not at its corner: doubled, it spans x from 100
    // to 160 and y from 100 to 110.
    card->setTouchFrame({0, 0, 30, 5});
    EXPECT_TRUE(isHit({159, 109}));
    EXPECT_FALSE(isHit({161, 105}));
    EXPECT_FALSE(isHit({99, 105}));
}

TEST_F(TouchDispatcherExtensionTest, IsNotHitInAWindowThatHasNoSizeYet) {
    engine::Node* const window = engine::Node::create();
    window->setPosition({300, 300});
    // A scale of 0 shrinks the window to a point, so even a tap exactly there must miss the card.
    window->setScale(0);
    window->addChild(card.get());
    scene->addChild(window);
    EXPECT_FALSE(isHit({300, 300}));
}
