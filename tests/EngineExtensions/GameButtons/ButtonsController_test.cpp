/*
 * Drives buttons with simulated fingers and compares the events that reach their owner, each noted
 * as a word and the button's tag. A touch goes to the controllers in the order of their
 * priorities, from there to a button, and from the button to the owner's virtual methods or to a
 * handler set on the button. Whether a touch is held or already used up is asked and set through
 * static functions, common to the controllers, and one touch clicks one button at most.
 */
#include "EngineExtensions/GameButtons/ButtonsController.h"

#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/Finger.h"
#include "tests/support/RunningScene.h"

#include <gmock/gmock.h>

#include <functional>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Names buttons by their tags.
struct Owner : ButtonsProtocol {
    void ButtonPushed(AButton* button) override { hear("push", button); }
    void ButtonReleased(AButton* button) override { hear("release", button); }
    void ButtonClicked(AButton* button) override { hear("click", button); }
    void selected(Node* button) { hear("selector", button); }
    void touched(Node* button) { hear("touch", button); }

    void hear(const std::string& event, const Node* button) {
        heard.push_back(event + " " + std::to_string(button->getTag()));
        // The function is moved out before it is called. So it runs once, may set its successor,
        // and may even destroy this owner, as nothing here is touched after it.
        if (const auto call = std::exchange(whenHeard, nullptr)) call();
    }
    std::vector<std::string> heard;
    std::function<void()> whenHeard;
};

struct ButtonsTest : testing::Test {
    ButtonsTest() { scene->addChild(owner.get()); }

    // The owner is already in the scene, so the controller enters it at once and is served by the
    // priority given here.
    ButtonsController* controller(int priority = 0) {
        auto* const made = ButtonsController::create(owner.get(), true, priority);
        owner->addChild(made);
        return made;
    }
    // 100 x 40 around the place.
    static ScaleButton* button(ButtonsController* controller, int tag, Point place) {
        Sprite* const picture = Sprite::create();
        picture->setTextureRect({0, 0, 100, 40});
        ScaleButton* const made = ScaleButton::create(picture, nullptr, nullptr);
        made->setTag(tag);
        made->setPosition(place);
        controller->addButton(made);
        return made;
    }
    // Empties the list, so that a check sees only what came since the last one.
    std::vector<std::string> heard() { return std::exchange(owner->heard, {}); }

    RunningScene scene;
    Ref<Owner> owner = makeRef<Owner>();
    Finger finger;
};

constexpr Point kOne{100, 100};
constexpr Point kTwo{300, 100};
constexpr Point kNowhere{600, 500};

}

TEST_F(ButtonsTest, AFingerPressesReleasesAndClicks) {
    ScaleButton* const one = button(controller(), 1, kOne);
    // The edge belongs to the button: 100 + 50 = 150 is hit and 151 is not. Sliding off releases
    // without a click. Sliding on presses, even when the finger came down outside, and the lift
    // then clicks.
    const struct {
        std::vector<Point> way;
        std::vector<std::string> heard;
    } cases[] = {
        {{kOne}, {"push 1", "release 1", "click 1"}},
        {{{150, 120}}, {"push 1", "release 1", "click 1"}},
        {{{151, 100}}, {}},
        {{kOne, kNowhere}, {"push 1", "release 1"}},
        {{kOne, kNowhere, kOne}, {"push 1", "release 1", "push 1", "release 1", "click 1"}},
        {{kNowhere, kOne}, {"push 1", "release 1", "click 1"}},
    };
    for (const auto& [way, events] : cases) {
        finger.press(way.front());
        for (const Point place : way) {
            finger.moveTo(place);
            EXPECT_FLOAT_EQ(one->getSprite()->getScale(), ButtonsController::isAlreadyTouched() ? 0.85f : 1);
        }
        finger.lift();
        EXPECT_FLOAT_EQ(one->getSprite()->getScale(), 1);
        EXPECT_EQ(heard(), events);
    }
}

TEST_F(ButtonsTest, ASecondFingerTakesTheTouchOver) {
    ButtonsController* const buttons = controller();
    button(buttons, 1, kOne);
    ScaleButton* const two = button(buttons, 2, kTwo);
    Finger second(1);
    finger.press(kTwo);
    // Button 2 loses the touch without a release event; only its scale goes back.
    second.press(kOne);
    second.lift();
    EXPECT_THAT(heard(), ElementsAre("push 2", "push 1", "release 1", "click 1"));
    EXPECT_FLOAT_EQ(two->getSprite()->getScale(), 1) << "both are let go";
    finger.lift();
    EXPECT_THAT(heard(), IsEmpty());
    // The next tap is not lost to a button that was still held.
    Finger::tap(kOne);
    EXPECT_THAT(heard(), ElementsAre("push 1", "release 1", "click 1"));
}

TEST_F(ButtonsTest, SelectorsHearInPlaceOfTheOwner) {
    ScaleButton* const one = button(controller(), 1, kOne);
    one->setTarget(owner.get());
    // With a selector set, the click reaches it alone: the owner hears neither release nor click.
    one->setSelector(&Owner::selected);
    one->setTouchSelector(&Owner::touched);
    Finger::tap(kOne);
    EXPECT_THAT(heard(), ElementsAre("push 1", "selector 1"));

    one->setButtonReactionEvent(ReactOnTouch);
    finger.press(kOne);
    // In this mode the touch selector is called at the press and again when the finger leaves. The
    // lift outside then adds nothing.
    finger.moveTo(kNowhere);
    finger.lift();
    EXPECT_THAT(heard(), ElementsAre("touch 1", "push 1", "touch 1", "release 1"));

    auto passing = makeRef<Owner>();
    one->setTarget(passing.get());
    one->setButtonReactionEvent(ReactOnClick);
    // The button does not keep its target alive. Once the target is gone, the events go to the
    // owner again.
    passing = nullptr;
    Finger::tap(kOne);
    EXPECT_THAT(heard(), ElementsAre("push 1", "release 1", "click 1")) << "the target is gone";
}

TEST_F(ButtonsTest, OneTouchClicksOneButton) {
    // Overlapping ones: the first that was added gets the press.
    ButtonsController* const late = controller(0);
    button(late, 1, kOne);
    // This one spans 110 to 210 and the first one 50 to 150, so the tap at 130 lies on both.
    button(late, 2, kOne + Point{60, 0});
    Finger::tap(kOne + Point{30, 0});
    EXPECT_THAT(heard(), ElementsAre("push 1", "release 1", "click 1"));

    // Controllers of their own both press; the one with the lower priority value is served first.
    ScaleButton* const three = button(controller(-999), 3, kOne);
    Finger::tap(kOne);
    // Button 1 is pressed too but hears no release or click, as the click on 3 has used up the
    // touch.
    EXPECT_THAT(heard(), ElementsAre("push 3", "push 1", "release 3", "click 3"));
    three->removeFromParent();

    finger.press(kOne);
    ButtonsController::setAlreadyReacted(true);
    finger.lift();
    EXPECT_THAT(heard(), ElementsAre("push 1")) << "a scroll has taken the touch";
}

TEST_F(ButtonsTest, AControllerTakesTheLatestPriorityWhenItEntersTheScene) {
    const auto later = Ref<ButtonsController>(ButtonsController::create(owner.get(), true, -999));
    button(later.get(), 1, kOne);
    ButtonsController* const moved = controller(0);
    button(moved, 2, kOne);
    // Enters the scene after a controller was created with priority 0, and is served behind that
    // one. With the -999 of its own creation, button 1 would have been pressed first.
    owner->addChild(later.get());
    Finger::tap(kOne);
    EXPECT_THAT(heard(), ElementsAre("push 2", "push 1", "release 2", "click 2"));
    later->reregisterTouchDispatcherWithPriority(-1);
    Finger::tap(kOne);
    EXPECT_THAT(heard(), ElementsAre("push 1", "push 2", "release 1", "click 1"));
}

TEST_F(ButtonsTest, WhetherWhatWasSwitchedOffClicksIsDecidedWhenTheFingerLifts) {
    ButtonsController* const buttons = controller();
    ScaleButton* const one = button(buttons, 1, kOne);
    ScaleButton* const two = button(buttons, 2, kTwo);
    const std::function<void(bool)> switches[] = {[&](bool on) { buttons->setIsActive(on); },
                                                  [&](bool on) { buttons->setButtonEnabled(1, on); },
                                                  [&](bool on) { one->setVisible(on); }};
    for (const auto& switchTo : switches) {
        finger.press(kOne);
        switchTo(false);
        finger.lift();
        EXPECT_FLOAT_EQ(one->getSprite()->getScale(), 1);
        // The button is still off, so this tap adds nothing to the push from before.
        Finger::tap(kOne);
        EXPECT_THAT(heard(), ElementsAre("push 1"));
        switchTo(true);
        Finger::tap(kTwo);
        EXPECT_THAT(heard(), ElementsAre("push 2", "release 2", "click 2"));

        finger.press(kOne);
        // Off and on again while the finger is down: at the lift the button is on, so it clicks.
        switchTo(false);
        switchTo(true);
        finger.lift();
        EXPECT_THAT(heard(), ElementsAre("push 1", "release 1", "click 1"));

        finger.press(kOne);
        switchTo(false);
        // The finger leaves while the button is off, so no release is told, and switching on again
        // does not make up for it.
        finger.moveTo(kNowhere);
        switchTo(true);
        finger.lift();
        EXPECT_THAT(heard(), ElementsAre("push 1"));
    }
    // Neither button has the tag 0, and still it switches button 2 off.
    buttons->setButtonEnabled(0, false);
    EXPECT_FALSE(two->getIsEnabled());
}

// Has to be a template, because only there does a call that does not compile make the requires
// expression false instead of stopping the build. The handler is a member of Owner, so a target of
// its base class or of an unrelated class is refused.
template <class Target>
constexpr bool takesHandlerOfOwner =
    requires(Target* target) { ScaleButton::create(nullptr, target, &Owner::selected); };
static_assert(takesHandlerOfOwner<Owner> && !takesHandlerOfOwner<ButtonsProtocol> &&
              !takesHandlerOfOwner<Sprite>);

TEST_F(ButtonsTest, AHandlerIsNotCalledOnATargetOfAnotherClass) {
    ErrorLog errors;
    ScaleButton* const one = button(controller(), 1, kOne);
    // Target and handler that are set one by one escape the check at compile time. The mismatch
    // shows only at the click, as an error in place of the call.
    one->setTarget(one);
    one->setSelector(&Owner::selected);
    Finger::tap(kOne);
    EXPECT_THAT(errors.messages(), ElementsAre("The target is not of its handler's class"));
}

TEST_F(ButtonsTest, HandlersMayDestroyEverything) {
    // At each event the whole owner goes, with its controller and its buttons.
    for (const char* last : {"push 1", "touch 1", "release 1", "selector 1"}) {
        owner = makeRef<Owner>();
        scene->addChild(owner.get());
        AButton* const one = button(controller(), 1, kOne);
        // A second controller with a button at the same place would still have its turn in the
        // touch after the first one was destroyed.
        button(controller(), 2, kOne);
        one->setTarget(owner.get());
        one->setTouchSelector(&Owner::touched);
        if (last == std::string("touch 1")) one->setButtonReactionEvent(ReactOnTouch);
        if (last == std::string("selector 1")) one->setSelector(&Owner::selected);
        const WeakRef<Owner> watched(owner.get());
        std::vector<std::string> events;
        const std::function<void()> destroy = [&] {
            // The events are copied first, since the owner's list dies with it. As the owner drops
            // the function before calling it, the function sets itself again until the wanted
            // event has come.
            events = owner->heard;
            if (events.back() != last) {
                owner->whenHeard = destroy;
                return;
            }
            owner->removeFromParent();
            owner = nullptr;
        };
        owner->whenHeard = destroy;
        Finger::tap(kOne);
        EXPECT_EQ(events.back(), last);
        drainAutoreleasePool();
        // The scene and the fixture have both let go of the owner, so a reference left over in the
        // touch handling would show here.
        EXPECT_FALSE(watched) << last;
    }
}
