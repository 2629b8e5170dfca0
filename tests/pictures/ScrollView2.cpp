/*
 * Draws a vertical and a horizontal list side by side, first while one is pulled by a finger and
 * then after both were let go. addList() makes the frame and the empty list; the caller places the
 * items in the list's coordinates and then sets the content size, which has to cover them all.
 * Sizes are given in units of an eightieth of the screen's height.
 */
#include "EngineExtensions/ScrollView2/ScrollView2.h"

#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/GameButtons/ButtonText.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "EngineExtensions/Skins/GroupSprite9x.h"
#include "NQ/NQDefine.h"
#include "tests/pictures/Picture.h"
#include "tests/support/Finger.h"

// Whole points, so that everything is sharp.
static float unit() { return NQDefine::height() / 80; }

// A list in a frame, so far right of the middle.
static ScrollView2* addList(Stage& stage, _ScrollDirection direction, float x) {
    const engine::Size size{50 * unit(), 64 * unit()};
    GroupSprite9x* const frame = GroupSprite9x::createWithGroupName("wndw_frame", size);
    frame->setPosition({x * unit(), 0});
    stage.root().addChild(frame);
    // Leaves 2 units free on each side of the frame, so the view is 46 by 60 units.
    ScrollView2* const list =
        ScrollView2::create({size.width - 4 * unit(), size.height - 4 * unit()}, direction);
    frame->addChild(list);
    return list;
}

static const Picture scrollViews("scroll_views", [](Stage& stage) {
    constexpr int kItems = 12;
    ScrollView2* const column = addList(stage, ScrollVertical, -28);
    Batch* const batch = Batch::create(column->getContainerContentProxy(), "Interface");
    const float width = column->getViewSize().width;
    for (int i = 0; i < kItems; ++i) {
        // Rows are 12 units apart but 11 high, which leaves a gap of 1. The 6 leads to the middle
        // of a row: the first lies at 6, the last at 138.
        const float y = (static_cast<float>(i) * 12 + 6) * unit();
        column->addChildAtPos(GroupSprite9x::createWithGroupName("slot", {width, 11 * unit()}),
                              {width / 2, y});
        column->addChildAtPos(HtmlLabel::create("Row " + std::to_string(i + 1), "font_description.fnt"),
                              {width * 0.2f, y});
        column->addChildAtPos(ButtonText::create(batch->getSprite("btn_blue.png"), nullptr, nullptr, "Visit",
                                                 "font_caption.fnt"),
                              {width * 0.7f, y});
    }
    // Makes 144 units of content for a view of 60, so there is something to scroll.
    column->setContentSize({width, kItems * 12 * unit()});

    ScrollView2* const row = addList(stage, ScrollHorizontal, 28);
    const float height = row->getViewSize().height;
    for (int i = 0; i < kItems; ++i)
        row->addChildAtPos(GroupSprite9x::createWithGroupName("bubble", {22 * unit(), height * 0.9f}),
                           {(static_cast<float>(i) * 24 + 12) * unit(), height / 2});
    row->setContentSize({kItems * 24 * unit(), height});

    const engine::Point centre = NQDefine::getScreenCenter();
    // Moves the finger in five steps with a sixtieth of a second before each, so that the list
    // sees a drag and not one jump. The step is the way per move: 4 units make 20 in all. The
    // finger comes back still pressed, and the caller decides when to lift it.
    const auto drag = [&](engine::Point from, engine::Point step) {
        Finger finger;
        finger.press(centre + from);
        for (int i = 1; i <= 5; ++i) {
            stage.run(1.0f / 60);
            finger.moveTo(centre + from + step * static_cast<float>(i));
        }
        return finger;
    };
    // The row still stands at its start, so a pull to the right takes it past its end. It is saved
    // before the finger lifts, and then gets 0.4 seconds to return.
    Finger finger = drag({28 * unit(), 0}, {4 * unit(), 0});
    stage.save("pulled");
    finger.lift();
    stage.run(0.4f);
    // Drags the column upwards and lets go at once, then leaves it half a second to move on by
    // itself.
    drag({-28 * unit(), 0}, {0, 4 * unit()}).lift();
    stage.run(0.5f);
});
