/*
 * Follows icons that fly from the map to the buttons of the interface, and the costs that sink
 * from a place when something is paid. Rewards are credited when their icon arrives and not when
 * it sets off, so the tests compare the user's totals shortly before and after the landing. Drops
 * leaving the same place are spaced out in time, and the call returns when each will arrive.
 * Landing places are compared in screen coordinates.
 */
#include "Classes/MainMap/DropController/DropController.h"

#include "Classes/GameData/Resource.h"
#include "tests/support/HeadsUp.h"

using engine::Point;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Drops : public HeadsUp {
protected:
    static DropController& drops() { return *DropController::instance(); }
    static const engine::Array<engine::Node>& flyingIcons() {
        // The icons are children of the controller's last child, with the newest at the end.
        return drops().getChildren().last()->getChildren();
    }

    // On the screen.
    Point landingOf(_DropType type) {
        drops().displayDropAnimation(type, {10, 20}, "wheat.png", 1, 0, 1, {300, 100});
        // Holds on to the icon, since landing removes it from its parent and its last position is
        // still to be read.
        const engine::Ref<engine::Node> icon(flyingIcons().last());
        stage.run(2);
        EXPECT_TRUE(flyingIcons().empty());
        // Icons are placed relative to the centre of the screen, whereas toWorld() of the buttons
        // counts from its corner.
        return icon->getPosition() + NQDefine::getScreenCenter();
    }
};

}

TEST_F(Drops, CreditMoneyAndExperienceWhenTheyArrive) {
    drops().displayDropMoney(Money(30, Money::Gold), {0, 100}, 0.5f);
    // A missing picture must not cost the player the reward: the 2 brilliants are still credited
    // below.
    drops().displayDropAnimation(DropBrilliants, {0, 200}, "no such picture", 2, 0.5f, 1, {});
    drops().displayDropAnimation(DropExp, {0, 300}, "exp_star.png", 7, 0, 1, {});
    drops().displayDropAnimation(DropExp, {0, 400}, "exp_star.png", 1, 0, 1, {});
    drops().displayDropAnimation(DropResource, {0, 500}, "wheat.png", 9, 0, 1, {});
    // A flight ends 1.8 seconds after its delay. Those without a delay are under way at 1.7 and
    // have landed at 1.9, which adds 7 + 1 to the 20. Those delayed by 0.5 land at 2.3, before the
    // last look at 2.4.
    stage.run(1.7f);
    EXPECT_EQ(user.getExp(), 20);
    stage.run(0.2f);
    EXPECT_EQ(user.getExp(), 28);
    EXPECT_EQ(user.getMoneyGold(), 0);
    stage.run(0.5f);
    EXPECT_EQ(user.getMoneyGold(), 30);
    EXPECT_EQ(user.getMoneyBrilliant(), 2);
}

TEST_F(Drops, LeaveOnePlaceOneAfterTheOther) {
    const auto drop = [](float delay, Point from = {10, 20}) {
        return drops().displayDropAnimation(DropExp, from, "exp_star.png", 1, delay, 1, {});
    };
    EXPECT_FLOAT_EQ(drop(2), 3.8f);
    EXPECT_FLOAT_EQ(drop(0), 1.8f);
    // Starts from one place are kept 0.9 apart, so this one leaves at 0.9 and arrives at 2.7.
    EXPECT_FLOAT_EQ(drop(0, {30, 20}), 2.7f) << "it would start on the number of the one beside it";
    // Starts at 0, 0.9 and 2 are taken. One at 1.8 would be too close to that at 2, so it leaves
    // at 2.9 and arrives at 4.7.
    EXPECT_FLOAT_EQ(drop(0), 4.7f) << "there is no room before the first one";
    EXPECT_EQ(drop(0, {10, 60}), 1.8f);
    stage.run(0.1f);
    EXPECT_EQ(drop(0), 1.8f) << "many quick harvests don't queue up";
    // Now 4.6 seconds have passed and five of the six drops have landed. The last arrives at 4.7.
    stage.run(4.5f);
    EXPECT_EQ(user.getExp(), 25);
    stage.run(0.2f);
    EXPECT_EQ(user.getExp(), 26);
}

TEST_F(Drops, AppearAfterTheirDelayAndStartSlowly) {
    drops().displayDropAnimation(DropToPoint, {10, 20}, "wheat.png", 1, 0.5f, 1, {300, 100});
    drops().displayDropAnimation(DropToPoint, {10, 20}, "no such picture", 1, 0.5f, 1, {300, 100});
    // The second drop has no picture, so it adds no icon.
    ASSERT_EQ(flyingIcons().count(), 1);
    const engine::Node* const icon = flyingIcons().last();
    stage.run(0.4f);
    EXPECT_FALSE(icon->isVisible());
    stage.run(0.3f);
    EXPECT_TRUE(icon->isVisible());
    // After 0.2 seconds of flight it has moved by less than one unit of a way of several hundred.
    EXPECT_LT(icon->getPosition().distance({10, 20}), 1);
}

TEST_F(Drops, LandOnTheirButtonsWhateverTheWindowsScale) {
    for (const float scale : {1.0f, 1.125f}) {
        Window::windowScale = scale;
        hud().getWindowNode();
        // The places are worked out anew for each scale, because the buttons move with it.
        // landingOf() passes the same target for every type, but DropToPoint alone goes there.
        const std::pair<_DropType, Point> places[] = {
            {DropExp, hud().toWorld(hud().getXpButtonPos())},
            {DropGold, hud().getBtnGold()->toWorld({16, 24})},
            {DropBrilliants, hud().getBtnBrills()->toWorld({16, 24})},
            {DropArtikul, hud().getBtnShop()->toWorld({-24, -12})},
            {DropToPoint, Point{300, 100} + NQDefine::getScreenCenter()},
        };
        for (const auto& [type, place] : places) EXPECT_LT(landingOf(type).distance(place), 0.1f) << type;
    }
}

TEST_F(Drops, NoItemFliesToAShopThatIsNotThere) {
    user.setIsUserFarm(false);
    hud().updateUser(0);
    drops().displayDropAnimation(DropArtikul, {}, "wheat.png", 1, 0, 1, {});
    EXPECT_TRUE(flyingIcons().empty());
}

TEST_F(Drops, AResourceWithoutAnIconIsReported) {
    setTable(&DataHolder::resources, Record{{"1", Record{{"price", 1}}}});
    drops().displayDropResource({1, 5}, {}, 0);
    EXPECT_THAT(log.messages(), testing::Contains("iconName.length() == 0"));
    EXPECT_TRUE(flyingIcons().empty());
}

TEST_F(Drops, CostsSinkOneAfterAnother) {
    setTable(&DataHolder::resources,
             Record{{"1", Record{{"icon", 1}}}, {"2", Record{{"price", 1}}}, {"3", Record{{"icon", 1}}}});
    setTable(&DataHolder::clientResources, Record{{"1", Record{{"image", "wheat.png"}}}});
    engine::Node* const parent = engine::Node::create();
    stage.root().addChild(parent);
    drops().displayCostAnimationMoney(Money(30, Money::Gold), {}, parent);
    // Each count is multiplied by 3, giving -6 and -21. The second resource has no icon and is
    // left out.
    drops().displayCostAnimation({{1, 2}, {2, 5}, {3, 7}}, 3, {10, 20}, parent);
    ASSERT_THAT(texts(parent), ElementsAre("-30", "-6", "-21"));
    stage.run(0.25f);
    // The first cost is already sinking while the next one waits at its start, so their numbers
    // don't cover each other.
    EXPECT_LT(parent->getChildren().at(1)->getPosition().y, 20);
    EXPECT_EQ(parent->getChildren().at(2)->getPosition(), Point(10, 20));
    stage.run(0.8f);
    EXPECT_THAT(texts(parent), ElementsAre("-21"));
    stage.run(0.3f);
    EXPECT_THAT(texts(parent), IsEmpty());
}

TEST_F(Drops, CountMoreThanOneThing) {
    const auto labels = [](_DropType type, int count, bool noLabel) {
        return texts(drops().getDropSprite(type, "gold_coin.png", count, 1, noLabel));
    };
    // A single item goes without a number, while money shows even a 1. The last argument
    // suppresses the label for any count.
    EXPECT_THAT(labels(DropArtikul, 2, false), ElementsAre("2"));
    EXPECT_THAT(labels(DropArtikul, 1, false), IsEmpty());
    EXPECT_THAT(labels(DropGold, 1, false), ElementsAre("1"));
    EXPECT_THAT(labels(DropGold, 2, true), IsEmpty());
    EXPECT_EQ(drops().getDropSprite(DropGold, "", 2, 1, false), nullptr);
}
