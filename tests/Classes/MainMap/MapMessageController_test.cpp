/*
 * Checks the short messages shown over the map: how many may be up, how large they are, whether
 * they stay readable and when they go. One given a cell hangs from a holder listed in
 * getMapMessageCells, while one given a point is a child of the controller, so the tests look in
 * both places. Time passes by running the stage.
 */
#include "Classes/MainMap/MapMessageController/MapMessageController.h"

#include "Classes/MainMap/MapObjects/Field/FreePlace.h"
#include "NQ/NQDefine.h"
#include "tests/support/GlScreen.h"
#include "tests/support/HeadsUp.h"
#include "tests/support/MapStage.h"
#include "tests/support/TestFont.h"

namespace {

class MapMessages : public MapStage {
protected:
    MapMessages() {
        writeFont("font_default.fnt");
        WindowStage::root().addChild(&messages);
    }

    GlScreen screen;
    MapMessageController& messages = *MapMessageController::instance();
};

}

TEST_F(MapMessages, OneOfAKindIsShownAtATimeAndLeavesNothingBehind) {
    const CellPlaceholder* const place = cell(28, 16);
    const int childrenOfMap = map().getChildren().count();
    messages.showOneInTime("Full", place, MessageBarnFull, true);
    messages.showOneInTime("Locked", engine::Point(), MessageMarket, false);
    messages.showOnParent("Hello", &messages, {}, false, 100, 1, 0);
    stage.run(1);
    // While a message of a kind is up, another call for that kind adds nothing, wherever it
    // points. Otherwise there would be 2 cells and 3 children here.
    messages.showOneInTime("Full", engine::Point(), MessageBarnFull, true);
    messages.showOneInTime("Locked", place, MessageMarket, true);
    EXPECT_EQ(map().getMapMessageCells().size(), 1u);
    EXPECT_EQ(messages.getChildren().count(), 2);

    stage.run(1.4f);
    EXPECT_EQ(map().getChildren().count(), childrenOfMap);
    EXPECT_TRUE(map().getMapMessageCells().empty());
    EXPECT_TRUE(messages.getChildren().empty());
    messages.showOneInTime("Full", place, MessageBarnFull, true);
    EXPECT_EQ(map().getMapMessageCells().size(), 1u);
}

TEST_F(MapMessages, OverACellItKeepsItsSizeAtAnyZoom) {
    map().scaleMainMap(kMiddle, 0.5f);
    messages.showOneInTime("Full", cell(30, 20), MessageSiloFull, true);
    const CellPlaceholder& holder = **map().getMapMessageCells().begin();
    // The holder has to undo the map's scale: at zoom 0.5, its 10 units still span 10 on the
    // screen.
    EXPECT_EQ(holder.toWorld({10, 0}), screenOf(30, 20) + engine::Point(10, 0));
    map().scaleMainMap(kMiddle, 1);
    EXPECT_EQ(holder.toWorld({10, 0}), screenOf(30, 20) + engine::Point(10, 0));
}

TEST_F(MapMessages, BesideAnEdgeItCanBeReadUntilItFades) {
    for (const auto& [x, y] : {std::pair{10, 16}, {14, 26}, {28, 40}}) {
        messages.showOneInTime("Locked", cell(x, y), MessageExpansion, true);
        const engine::Node* const label = (*map().getMapMessageCells().begin())->getChildren().at(0);
        // Samples the label's anchor point, not its frame, at 0, 0.6 and 1.2 seconds.
        for (int step = 0; step < 3; ++step, stage.run(0.6f))
            EXPECT_TRUE(engine::Rect(0, 0, 960, 640).contains(label->anchoredToWorld({}))) << x << " " << y;
        // By now 2.8 seconds have passed and the message is gone, so its kind is free for the next
        // cell.
        stage.run(1);
    }
}

TEST_F(HeadsUp, AMessageKeepsClearOfTheMoneyOnItsWholeWay) {
    MapMessageController& messages = *MapMessageController::instance();
    stage.root().addChild(&messages);
    for (const AButton* const counter : {hud().getBtnGold(), hud().getBtnBrills()}) {
        const engine::Rect taken = frameOf(*counter);
        // Points are counted from the screen's centre, so the centre is taken off.
        messages.showOneInTime("Locked", taken.origin - engine::Point(0, 60) - NQDefine::getScreenCenter(),
                               MessageExpansion, true);
        const engine::Node& label = *messages.getChildren().at(0)->getChildren().at(0);
        for (int step = 0; step < 3; ++step, stage.run(0.6f)) EXPECT_FALSE(frameOf(label).intersects(taken));
        stage.run(1);
    }
}
