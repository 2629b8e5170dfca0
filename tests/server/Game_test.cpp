/*
 * Plays players against a game server and compares what they are told with what is stored. A test
 * registers or logs in a player, lets him give commands through send or, where the envelope itself
 * matters, through game.receive, then reads the replies in his messages and the saved farm through
 * farmOf or bytesOf. Time is the variable now, which stands still unless a test moves it. Commands
 * carry a uniqid of the form time;counter, and several tests turn on whether the server has met
 * one before.
 */
#include "tests/server/Village.h"
#include "tests/support/Damage.h"

#include <set>

static const Members oneWheat = {{"resourceId", 101}, {"count", 1}};

using Logins = Village;

TEST_F(Logins, TheRecordHasNoneOfTheServersNotes) {
    const Value record = eventIn(newPlayer("ann")->messages.at(0), "userInfo");
    EXPECT_EQ(record.at("serverTime").intValue(), now);
    EXPECT_GT(record.at("objects").size(), 0);
    EXPECT_FALSE(record.isSet("notes"));
}

TEST_F(Logins, MoveTheLetterboxOfAnOldFarmIfItsNewPlaceIsFree) {
    // The plan puts nothing at x 39, so finding 152 there shows that it was moved, while 154 still
    // has the planned 32.
    usePlan(R"({"like": "first", "objects": {
        "newspaper": {"x": 35}, "courier's box": {"x": 32}, "flowers": {"artikulId": 73, "x": 29, "y": 8}}})");
    // An artikulId that is missing from the record reads as 0 here and so fails the comparisons.
    std::map<int, int> places;
    const Value record = eventIn(newPlayer("ann")->messages.at(0), "userInfo");
    for (const Value& object : server::elementsOf(record.at("objects")))
        places[object.at("artikulId").intValue()] = object.at("x").intValue();
    EXPECT_EQ(places[152], 39);
    EXPECT_EQ(places[154], 32);
}

TEST_F(Logins, OnePlayersKeyOpensNoOtherFarm) {
    const Player ann = newPlayer("ann");
    const Player eve = newPlayer("eve");
    for (const char* stolen : {"cid", "eid", "key"}) {
        // One field is ann's and the other two stay eve's, so a pass must be refused unless all
        // three belong together.
        const Player attempt = logIn(eve->pass, {{stolen, ann->pass.at(stolen)}});
        ASSERT_EQ(attempt->messages.size(), 1u);
        EXPECT_FALSE(eventIn(attempt->messages[0], "passEnded").isUndef());
        EXPECT_TRUE(attempt->isClosed);
    }
    EXPECT_FALSE(ann->isClosed || eve->isClosed);
}

TEST_F(Logins, ASecondDeviceEndsTheFirstWhoseCommandsNoLongerCount) {
    const Player first = newPlayer("ann");
    const Player second = logIn(authorize(device("ann"), "login", first->uid));
    EXPECT_FALSE(eventIn(first->messages.back(), "newLogin").isUndef());
    EXPECT_TRUE(first->isClosed);

    // Uses the connection that has just been closed, like a command that was already on its way.
    game.receive(first, Members{{"rc", "setUserName"}, {"name", "Late"}});
    EXPECT_EQ(first->messages.back().at("rs").toStr(), "0");
    EXPECT_EQ(farmOf(first->uid).record.at("name").toStr(), "");
    // The old connection is forgotten after the new one has taken over, which must not put the
    // second device out of the game.
    game.forget(*first);
    send(second, "getMyInfo");
}

TEST_F(Logins, AReturningClientGetsTheConfirmationsThatItMissed) {
    const Player ann = newPlayer("ann");
    const std::string then = std::to_string(now);
    for (int i = 0; i < 11; ++i) send(ann, "buyResource", oneWheat);

    now += 130;
    const std::string later = std::to_string(now);
    // The purchases had the counters 1 to 11 and this login has 12. The client names 8 as the last
    // answer it got, so 9, 10 and 11 are repeated before the login's own. The 8 comes with the
    // later time although the purchases carry the earlier one.
    const Player again = logIn(ann->pass, {{"uniqid", later + ";12"}, {"reconnectUniqid", later + ";8"}});
    std::vector<std::string> confirmed;
    for (const Value& message : again->messages) confirmed.push_back(message.at("uniqid").toStr());
    EXPECT_THAT(confirmed, testing::ElementsAre(then + ";9", then + ";10", then + ";11", later + ";12"));
    // 10 at the start and 11 bought: the repeated confirmations buy nothing again.
    EXPECT_EQ(eventIn(again->messages.back(), "userInfo").at("resources").at("101").intValue(), 21);
    // Coming back with the same pass is a reconnection, not a second device.
    EXPECT_TRUE(eventIn(ann->messages.back(), "newLogin").isUndef());
}

TEST_F(Logins, RecentConfirmationsComeAgainAlsoFromBeforeTheLastThatArrived) {
    const Player ann = newPlayer("ann");
    const std::string then = std::to_string(now);
    for (int i = 0; i < 3; ++i) send(ann, "buyResource", oneWheat);

    // The client says that it has 3, yet 1 and 2 are sent again, because no time has passed. After
    // the 130 seconds of the test above, only what follows the named number comes.
    const Player again = logIn(ann->pass, {{"uniqid", then + ";4"}, {"reconnectUniqid", then + ";3"}});
    std::vector<std::string> confirmed;
    for (const Value& message : again->messages) confirmed.push_back(message.at("uniqid").toStr());
    EXPECT_THAT(confirmed, testing::IsSupersetOf({then + ";1", then + ";2", then + ";4"}));
}

TEST_F(Logins, ACommandCountsOnceButANewStartMayUseItsNumberAgain) {
    const Player ann = newPlayer("ann");
    send(ann, "buyResource", oneWheat);
    // The clock stands still and the numbering starts over with the new connection, so this is the
    // same uniqid under the same pass: 10 + 1 wheat, not 10 + 2.
    send(logIn(ann->pass), "buyResource", oneWheat);
    EXPECT_EQ(farmOf(ann->uid).stock(101), 11);

    const Value newPass = authorize(device("ann"), "login", ann->uid);
    // A newly authorised pass starts a new memory of numbers, so the same uniqid buys again.
    send(logIn(newPass), "buyResource", oneWheat);
    EXPECT_EQ(farmOf(ann->uid).stock(101), 12);

    // Unless it is the same game, which has only been authorised anew.
    send(logIn(authorize(device("ann"), "login", ann->uid), {{"formerKeys", newPass}}), "buyResource",
         oneWheat);
    EXPECT_EQ(farmOf(ann->uid).stock(101), 12);
    const Value unknown = Members{{"cid", "1"}, {"eid", ann->uid}, {"key", "1"}};
    EXPECT_EQ(logIn(newPass, {{"formerKeys", unknown}})->messages.back().at("rs").toStr(), "0");
}

TEST_F(Logins, ADamagedEnvelopeIsAnsweredAndPaidForInFull) {
    const Value pass = newPlayer("ann")->pass;
    Value login = loginRequest(pass, "1;1");
    login["reconnectUniqid"] = "1;0";
    const Value purchase = Members{{"rc", "buyResource"}, {"sq", "buyResource"},   {"uniqid", "1;2"},
                                   {"resourceId", 101},   {"sendServerTime", now}, {"count", 1}};
    const server::Farm before = farmOf(pass.at("eid").intValue());
    for (const Value& request : {login, purchase}) {
        std::set<std::string> known;
        for (const Damage& damage : damagesOf(request, request.at("rc").toStr(), known)) {
            SCOPED_TRACE(damage.name);
            // Each damage gets a fresh login, as the one before may have cost the player his
            // connection. Clearing the messages makes sure that the last one answers the damaged
            // request.
            const Player ann = logIn(pass);
            ann->messages.clear();
            game.receive(ann, damage.doneTo(request));
            ASSERT_FALSE(ann->messages.empty());
            EXPECT_NE(ann->messages.back().at("err").toStr(), "Internal error");
        }
    }
    const server::Farm after = farmOf(before.uid());
    // Some damaged purchases must still succeed, or the sum below would only compare 0 with 0.
    EXPECT_GT(after.stock(101), before.stock(101));
    // One wheat costs one brilliant, so however many were bought, the two differences must agree.
    EXPECT_EQ(after.stock(101) - before.stock(101),
              before.money(server::Currency::Brilliants) - after.money(server::Currency::Brilliants));
}

TEST_F(Logins, WhatCantBeSavedIsNotConfirmedAndTouchesNoFarm) {
    const Player ann = newPlayer("ann");
    const Player bob = newPlayer("bob");
    const std::string annBefore = bytesOf(ann->uid);
    server::Database other(home.path / "farms.db");
    // Only the row with the highest uid, bob's, refuses to be written. FAIL leaves earlier changes
    // of the transaction in place, so it is up to the server to undo what it did to ann's farm.
    other.run("CREATE TRIGGER full BEFORE UPDATE ON farms WHEN NEW.uid = (SELECT max(uid) FROM farms) "
              "BEGIN SELECT RAISE(FAIL, 'the disk is full'); END");

    const Value follow = Members{{"rc", "followUser"}, {"userId", bob->uid}, {"uniqid", "1;1"}};
    game.receive(ann, follow);
    EXPECT_EQ(ann->messages.back().at("rs").toStr(), "0");
    EXPECT_EQ(bytesOf(ann->uid), annBefore);
    // Still just the answer to his login: he is not told of a follower who was not saved.
    EXPECT_EQ(bob->messages.size(), 1u);

    other.run("DROP TRIGGER full");
    // The same uniqid as before. Had the failed attempt been remembered as done, bob would hear
    // nothing now.
    game.receive(logIn(ann->pass), follow);
    EXPECT_FALSE(eventIn(bob->messages.back(), "userFollow").isUndef());
}

TEST_F(Logins, AFullDiskIsNamedAndLeavesEverythingAsItWas) {
    const Player ann = newPlayer("ann");
    // SQLite keeps this limit per connection, so it has to be set on the server's own and not on a
    // second one.
    server::Transaction(world).database.run("PRAGMA max_page_count = 1"); // no more than it has
    std::string before;
    int counter = 0;
    // Free room in the existing pages may take some purchases first. The bytes are read anew
    // before each, so in the end they show the farm just before the one that failed. The bound
    // ends the loop should the disk never fill.
    do {
        before = bytesOf(ann->uid);
        game.receive(ann, Members{{"rc", "buyResource"},
                                  {"uniqid", std::to_string(++counter) + std::string(50, ';')},
                                  {"resourceId", 101},
                                  {"count", 1}});
    } while (ann->messages.back().at("rs").intValue() == 1 && counter < 10'000);
    EXPECT_EQ(ann->messages.back().at("err").toStr(), "ERROR_DISK_FULL");
    EXPECT_EQ(bytesOf(ann->uid), before);

    server::Transaction(world).database.run("PRAGMA max_page_count = 1000000");
    EXPECT_EQ(logIn(ann->pass)->messages.back().at("rs").intValue(), 1);
}
