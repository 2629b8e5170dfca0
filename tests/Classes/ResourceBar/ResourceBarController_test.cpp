/*
 * Checks the bars that show how full silo and barn are while goods fly towards them. The user's
 * stock rises at once, but a bar leaves out what is still in the air and adds it on arrival, so
 * the number shown is the stock minus the goods in flight. gain() makes both halves happen, and
 * the tests read texts, widths and positions after letting the stage run.
 */
#include "Classes/ResourceBar/ResourceBarController.h"

#include "Classes/GameData/Resource.h"
#include "Classes/ResourceBar/ResourceBar.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "tests/support/HeadsUp.h"

using testing::Contains;
using testing::IsEmpty;

namespace {

class Gauges : public HeadsUp {
protected:
    static constexpr int kWheat = 1;
    static constexpr int kMilk = 2;

    Gauges() {
        setTable(&DataHolder::resources, Record{{"1", Record{{"icon", 1}, {"storageType", "silo"}}},
                                                {"2", Record{{"icon", 2}, {"storageType", "barn"}}}});
        setTable(&DataHolder::clientResources,
                 Record{{"1", Record{{"image", "wheat.png"}}}, {"2", Record{{"image", "milk.png"}}}});
        user.setSiloCapacity(100);
        user.setBarnCapacity(50);
        user.setResources(Record{{"1", 45}});
        // Brings the bars up to the stock set above, so that the 45 wheat don't count as newly
        // gained.
        hud().getResourceBarController()->sync();
    }

    // Stock first, flight second, as the bar works out its number from both. Each resource starts
    // at a different height.
    void gain(int resourceId, int count) {
        user.addResource(resourceId, count, true);
        DropController::instance()->displayDropResource({resourceId, count}, {0, 100.0f * resourceId}, 0);
    }
    // Measures the first child of the first visible bar, so a bar has to be on show. A full one is
    // 24 wide.
    static float fillWidth() {
        return visible<ResourceBar>().at(0)->getChildren().at(0)->getContentSize().width;
    }
};

}

TEST_F(Gauges, CountGoodsWhenTheyArriveAndFadeAgain) {
    gain(kWheat, 5);
    stage.run(0.2f);
    EXPECT_THAT(visible<ResourceBar>(), IsEmpty());
    stage.run(1.5f);
    // The bar appears before the goods land and still shows the old amount.
    EXPECT_THAT(texts(), Contains("45/100"));
    stage.run(0.3f);
    EXPECT_THAT(texts(), Contains("50/100"));
    // 50 of 100 is half of 24.
    EXPECT_EQ(fillWidth(), 12);
    stage.run(1.5f);
    EXPECT_THAT(visible<ResourceBar>(), IsEmpty());
}

TEST_F(Gauges, GoodsInTheAirAreNotCountedTwiceWhenOthersAreSpent) {
    gain(kWheat, 5);
    // The stock is 45 + 5 - 1 = 49. With 5 still flying the bar shows 44, and 49 once they have
    // landed.
    user.takeResource(kWheat, 1);
    stage.run(1);
    EXPECT_THAT(texts(), Contains("44/100"));
    stage.run(1);
    EXPECT_THAT(texts(), Contains("49/100"));
}

TEST_F(Gauges, CountGoodsThatCameWithoutAFlight) {
    // These ten have no flight, so they show at once: 45 + 10 = 55 while the other five are in the
    // air.
    user.addResource(kWheat, 10, true);
    gain(kWheat, 5);
    stage.run(1);
    EXPECT_THAT(texts(), Contains("55/100"));
    stage.run(1);
    EXPECT_THAT(texts(), Contains("60/100"));
}

TEST_F(Gauges, CountGoodsWhoseArrivalAReconnectHasCancelled) {
    gain(kWheat, 5);
    // Cancels the pending arrival of the five. If they still counted as flying after updateUser(),
    // the bar would end at 46 instead of 51.
    CallerManager::instance()->breakFunc(CallerManager::AllCalls);
    hud().updateUser(user.getUid());
    gain(kWheat, 1);
    stage.run(3);
    EXPECT_THAT(texts(), Contains("51/100"));
}

TEST_F(Gauges, ShowNoMoreThanTheCapacityEvenIfThereIsNone) {
    // The stock may exceed the barn's 50, but text and fill stop at the capacity.
    gain(kMilk, 70);
    stage.run(2);
    EXPECT_THAT(texts(), Contains("50/50"));
    EXPECT_EQ(fillWidth(), 24);
    // A capacity of 0 has to give an empty bar, although no share can be calculated from it.
    user.setBarnCapacity(0);
    hud().getResourceBarController()->sync();
    EXPECT_EQ(fillWidth(), 0);
}

TEST_F(Gauges, TheLaterOneStandsBelowTheOther) {
    gain(kMilk, 1);
    stage.run(0.5f);
    const float top = visible<ResourceBar>().at(0)->getPosition().y;
    gain(kWheat, 1);
    stage.run(0.5f);
    ASSERT_EQ(visible<ResourceBar>().size(), 2u);
    // The list isn't in order of appearance: wheat comes first in it although its bar was opened
    // second.
    EXPECT_EQ(visible<ResourceBar>()[0]->getPosition().y, top - 48);
    EXPECT_EQ(visible<ResourceBar>()[1]->getPosition().y, top);
    // Long enough for both bars to fade, after which wheat alone gets the top place.
    stage.run(4);
    gain(kWheat, 1);
    stage.run(0.5f);
    EXPECT_EQ(visible<ResourceBar>().at(0)->getPosition().y, top);
}
