/*
 * Builds pictures, buttons and labels through the helpers that place them, and checks where they
 * stand, what they do when tapped and what they become when a file is missing. The fixture puts a
 * screen with its own buttons controller into a running scene, so that taps travel the usual way
 * to the screen's method. One atlas with a plate of 40 x 20 serves as the measure for the numbers
 * below.
 */
#include "EngineExtensions/Layout/Widgets.h"

#include "tests/support/ErrorLog.h"
#include "tests/support/Finger.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"
#include "tests/support/TestFont.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

struct Screen : ButtonsProtocol {
    // Members with initial values are set up before this body runs, so the controller exists by
    // now.
    Screen() { addChild(buttonsController.get()); }
    void onTap(Node*) { ++taps; }

    const Ref<ButtonsController> buttonsController{ButtonsController::create(this, true, 0)};
    int taps = 0;
};

struct WidgetsTest : testing::Test {
    WidgetsTest() {
        writeAtlas("Parts", Letters(20, std::string(40, 'W')), {{"plate.png", {0, 0, 40, 20}}});
        writeFont(Font::Default);
        scene->addChild(screen.get());
        batch = addBatch(screen, "Parts");
    }

    TestFolders folders;
    RunningScene scene;
    Ref<Screen> screen = makeRef<Screen>();
    Ref<Batch> batch;
};

}

TEST_F(WidgetsTest, PicturesStandWhereTheyArePlaced) {
    // whole() cuts towards zero: -10.9 becomes -10, and with the anchor at the top the plate
    // reaches down to -30. Without an anchor the place is the middle, so the other one starts at
    // 100 - 20 and 50 - 10. The upper plate is added first but comes last among the children,
    // because z decides the order.
    const Sprite* const upper = addPicture(batch, "plate.png", at(10.9f, -10.9f).anchor(0, 1).z(2).whole());
    const Sprite* const lower = addPicture(batch, "plate.png", at(100, 50).z(1));
    EXPECT_EQ(upper->getBoundingBox(), Rect(10, -30, 40, 20));
    EXPECT_EQ(lower->getBoundingBox(), Rect(80, 40, 40, 20));
    EXPECT_EQ(batch->getBatchNode()->getChildren().last(), upper);

    const Sprite* const loose = addPicture(screen, batch, "plate.png", at(0, 0).z(-1));
    EXPECT_EQ(screen->getChildren().at(0), loose);
}

TEST_F(WidgetsTest, AButtonCallsItsScreen) {
    // With its anchor at the lower right the button covers x from 60 to 100 and y from 100 to 120.
    // The first tap is one point too far right, the second just inside the opposite corner.
    addButton(screen.get(), &Screen::onTap, batch, "plate.png", "Sell", at(100, 100).anchor(1, 0));
    Finger::tap({101, 110});
    EXPECT_EQ(screen->taps, 0);
    Finger::tap({61, 119});
    EXPECT_EQ(screen->taps, 1);
}

TEST_F(WidgetsTest, AWrappedLabelIsAsWideAsItsLines) {
    const std::string text = "one two three four five six";
    // Serves only as a measure: half the width of the unbroken line forces the same text to wrap.
    const HtmlLabel* const line = makeLabel(text, Font::Default);
    const float width = line->getRealLabelWidth() / 2;
    const HtmlLabel* const wrapped = addLabel(screen, text, Font::Default, at(0, 0), width);
    EXPECT_LE(wrapped->getRealLabelWidth(), width);
    EXPECT_GT(wrapped->getRealLabelHeight(), line->getRealLabelHeight());
}

TEST_F(WidgetsTest, WhatIsMissingShowsNothingAndCanBeUsed) {
    const ErrorLog errors;
    // Where HtmlLabel::create gives null for a missing font, this helper gives an empty label, so
    // that callers can go on without a check. The loss is only reported in the log.
    HtmlLabel* const label = addLabel(screen, "Hay", "lost.fnt", at(0, 0), 50);
    label->setString("Straw");
    label->setColor(Color{255, 0, 0});
    label->setOpacity(100);
    EXPECT_EQ(label->getContentSize(), Size());
    EXPECT_THAT(errors.messages(), testing::Contains("Font lost.fnt is missing"));

    EXPECT_EQ(addPicture(batch, "lost.png", at(0, 0))->getContentSize(), Size());
    EXPECT_EQ(addPicture(addBatch(screen, "Lost"), "plate.png", at(0, 0))->getContentSize(), Size());
    EXPECT_EQ(addButton(screen.get(), &Screen::onTap, batch, "lost.png", at(0, 0))->getWidth(), 0);
}

TEST_F(WidgetsTest, ShrinkingFitsBothSidesAndNeverEnlarges) {
    Sprite* const plate = makePicture(batch, "plate.png");
    // The smaller of the two ratios counts: 20 / 40 = 0.5 against 5 / 20 = 0.25 gives 0.25. The
    // plate is used again in each round, so the last one also shows that an earlier scale is not
    // built upon.
    for (const auto& [room, scale] : {std::pair{Size{20, 20}, 0.5f}, {{20, 5}, 0.25f}, {{400, 400}, 1}}) {
        shrinkToFit(plate, room.width, room.height);
        EXPECT_EQ(plate->getScale(), scale);
    }
}
