/*
 * Checks that the loading circle is one shared window which show() and hide() switch on and off
 * without counting, and that the back key cannot close it.
 */
#include "Classes/LoadingCircle/LoadingCircle.h"

#include "Classes/ConfirmClosingGame/ConfirmClosingGame.h"
#include "engine/input/KeyDispatcher.h"
#include "tests/support/WindowStage.h"

#include <gtest/gtest.h>

TEST(LoadingCircle, RequestsShareOneSpinner) {
    WindowStage stage({});
    // A hide() without a show() must not be held against the later ones. After two shows a single
    // hide() is enough.
    LoadingCircle::hide();
    LoadingCircle::show();
    LoadingCircle::show();
    LoadingCircle::hide();
    stage.run(1);
    EXPECT_EQ(WindowManager::instance()->lastStackWindow(), nullptr);
}

TEST(LoadingCircle, ComesBackForARequestWhileItIsLeaving) {
    WindowStage stage({});
    LoadingCircle::show();
    stage.run(1);
    LoadingCircle::hide();
    // No frame runs between the two calls, so the circle is caught while leaving and must end up
    // on top again.
    LoadingCircle::show();
    stage.run(1);
    ASSERT_TRUE(LoadingCircle::existing());
    EXPECT_EQ(WindowManager::instance()->lastStackWindow(), LoadingCircle::existing());
    LoadingCircle::hide();
    stage.run(1);
    EXPECT_EQ(WindowManager::instance()->lastStackWindow(), nullptr);
}

TEST(LoadingCircle, TheBackKeyEndsNeitherItNorTheWindowBelow) {
    WindowStage stage({});
    ConfirmClosingGame* const below = ConfirmClosingGame::instance();
    stage.open(below);
    LoadingCircle::show();
    for (int press = 0; press < 2; ++press) {
        engine::KeyDispatcher::instance().dispatchBack();
        stage.run(1);
        EXPECT_EQ(WindowManager::instance()->lastStackWindow(), LoadingCircle::existing());
    }
    LoadingCircle::hide();
    stage.run(1);
    // With the circle gone, the same key closes the window below.
    engine::KeyDispatcher::instance().dispatchBack();
    stage.run(1);
    EXPECT_FALSE(ConfirmClosingGame::existing());
}
