#include "Classes/MainMap/DropController/DropController.h"

#include "EngineExtensions/CallerManager/CallerManager.h"
#include "tests/support/GlScreen.h"
#include "tests/support/Player.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"
#include "tests/support/TestFont.h"

#include <gtest/gtest.h>

class DropsTest : public testing::Test {
protected:
    DropsTest() {
        writeAtlas("Icons", {"RG"}, {{"gold_coin.png", {0, 0, 1, 1}}, {"star.png", {1, 0, 1, 1}}});
        writeFont("font_default.fnt");
        scene->addChild(&drops());
        setPlayer(1, 5);
    }

    static DropController& drops() { return *DropController::instance(); }
    static const engine::Array<engine::Node>& flyingIcons() {
        return drops().getChildren().last()->getChildren();
    }
    void pass(float seconds) {
        CallerManager::instance()->tick(seconds);
        CallerManager::instance()->tick(0); // what has come due runs with the next frame
        scene.frames(1, seconds);
    }

    TestFolders folders;
    GlScreen screen;
    RunningScene scene;
    UserController& user = *UserController::instance();
};

TEST_F(DropsTest, CreditMoneyAndExperienceWhenTheyArrive) {
    drops().displayDropAnimation(DropGold, {}, "gold_coin.png", 30, 0.5f, 1, {});
    drops().displayDropAnimation(DropBrilliants, {}, "no such picture", 2, 0.5f, 1, {});
    drops().displayDropAnimation(DropExp, {}, "star.png", 7, 0, 1, {});
    drops().displayDropAnimation(DropResource, {}, "star.png", 9, 0, 1, {});
    pass(1.7f);
    EXPECT_EQ(user.getExp(), 5);
    pass(0.2f);
    EXPECT_EQ(user.getExp(), 12);
    EXPECT_EQ(user.getMoneyGold(), 0);
    pass(0.5f);
    EXPECT_EQ(user.getMoneyGold(), 30);
    EXPECT_EQ(user.getMoneyBrilliant(), 2);
}

TEST_F(DropsTest, FlyToTheirTarget) {
    drops().displayDropAnimation(DropToPoint, {10, 20}, "star.png", 1, 0.5f, 1, {300, 100});
    drops().displayDropAnimation(DropToPoint, {10, 20}, "no such picture", 1, 0.5f, 1, {300, 100});
    ASSERT_EQ(flyingIcons().count(), 1);
    const engine::Node* const star = flyingIcons().last();
    pass(0);
    EXPECT_FALSE(star->isVisible());
    pass(0.6f);
    EXPECT_TRUE(star->isVisible());
    EXPECT_LT(star->getPosition().distance({10, 20}), 1) << "it starts slowly";
    pass(1.69f);
    EXPECT_LT(star->getPosition().distance({300, 100}), 20);
    pass(0.1f);
    EXPECT_TRUE(flyingIcons().empty());
}

TEST_F(DropsTest, ASpentPriceSinksAndIsGone) {
    drops().displayCostAnimationMoney(Money(30, Money::Gold), {10, 20}, scene.get());
    const engine::Node* const coin = scene->getChildren().last();
    ASSERT_NE(coin, &drops());
    pass(0);
    EXPECT_EQ(coin->getPosition(), engine::Point(10, 20));
    pass(0.8f);
    EXPECT_LT(coin->getPosition().y, 20);
    pass(0.2f);
    EXPECT_EQ(scene->getChildren().last(), &drops());
}

TEST_F(DropsTest, CountMoreThanOneThing) {
    const auto labels = [](_DropType type, int count, bool noLabel) {
        return drops().getDropSprite(type, "gold_coin.png", count, 1, noLabel)->getChildren().count();
    };
    EXPECT_EQ(labels(DropArtikul, 2, false), 1);
    EXPECT_EQ(labels(DropArtikul, 1, false), 0);
    EXPECT_EQ(labels(DropGold, 1, false), 1);
    EXPECT_EQ(labels(DropGold, 2, true), 0);
    EXPECT_EQ(drops().getDropSprite(DropGold, "", 2, 1, false), nullptr);
}
