/*
 * Sends touches and keys straight to their dispatchers and compares who was called, and in which
 * order, with a list of numbers. Receivers and layers append to the shared list `heard`, mostly
 * their own number, made negative for an end or the menu key. Some callbacks add, remove and free
 * receivers in the middle of a dispatch, and the list then shows who was still served.
 */
#include "engine/input/KeyDispatcher.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/node/Layer.h"
#include "tests/support/RunningScene.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using Phase = TouchDispatcher::Phase;

namespace {

// Outlives the tests, so each one has to start with clearing it.
std::vector<int> heard;

// Says its number for every event, and may do something at its first.
struct Receiver : Object, virtual TouchReceiver {
    explicit Receiver(int n) : number(n) {}
    void touchesBegan(const TouchSet&) override { hear(number); }
    // Receiver 1 with two fingers says 12.
    void touchesMoved(const TouchSet& touches) override { hear(number * 10 + touches.count()); }
    void touchesEnded(const TouchSet&) override { hear(-number); }
    bool touchBegan(Touch*) override {
        hear(number);
        return accepts;
    }
    // Here the last digit is the finger's id: receiver 1 says 17 for finger 7.
    void touchMoved(Touch* touch) override { hear(number * 10 + touch->getId()); }
    void touchEnded(Touch*) override { hear(-number); }

    void hear(int event) {
        heard.push_back(event);
        // Emptying the hook first makes it run once, and the function lives on in `call` even if
        // it frees the receiver.
        if (const auto call = std::exchange(whenHeard, nullptr)) call();
    }
    int number;
    bool accepts = true;
    std::function<void()> whenHeard;
};

struct Touches : testing::Test {
    Touches() { heard.clear(); }
    static void send(Phase phase, const std::vector<TouchDispatcher::Finger>& fingers = {{0, {5, 5}}}) {
        TouchDispatcher::instance().dispatch(phase, fingers);
    }
    RunningScene scene;
    TouchDispatcher& dispatcher = TouchDispatcher::instance();
    Ref<Receiver> one = makeRef<Receiver>(1);
    Ref<Receiver> two = makeRef<Receiver>(2);
    Ref<Receiver> three = makeRef<Receiver>(3);
};

}

TEST_F(Touches, ServesByPriorityThenTargetedFirstThenInOrder) {
    const auto four = makeRef<Receiver>(4);
    dispatcher.addReceiver(one.get(), 0);
    dispatcher.addReceiver(two.get(), 0);
    dispatcher.addTargetedReceiver(three.get(), 0, false);
    dispatcher.addReceiver(four.get(), -980);
    dispatcher.addReceiver(four.get(), -980);
    send(Phase::Began);
    EXPECT_THAT(heard, ElementsAre(4, 3, 1, 2));
    heard.clear();
    dispatcher.setPriority(one.get(), 100);
    // At 100 the targeted `three` goes before `one` again, although it got there later.
    dispatcher.setPriority(three.get(), 100);
    send(Phase::Ended);
    EXPECT_THAT(heard, ElementsAre(-4, -2, -3, -1));
}

TEST_F(Touches, TargetedReceiversOnlyFollowWhatTheyAccepted) {
    dispatcher.addTargetedReceiver(one.get(), 0, false);
    dispatcher.addTargetedReceiver(two.get(), 0, false);
    // `two` turns down finger 0 and takes finger 7, so of the moves it hears just 27. Both fingers
    // of `one` come before that, in either order.
    two->accepts = false;
    send(Phase::Began);
    two->accepts = true;
    send(Phase::Began, {{7, {}}});
    heard.clear();
    send(Phase::Moved, {{0, {1, 1}}, {7, {2, 2}}});
    EXPECT_THAT(heard, testing::UnorderedElementsAre(10, 17, 27));
    EXPECT_EQ(heard.back(), 27);
}

TEST_F(Touches, OneEventHoldsAllFingersAndEachFingerIsOneObject) {
    struct Keeping : Receiver {
        using Receiver::Receiver;
        void touchesBegan(const TouchSet& touches) override { first = touches.first(); }
        Touch* first = nullptr;
    };
    const auto keeping = makeRef<Keeping>(1);
    dispatcher.addReceiver(keeping.get(), 0);
    send(Phase::Began, {{0, {10, 600}}});
    // Kept here because the next beginning overwrites `first` with finger 1.
    const Touch* const finger = keeping->first;
    send(Phase::Began, {{1, {50, 50}}});
    send(Phase::Moved, {{0, {20, 590}}, {1, {60, 60}}});
    EXPECT_THAT(heard, ElementsAre(12));
    EXPECT_EQ(finger->getLocationInView(), (Point{20, 590}));
    // View y runs down, this one up: 590 from the top of a height of 640 is 50. The delta points
    // up as well, so going from 600 to 590 gives +10.
    EXPECT_EQ(finger->getLocation(), (Point{20, 50}));
    EXPECT_EQ(finger->getDelta(), (Point{10, 10}));
    send(Phase::Ended, {{0, {20, 590}}});
    send(Phase::Began, {{0, {1, 1}}});
    EXPECT_EQ(keeping->first, finger);
    // A new beginning is no movement from where the finger was lifted.
    EXPECT_EQ(finger->getDelta(), Point());
}

TEST_F(Touches, ReceiversMayComeAndGoDuringATouch) {
    dispatcher.addReceiver(one.get(), 0);
    dispatcher.addReceiver(two.get(), 0);
    // Runs inside the dispatch: `two` is freed before its turn and `three` joins too late for this
    // event, so 1 stays alone. The next event finds just `three` and gives 3 * 10 + 1 finger.
    one->whenHeard = [this] {
        dispatcher.addReceiver(three.get(), 100);
        dispatcher.removeReceiver(one.get());
        one = nullptr;
        two = nullptr;
    };
    send(Phase::Began);
    EXPECT_THAT(heard, ElementsAre(1));
    send(Phase::Moved);
    EXPECT_THAT(heard, ElementsAre(1, 31));
}

TEST_F(Touches, CancelledFingersAreForgottenUntilTheyBeginAgain) {
    dispatcher.addReceiver(one.get(), 0);
    send(Phase::Began);
    // Finger 0 is no longer known afterwards, so its move and end do not reach the receiver.
    dispatcher.cancelAll();
    send(Phase::Moved);
    send(Phase::Ended);
    EXPECT_THAT(heard, ElementsAre(1));
}

// --- Layers ---

TEST_F(Touches, LayersListenWhileSwitchedOnInTheScene) {
    struct Surface : Layer {
        void touchesBegan(const TouchSet&) override { heard.push_back(1); }
        bool touchBegan(Touch*) override {
            heard.push_back(2);
            return true;
        }
    };
    const auto layer = makeRef<Surface>();
    // Switching on is remembered outside the scene; the layer registers when it enters.
    layer->setTouchEnabled(true);
    EXPECT_FALSE(dispatcher.isRegistered(layer.get()));
    scene->addChild(layer.get());
    // Some layers also follow single fingers.
    dispatcher.addTargetedReceiver(layer.get(), 0, false);
    send(Phase::Began);
    EXPECT_THAT(heard, ElementsAre(2, 1));
    // Must end both registrations, the layer's own and the targeted one.
    layer->setTouchEnabled(false);
    EXPECT_FALSE(dispatcher.isRegistered(layer.get()));
    layer->setTouchEnabled(true);
    EXPECT_TRUE(dispatcher.isRegistered(layer.get()));
    layer->removeFromParent();
    EXPECT_FALSE(dispatcher.isRegistered(layer.get()));
}

TEST(Keys, BackStopsAtTheFirstThatHandlesItAndMenuReachesAll) {
    struct Window : Layer {
        explicit Window(int n) : number(n) { setKeypadEnabled(true); }
        bool onBackKey() override {
            heard.push_back(number);
            if (const auto call = std::exchange(whenPressed, nullptr)) call();
            return handles;
        }
        void onMenuKey() override { heard.push_back(-number); }
        int number;
        bool handles = false;
        std::function<void()> whenPressed;
    };
    heard.clear();
    RunningScene scene;
    KeyDispatcher& keys = KeyDispatcher::instance();
    auto* const first = new Window(1);
    auto* const second = new Window(2);
    const auto third = makeRef<Window>(3);
    scene->addChild(first);
    scene->addChild(second);
    // The scene is now the sole owner of both windows, so the hook below destroys `first` while
    // the key is being handed out. The pointer must not be used after that press.
    first->release();
    second->release();
    // Closes itself and opens another one.
    first->whenPressed = [&] {
        scene->addChild(third.get());
        first->removeFromParent();
    };
    EXPECT_FALSE(keys.dispatchBack());
    EXPECT_THAT(heard, ElementsAre(1, 2));
    second->handles = true;
    // `second` handles the key, so `third` hears nothing until the menu key, which goes to both.
    EXPECT_TRUE(keys.dispatchBack());
    keys.dispatchMenu();
    EXPECT_THAT(heard, ElementsAre(1, 2, 2, -2, -3));
}
