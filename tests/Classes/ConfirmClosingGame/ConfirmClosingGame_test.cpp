/*
 * Taps the buttons of the closing dialog in turn and checks that only Yes ends the process.
 */
#include "Classes/ConfirmClosingGame/ConfirmClosingGame.h"

#include "tests/support/FakeJava.h"
#include "tests/support/WindowStage.h"

#include <gmock/gmock.h>

TEST(ConfirmClosingGame, OnlyYesEndsTheGame) {
    // The values are the button indices that tap() uses.
    enum Button { Close, Yes, No };
    WindowStage stage({"btn_yes.png"});
    FakeJava java({});
    java.record("ru/quorvo/games/android/tillbrook/EngineServices");
    // Yes comes last, because its window stays open afterwards.
    for (const Button button : {Close, No, Yes}) {
        stage.open(ConfirmClosingGame::instance());
        stage.tap(ConfirmClosingGame::instance(), button);
        stage.run(0.5f);
        EXPECT_THAT(java.takeCalls(), testing::Contains("terminateProcess()").Times(button == Yes));
        EXPECT_EQ(ConfirmClosingGame::existing() != nullptr, button == Yes);
    }
}
