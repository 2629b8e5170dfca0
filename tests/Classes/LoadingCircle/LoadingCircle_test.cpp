#include "Classes/LoadingCircle/LoadingCircle.h"

#include "tests/support/WindowStage.h"

#include <gtest/gtest.h>

TEST(LoadingCircle, RequestsShareOneSpinner) {
    WindowStage stage({});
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
    LoadingCircle::show();
    stage.run(1);
    ASSERT_TRUE(LoadingCircle::existing());
    EXPECT_EQ(WindowManager::instance()->lastStackWindow(), LoadingCircle::existing());
    LoadingCircle::hide();
    stage.run(1);
    EXPECT_EQ(WindowManager::instance()->lastStackWindow(), nullptr);
}
