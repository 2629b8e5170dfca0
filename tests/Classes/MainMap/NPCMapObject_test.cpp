/*
 * Follows guests from their arrival through the wait near the spot to the served order. An order
 * added to the user puts a guest on the map, who walks in if the farm is already loaded, or stands
 * there waiting if the farm loads afterwards. Serving goes through the logic, which changes the
 * stock, sends the command and lets the guest go.
 */
#include "Classes/MainMap/MapObjects/NPCMapObject.h"

#include "Classes/Dialog/Dialog.h"
#include "tests/support/RoadsideFarm.h"

#include <set>

using testing::ElementsAre;
using testing::IsEmpty;

class Guests : public RoadsideFarm {
protected:
    // He offers 20 coins for so much wheat.
    NPCMapObject* announce(int slotId, int count = 4) {
        const Record order{{"resourceId", kWheat}, {"count", count}, {"price", 20}};
        user.addGuest(Record{{"slotId", slotId}, {"guest", Record{{"guestId", 5}, {"order", order}}}});
        return map.getGuestBySlotId(slotId);
    }
};

TEST_F(Guests, OneWalksInWaitsNearTheSpotAndLeavesWhenHeIsServed) {
    load();
    NPCMapObject& guest = *announce(1);
    EXPECT_EQ(cellOf(guest), engine::Point(30, 6));
    guest.onClick(nullptr);
    EXPECT_FALSE(isOpen("Dialog"));

    ASSERT_TRUE(reaches(guest, NPCMapObject::Waiting));
    std::set<std::string> shown;
    // Runs for 20 seconds, long enough for the three idle looks to turn up, and checks at each
    // step that he keeps within 2 cells.
    for (int i = 0; i < 200; ++i) {
        stage.run(0.1f);
        shown.insert(shows(guest));
        ASSERT_LE(cellOf(guest).distance(kSpot), 2);
    }
    EXPECT_THAT(shown, testing::IsSupersetOf({"idle_1", "idle_2", "idle_3"}));

    // The id is read now because the guest's object is gone by the time it is looked up.
    const int id = guest.getObjectId();
    EXPECT_TRUE(logic.acceptGuestOrder(1));
    EXPECT_EQ(shows(guest), "happy");
    // His slot is free at once, though his object stays on the map until he has left.
    EXPECT_EQ(map.getGuestBySlotId(1), nullptr);
    EXPECT_EQ(user.getResourceCount(kWheat), 6);
    EXPECT_THAT(takeSentCommands(), ElementsAre("completeGuestOrder slotId=1"));
    EXPECT_TRUE(runUntil([&] { return !map.haveObjectInContainer(id); }));
    EXPECT_EQ(user.getMapObjectDataForObjectId(id), nullptr);
    EXPECT_THAT(log.messages(), IsEmpty());
}

TEST_F(Guests, ThoseOfALoadStandAtTheSpotHoweverManyTheyAre) {
    for (int slotId = 1; slotId <= 5; ++slotId) announce(slotId);
    load();
    for (int slotId = 1; slotId <= 5; ++slotId) {
        const NPCMapObject& guest = *map.getGuestBySlotId(slotId);
        EXPECT_EQ(guest.getCurrentState(), NPCMapObject::Waiting);
        EXPECT_LE(cellOf(guest).distance(kSpot), 2);
    }
}

TEST_F(Guests, OneWhoseWayIsBrokenStillGetsThere) {
    load(26);
    const NPCMapObject& guest = *announce(1);
    ASSERT_TRUE(reaches(guest, NPCMapObject::Waiting));
    EXPECT_LE(cellOf(guest).distance(kSpot), 2);
}

TEST_F(Guests, AnOrderIsNeitherServedTwiceNorPaidWithoutTheGoods) {
    load();
    // The store holds 10 wheat, so an order for 11 can't be met.
    announce(1, 11);
    Dialog::serveGuest(1);
    stage.run(5);
    EXPECT_EQ(user.getMoneyGold(), 100);
    EXPECT_THAT(takeSentCommands(), IsEmpty());

    // The order outlives its figure: the first call still takes 4 of the 10 wheat, and the second
    // finds no order and just logs.
    map.removeObjectFromMap(announce(2));
    logic.acceptGuestOrder(2);
    logic.acceptGuestOrder(2);
    EXPECT_EQ(user.getResourceCount(kWheat), 6);
    EXPECT_THAT(log.messages(), ElementsAre("guest oredr not found"));
}
