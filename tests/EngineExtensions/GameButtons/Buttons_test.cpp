/*
 * Checks where buttons, their captions and their check marks stand, how they are scaled and
 * coloured, and what a tap changes in them. The parameterised tests run twice: a picture is drawn
 * either by its button or by a shared batch, and the button has to pass on its place, scale and
 * removal in both cases. Buttons are first put at (100, 50) with pictures of 20 x 10, from which
 * the expected places follow.
 */
#include "EngineExtensions/GameButtons/ButtonText.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "EngineExtensions/GameButtons/CheckBox.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "engine/graphics/TextureCache.h"
#include "engine/sprite/SpriteBatch.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/Finger.h"
#include "tests/support/GlScreen.h"
#include "tests/support/LetterPicture.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestFolders.h"
#include "tests/support/TestFont.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

struct Owner : ButtonsProtocol {
    void clicked(Node* button) {
        EXPECT_TRUE(dynamic_cast<CheckBox*>(button));
        ++clicks;
    }
    int clicks = 0;
};

// Each test runs with pictures that stand in their buttons, and with those that a batch draws.
struct ButtonLooksTest : testing::TestWithParam<bool> {
    ButtonLooksTest() {
        writeFont("pixels.fnt");
        TextureCache::instance().reloadAll();
        owner->addChild(batch.get());
        owner->addChild(controller.get());
        scene->addChild(owner.get());
    }
    // Each test writes its own font file, so what was read from it must not stay for the next one.
    ~ButtonLooksTest() override { FontConfiguration::purgeCache(); }

    // 20 x 10
    Sprite* picture() {
        Sprite* const made = Sprite::createWithTexture(batch->getTexture(), {0, 0, 20, 10});
        // A batch draws its own children, so the picture gets the batch as its parent and not the
        // button.
        if (GetParam()) batch->addChild(made);
        return made;
    }
    template <class T>
    T* add(T* button) {
        controller->addButton(button);
        button->setPosition({100, 50});
        return button;
    }
    // World position of the node's anchor point: the centre for a picture, but the edge of the
    // text for a caption aligned left or right.
    static Point place(const Node* node) { return node->anchoredToWorld({0, 0}); }

    // Members are made in this order and destroyed in reverse, so the batch with its texture comes
    // after the screen and goes before it.
    TestFolders folders;
    GlScreen screen;
    RunningScene scene;
    Ref<SpriteBatch> batch{SpriteBatch::createWithTexture(textureOf({"W"}).get())};
    Ref<Owner> owner = makeRef<Owner>();
    Ref<ButtonsController> controller{ButtonsController::create(owner.get(), true, 0)};
};

INSTANTIATE_TEST_SUITE_P(, ButtonLooksTest, testing::Bool(),
                         [](const auto& batched) { return batched.param ? "Batched" : "Plain"; });

}

TEST_P(ButtonLooksTest, ThePictureStandsOnTheButton) {
    ScaleButton* const button = add(ScaleButton::create(picture(), nullptr, nullptr));
    // The button's anchor decides where the picture's centre lies: with (0, 0) it is half a
    // picture further, at 100 + 10 and 50 + 5. A press at (9, 4) from the centre is just inside.
    const struct {
        Point anchor;
        Point centre;
    } cases[] = {{{0.5f, 0.5f}, {100, 50}}, {{0, 0}, {110, 55}}, {{1, 0.5f}, {90, 50}}};
    for (const auto& [anchor, centre] : cases) {
        button->setAnchorPoint(anchor);
        EXPECT_EQ(place(button->getSprite()), centre);
        Finger finger;
        finger.press(centre + Point{9, 4});
        EXPECT_FLOAT_EQ(button->getSprite()->getScale(), 0.85f);
        EXPECT_EQ(place(button->getSprite()), centre);
        finger.lift();
    }

    const Ref<Sprite> old(button->getSprite());
    button->setButtonSprite(picture());
    EXPECT_FALSE(old->getParent());
    const Ref<Sprite> last(button->getSprite());
    // A batched picture is no child of the button, so it would stay in the batch if the button did
    // not take it out.
    button->removeFromParent();
    drainAutoreleasePool();
    EXPECT_FALSE(last->getParent()) << "it left with its button";
}

TEST_P(ButtonLooksTest, WhatCanBeHitHasTheButtonsScale) {
    ScaleButton* const button = add(ScaleButton::create(picture(), nullptr, nullptr));
    // At scale 2 the right edge is at 100 + 20, so 120 presses and 121 releases; at 0.5 the edge
    // is at 105.
    for (const float scale : {2.0f, 0.5f}) {
        button->setScale(scale);
        EXPECT_EQ(button->getWidth(), 20 * scale);
        EXPECT_EQ(button->getHeight(), 10 * scale);
        EXPECT_EQ(button->processTouchMove({100 + 10 * scale, 50}), AButton::Pressed);
        EXPECT_EQ(button->processTouchMove({101 + 10 * scale, 50}), AButton::Released);
    }
}

TEST_P(ButtonLooksTest, ChildrenShareOpacityColourAndRemoval) {
    ScaleButton* const button = add(ScaleButton::create(picture(), nullptr, nullptr));
    button->setCascadeOpacityEnabled(true);
    const Ref<Sprite> child(Sprite::create());
    button->addChild(child.get(), 0, 7);
    // The limit caps what is set afterwards: 255 is shown as 128, and a picture exchanged later
    // starts with 128 too.
    button->setOpacityLimit(128);
    button->setOpacity(255);
    button->setColor({9, 8, 7});
    for (const Sprite* const shown : {button->getSprite(), child.get()}) {
        EXPECT_EQ(shown->getDisplayedOpacity(), 128);
        EXPECT_EQ(shown->getColor(), (Color{9, 8, 7}));
    }
    button->setButtonSprite(picture());
    EXPECT_EQ(button->getSprite()->getOpacity(), 128);
    button->addChild(child.get(), 0, 7);
    button->removeChildByTag(7);
    EXPECT_FALSE(child->getParent());
    button->addChild(child.get());
    button->removeAllButtonChilds();
    EXPECT_FALSE(child->getParent());
}

TEST_P(ButtonLooksTest, CaptionsStandByTheirAlignment) {
    ButtonText* const button = add(ButtonText::create(picture(), nullptr, nullptr, "abcd", "pixels.fnt"));
    // Places count from the centre of a picture that is 20 wide: left is -10 + 3 = -7 and right is
    // 10 - 3 = 7. A centred caption takes the middle of what the indent leaves, so an indent of 4
    // moves it by 2.
    const struct {
        _ButtonTextAlignment alignment;
        int indent;
        float x;
        float anchor;
    } cases[] = {{ButtonTextLeft, 3, -7, 0},
                 {ButtonTextCenter, 0, 0, 0.5f},
                 {ButtonTextCenter, 4, 2, 0.5f},
                 {ButtonTextRight, 3, 7, 1}};
    // A batch draws its pictures in their own size.
    for (const float scale : {1.0f, GetParam() ? 1.0f : 2.0f}) {
        button->setScale(scale);
        for (const auto& [alignment, indent, x, anchor] : cases) {
            button->setAlignment(alignment, indent);
            EXPECT_EQ(place(button->getLabel()), (Point{100 + x * scale, 50}));
            EXPECT_EQ(button->getLabel()->getAnchorPoint(), (Point{anchor, 0.5f}));
        }
    }
}

TEST_P(ButtonLooksTest, ACaptionThatIsTooWideShrinksAndStaysOnItsButton) {
    ButtonText* const button = add(ButtonText::create(picture(), nullptr, nullptr, "", "pixels.fnt"));
    button->setColor({255, 0, 0});
    button->setString(std::string(30, 'x'));
    EXPECT_FLOAT_EQ(button->getLabel()->getScale(), 0.6f);
    EXPECT_EQ(button->getLabel()->getColor(), (Color{255, 0, 0}));
    // A tap scales the button down and back, and the caption has to return to its fitted scale
    // rather than to 1.
    Finger::tap({100, 50});
    EXPECT_FLOAT_EQ(button->getLabel()->getScale(), 0.6f);
    button->setAlignment(ButtonTextCenter, 6);
    EXPECT_FLOAT_EQ(button->getLabel()->getScale(), 0.4f) << "beside an icon";
    Finger::tap({100, 50});
    EXPECT_FLOAT_EQ(button->getLabel()->getScale(), 0.4f);
    button->setString("x");
    Finger::tap({100, 50});
    EXPECT_FLOAT_EQ(button->getLabel()->getScale(), 1);
    button->removeAllButtonChilds();
    drainAutoreleasePool();
    // The caption is destroyed by now; a tap and a new text must both cope without it.
    Finger::tap({100, 50});
    button->setString("The caption is gone");
}

TEST_P(ButtonLooksTest, ATapTicksOrClearsACheckBox) {
    const Ref<Sprite> mark(Sprite::create());
    CheckBox* const box =
        add(CheckBox::create(picture(), mark.get(), owner.get(), &Owner::clicked, "a", "pixels.fnt"));
    EXPECT_EQ(place(mark.get()), (Point{100, 50}));
    EXPECT_GT(place(box->getLabel()).x, 110);
    // Setting the state from code does not call the handler, only the taps do. The first tap
    // clears the tick set here and the second puts it back.
    box->setSelected(true);
    EXPECT_EQ(owner->clicks, 0);
    for (const bool selected : {false, true}) {
        Finger::tap({100, 50});
        EXPECT_EQ(box->isSelected(), selected);
        EXPECT_EQ(mark->isVisible(), selected);
    }
    EXPECT_EQ(owner->clicks, 2);
}

TEST(ScaleButton, ReportsPicturesThatDoNotFit) {
    // Has to exist before the button, whose creation without a picture is the first error. The
    // sprite's anchor of (0, 0) causes the second.
    ErrorLog errors;
    const Ref<ScaleButton> button(ScaleButton::create(nullptr, nullptr, nullptr));
    const Ref<Sprite> sprite(Sprite::create());
    sprite->setAnchorPoint({0, 0});
    button->setButtonSprite(sprite.get());
    EXPECT_THAT(errors.messages(), ElementsAre("ScaleButton Sprite must exist!",
                                               "ScaleButton Sprite's anchorPoint must equal (0.5, 0.5)"));
}

TEST(AButton, SoundsAsItWasWhenItWasMade) {
    static int clicks;
    // The lambda below can use a static without capturing it, but a static is initialised only
    // once, so a repeated run needs the zero.
    clicks = 0;
    const auto silent = makeRef<AButton>();
    AButton::setDefaultClickSound([](AButton*) { ++clicks; });
    // Takes the sound that is the default at this moment; a later change of the default affects
    // neither button.
    const auto loud = makeRef<AButton>();
    AButton::setDefaultClickSound(nullptr);
    silent->pushButton();
    loud->pushButton();
    EXPECT_EQ(clicks, 1);
    loud->setClickSound(nullptr);
    loud->pushButton();
    EXPECT_EQ(clicks, 1);
}

TEST_P(ButtonLooksTest, AWiderTouchAreaLeavesThePictureInItsPlace) {
    ScaleButton* const button = add(ScaleButton::create(picture(), nullptr, nullptr));
    // The touch area grows to 80 x 30 about the button's place, and the picture has to stay in its
    // middle.
    button->setWidth(80);
    button->setHeight(30);
    button->setPosition({200, 70});
    EXPECT_EQ(place(button->getSprite()), (Point{200, 70}));
}
