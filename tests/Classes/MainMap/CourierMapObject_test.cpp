/*
 * Takes the courier through his rounds: waiting for an order, leaving, bringing offers, delivering
 * what was bought and resting. A test gives the user an errand before the load, which decides the
 * state he starts in, and then drives him through the logic, his box or the clock. Walking needs
 * frames, which reaches() and runUntil() supply, whereas the end of his rest is reached with
 * pass(). Sent commands, money and wheat show what each step has cost.
 */
#include "Classes/MainMap/MapObjects/CourierMapObject.h"

#include "Classes/Courier/CourierDialog.h"
#include "Classes/Courier/CourierOfferWindow.h"
#include "Classes/MainMap/MapObjects/CourierBoxMapObject.h"
#include "tests/support/RoadsideFarm.h"

using testing::ElementsAre;
using testing::IsEmpty;

class Courier : public RoadsideFarm {
protected:
    Courier() {
        // He waits at 14, 6 and rests at 10, 6, so the cell alone tells the two apart.
        setTable(&DataHolder::courierSettings, Record{{"artikulId", int{Walker}},
                                                      {"levelMin", 8},
                                                      {"waitX", 14},
                                                      {"waitY", 6},
                                                      {"reposeX", 10},
                                                      {"reposeY", 6},
                                                      {"relaxTime", 60},
                                                      {"relaxCDResetPrice", 2},
                                                      {"relaxCDResetPriceType", 2}});
    }

    static Record offer(int slotId, int count, int price) {
        return {{"slotId", slotId}, {"resourceId", kWheat}, {"count", count}, {"price", price}};
    }
    // With an empty list this is an order whose results are still to come, and a load then finds
    // him away.
    static Record found(const List& offers) { return {{"resourceId", kWheat}, {"results", offers}}; }

    CourierMapObject& loadWith(const Record& errand) {
        // The errand has to be in place before load(), because he is put on the map in the state
        // it describes.
        user.setCourier(errand);
        load();
        return *map.getCourier();
    }
};

TEST_F(Courier, ComesBackWithOffersWhetherTheyAreFoundEarlyOrLate) {
    CourierMapObject& courier = loadWith({});
    // Both rounds use the same courier. In the first the offers arrive before he was seen to be
    // Away, in the second after he has gone out of sight. Dropping the order at the end sends him
    // back to waiting for the next round.
    for (const bool isEarly : {true, false}) {
        ASSERT_TRUE(reaches(courier, CourierMapObject::Waiting));
        ASSERT_TRUE(logic.courierCreteOrder(kWheat));
        if (!isEarly) {
            ASSERT_TRUE(reaches(courier, CourierMapObject::Away));
            EXPECT_FALSE(courier.isVisible());
        }
        user.setCourierOrder(found({offer(1, 2, 10)}));
        ASSERT_TRUE(reaches(courier, CourierMapObject::BringingOffers));
        EXPECT_TRUE(courier.isVisible());
        EXPECT_THAT(shows(courier), testing::StartsWith("run"));
        logic.courierDropOrder();
    }
    EXPECT_THAT(log.messages(), IsEmpty());
}

TEST_F(Courier, FetchesTheVeryOfferAndRestsOnceThereIsRoomForIt) {
    CourierMapObject& courier =
        loadWith({{"order", found({offer(1, 11, 30), offer(2, 11, 40), offer(3, 1, 101)})}});
    ASSERT_TRUE(reaches(courier, CourierMapObject::Waiting));
    // Offers are chosen by slot id: 11 is a count here and matches no slot. Slot 3 costs 101, one
    // more than the player's 100 gold, and leads to the bank. Slot 2 costs 40 and leaves 60.
    EXPECT_FALSE(logic.courierBuyOffer(11));
    EXPECT_FALSE(logic.courierBuyOffer(3));
    EXPECT_TRUE(isOpen("ConfirmGoToBank"));
    ASSERT_TRUE(logic.courierBuyOffer(2));
    EXPECT_EQ(user.getMoneyGold(), 60);
    ASSERT_TRUE(reaches(courier, CourierMapObject::Delivering));
    ASSERT_TRUE(reaches(courier, CourierMapObject::Waiting));

    // The 11 bought don't fit beside the 10 wheat in stock. Taking out a single one makes the
    // room, and 9 + 11 gives 20. The tap that failed leaves the goods in the box and sends no
    // command, as the list below shows.
    map.getCourierBox()->onClick(nullptr);
    EXPECT_EQ(courier.getCurrentState(), CourierMapObject::Waiting) << "the silo is too full";
    user.takeResource(kWheat, 1);
    map.getCourierBox()->onClick(nullptr);
    EXPECT_EQ(user.getResourceCount(kWheat), 20);
    EXPECT_THAT(takeSentCommands(), ElementsAre("courierBuyFoundItem slotId=2", "courierTakeBoughtItem"));

    EXPECT_TRUE(runUntil([&] { return shows(courier).starts_with("repose"); }));
    EXPECT_EQ(cellOf(courier), engine::Point(10, 6));
    // The rest lasts 60 seconds: 59 are still within it, and 2 more make 61.
    pass(59);
    EXPECT_EQ(courier.getCurrentState(), CourierMapObject::Resting);
    pass(2);
    EXPECT_EQ(courier.getCurrentState(), CourierMapObject::Arriving);
}

TEST_F(Courier, ALoadFindsHimRestingOrAway) {
    const CourierMapObject& resting = loadWith({{"relaxTimeout", 1030}});
    EXPECT_EQ(cellOf(resting), engine::Point(10, 6));
    // Waking him early costs the reset price of 2, which leaves 8 of 10 brilliants.
    EXPECT_TRUE(logic.courierWakeUp());
    EXPECT_EQ(resting.getCurrentState(), CourierMapObject::Arriving);
    EXPECT_EQ(user.getMoneyBrilliant(), 8);

    CourierMapObject& away = loadWith({{"order", found({})}});
    EXPECT_FALSE(away.isVisible());
    away.onClick(nullptr);
    EXPECT_FALSE(isOpen("CourierOfferWindow"));
}

TEST_F(Courier, WhatWaitsInHisBoxAfterAStartIsTakenBeforeHeHasWalkedIn) {
    user.takeResource(kWheat, 1);
    const int before = user.getResourceCount(kWheat);
    const CourierMapObject& courier = loadWith({{"bought", offer(2, 1, 10)}});
    ASSERT_EQ(courier.getCurrentState(), CourierMapObject::Arriving);
    // The goods lie in the box from the load on, so they can be taken while he is still Arriving.
    // With nothing left to hand over he goes to his resting place.
    map.getCourierBox()->onClick(nullptr);
    EXPECT_EQ(user.getResourceCount(kWheat), before + 1);
    EXPECT_TRUE(runUntil([&] { return shows(courier).starts_with("repose"); }));
    EXPECT_EQ(cellOf(courier), engine::Point(10, 6));
}

TEST_F(Courier, WithoutHireHisOffersLastAndOthersLeadToItsTerms) {
    loadWith({{"order", found({offer(1, 2, 10)})}});
    CourierDialog::showOfferWindow();
    // The click asks for other offers, which needs a hire. The order must outlast it, or the
    // player would lose the offers already found.
    dynamic_cast<CourierOfferWindow&>(*WindowManager::instance()->lastStackWindow()).onClick(nullptr);
    EXPECT_TRUE(isOpen("CourierHireWindow"));
    EXPECT_TRUE(user.getCourier().order);
}

TEST_F(Courier, HeComesOnceWithALevelUpThatNoLoadFollows) {
    user.changeLevel(4);
    load();
    ASSERT_FALSE(map.getCourier());
    // Goes through a level-up without loading the farm, and gives the courier that is on the map
    // afterwards, or null.
    const auto levelUp = [this](int level) {
        user.changeLevel(level);
        user.addLevelupData(Record{{"newLevel", level}});
        logic.processLevelUp();
        return map.getCourier();
    };
    const CourierMapObject* const courier = levelUp(5);
    EXPECT_TRUE(courier);
    // Comparing the pointers shows that the next level-up keeps the same courier and doesn't put
    // up a second one.
    EXPECT_EQ(levelUp(6), courier);
}

TEST_F(Courier, HisWindowsLastNoLongerThanTheirTime) {
    loadWith({{"relaxTimeout", 1002}});
    CourierDialog::showSelectResourceWindow();
    EXPECT_FALSE(isOpen("CourierSelectResourceWindow")) << "he is not hired";
    CourierDialog::showRestWindow();
    // One second stays short of the end of his rest at 1002, the 3 after it go past it.
    pass(1);
    EXPECT_TRUE(isOpen("CourierRestWindow"));
    pass(3);
    EXPECT_FALSE(isOpen("CourierRestWindow"));
}
