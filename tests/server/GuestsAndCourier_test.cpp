/*
 * Checks the visitors of a farm: guests, who come by the clock with orders for goods, and the
 * courier, who is hired, sent to search, and paid for what he finds. Each test settles one or more
 * farms at a chosen level, moves time with pass and gives commands for the latest player. The
 * accessors read the saved farm anew at each call, so a value to compare with must be kept before
 * the command.
 */
#include "tests/server/Village.h"

using server::Currency;

class Callers : public Village {
protected:
    static constexpr int kWheat = 101;

    // The text in more is put into the plan right after the level, so it has to begin with a
    // comma. The level is part of the name, which lets one test settle two farms; the helpers then
    // look at the later one.
    void settle(int level, const std::string& more = "") {
        usePlan(R"({"like": "first", "level": )" + std::to_string(level) + more + "}");
        ann = newPlayer("ann" + std::to_string(level));
    }
    void pass(int seconds) {
        now += seconds;
        game.doWhatIsDue();
    }
    void expectRefused(const char* command, const Members& keys = {}) {
        // Takes the bytes without first doing what is due, so call it after pass and not after
        // moving now by hand.
        const std::string before = bytesOf(ann->uid);
        EXPECT_TRUE(send(ann, command, keys).isSet("data")) << command;
        EXPECT_TRUE(bytesOf(ann->uid) == before) << command;
    }

    server::Farm farm() { return farmOf(ann->uid); }
    Value guests() { return farm().record.at("guests").at("slots"); }
    Value courier() { return farm().record.at("courier"); }

    Player ann;
};

TEST_F(Callers, GuestsComeOneByOneUntilTheRoadIsFullButNotToABeginner) {
    settle(3);
    pass(3600);
    // Two hours bring nobody at level 3, while at level 4 the first guest takes 360 seconds.
    pass(3600);
    EXPECT_EQ(guests().assocSize(), 0);

    settle(4);
    // The third wait adds nobody, because two guests are the limit.
    for (const int expected : {1, 2, 2}) {
        pass(360);
        EXPECT_EQ(guests().assocSize(), expected);
    }
    EXPECT_NE(guests().at("1").at("guestId").intValue(), guests().at("2").at("guestId").intValue());

    send(ann, "dropGuestOrder", {{"slotId", 1}});
    EXPECT_EQ(guests().assocSize(), 1);
    // The dropped guest leaves room, which is filled only after another full wait.
    pass(360);
    EXPECT_EQ(guests().assocSize(), 2);
}

TEST_F(Callers, GuestsBeginToComeWithTheLevelForThem) {
    settle(3);
    game.happen(ann->uid, "levelUp");
    // What is due is done once right after the new level, then a whole wait of 360 seconds
    // follows.
    pass(1);
    pass(360);
    EXPECT_EQ(guests().assocSize(), 1);
}

TEST_F(Callers, AGuestPaysOnceAndOnlyForGoodsThatAreThere) {
    // The farm has 10 wheat. The first order takes 4 and leaves 6, one too few for the 7 of the
    // second.
    settle(4, R"(, "guests": {"slots": {
        "1": {"guestId": 1322, "order": {"resourceId": 101, "count": 4, "price": 20}},
        "2": {"guestId": 1323, "order": {"resourceId": 101, "count": 7, "price": 30}}}})");
    const server::Farm before = farm();
    send(ann, "completeGuestOrder", {{"slotId", 1}});
    EXPECT_EQ(farm().stock(kWheat), 6);
    EXPECT_EQ(farm().money(Currency::Coins), before.money(Currency::Coins) + 20);
    EXPECT_EQ(farm().exp(), before.exp() + 5);
    expectRefused("completeGuestOrder", {{"slotId", 1}});
    expectRefused("dropGuestOrder", {{"slotId", 1}});
    expectRefused("completeGuestOrder", {{"slotId", 2}});
}

TEST_F(Callers, TheCourierDoesEachStepOfAnErrandOnlyInItsTurn) {
    settle(7);
    expectRefused("courierEmploy", {{"employType", 1}});

    settle(8);
    const Members wheat{{"resourceId", kWheat}};
    expectRefused("courierCreateOrder", wheat);
    expectRefused("courierResetRelaxCD");
    // The types are 1 to 3, so these are the values just outside and a negative one.
    for (const int type : {-1, 0, 4}) expectRefused("courierEmploy", {{"employType", type}});
    send(ann, "courierEmploy", {{"employType", 2}});
    // Type 2 hires him for 28800 seconds, which is 8 hours.
    EXPECT_EQ(courier().at("employTimeout").intValue(), now + 28800);
    expectRefused("courierEmploy", {{"employType", 1}});

    expectRefused("courierCreateOrder", {{"resourceId", 111}});
    send(ann, "courierCreateOrder", wheat);
    expectRefused("courierCreateOrder", wheat);
    // The search takes 10 seconds, and until then there is nothing to buy.
    expectRefused("courierBuyFoundItem", {{"slotId", 1}});
    pass(10);
    // The second offer is taken, with its slot read from the offer itself rather than assumed.
    const Value offer = eventIn(ann->messages.back(), "courierJobDone").at("results")[1];
    expectRefused("courierTakeBoughtItem");
    send(ann, "courierBuyFoundItem", {{"slotId", offer.at("slotId")}});
    EXPECT_EQ(farm().money(Currency::Coins), 150 - offer.at("price").intValue());
    // One purchase uses up the errand; the other offers are gone.
    expectRefused("courierBuyFoundItem", {{"slotId", 1}});

    send(ann, "courierTakeBoughtItem");
    EXPECT_EQ(farm().stock(kWheat), 10 + offer.at("count").intValue());
    expectRefused("courierTakeBoughtItem");
    // He has delivered and now rests, so a new order is refused until the rest is cut short.
    expectRefused("courierCreateOrder", wheat);
    send(ann, "courierResetRelaxCD");
    // 10 of the 15 brilliants are spent by now; the offer itself was paid for in coins.
    EXPECT_EQ(farm().money(Currency::Brilliants), 15 - 8 - 2);

    send(ann, "courierCreateOrder", wheat);
    send(ann, "courierDropOrder");
    pass(10);
    EXPECT_FALSE(courier().isSet("order")) << "a search that was called off brings nothing";
}
