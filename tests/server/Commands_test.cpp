/*
 * Plays farms through the server's commands as a client would and checks what is left of them. A
 * test first chooses a plan if it needs one, since the plan shapes the farm that a newly
 * registered player gets, then sends commands and reads the result back from the reply, from the
 * farm itself or from the last message to a player. A refused command shows in that nothing has
 * changed. Commands and Friends are aliases of one fixture and only give the tests two suite
 * names; the Friends tests call the server's functions directly as well.
 */
#include "server/farms/Neighbours.h"
#include "server/rules/Refusal.h"
#include "server/services/Social.h"
#include "tests/server/Village.h"

#include <climits>

using server::Currency;
using server::Farm;

using Commands = Village;

// The plan decides why some cases fail: expansion 403 is owned already, and 401 costs a resource
// 177, of which this farm has none. The counts 1 << 29 and INT_MAX are there for the arithmetic:
// at a price of 4, the first makes 2^31, one more than an int can hold.
TEST_F(Commands, OneThatCantBeTrueIsConfirmedLoggedAndChangesNothing) {
    usePlan(R"({"like": "first", "level": 6, "expansions": {"403": 1}, "resources": {"178": 9, "179": 9}})");
    const Player ann = newPlayer("ann");
    const std::string before = bytesOf(ann->uid);
    const std::pair<const char*, Members> cases[] = {
        {"flyToTheMoon", {}},
        {"buyResource", {{"resourceId", 101}, {"count", 0}}},
        {"buyResource", {{"resourceId", 101}, {"count", -5}}},
        {"buyResource", {{"resourceId", 101}, {"count", 16}}},
        {"buyResource", {{"resourceId", 171}, {"count", 1 << 29}}},
        {"buyResource", {{"resourceId", 171}, {"count", INT_MAX}}},
        {"buyResource", {{"resourceId", 9999}, {"count", 1}}},
        {"buyResource", {{"resourceId", Elements{101}}, {"count", "many"}}},
        {"buyExpansion", {{"expansionId", 401}}},
        {"buyExpansion", {{"expansionId", 403}}},
        {"buyExpansion", {{"expansionId", 25}}},
        {"enableEnvironmentFlag", {{"flag", "rain"}}},
        {"setUserName", {{"name", std::string(100'000, 'x')}}},
        {"followUser", {{"userId", ann->uid}}},
        {"followUser", {{"userId", "77777"}}},
        {"unfollowUser", {{"userId", "77777"}}},
        {"getUserInfo", {{"uid", "77777"}}},
    };
    // All cases run on the same farm. As each has to leave the bytes as they were, `before` is
    // taken once and holds for the next case too.
    for (const auto& [command, keys] : cases) {
        // The dump is cut to 200 characters because one of the names is 100,000 characters long.
        SCOPED_TRACE(command + Value(keys).dump().substr(0, 200));
        // The capture has to begin before the command is sent and end before the farm is compared,
        // so that it holds the log of this command alone.
        testing::internal::CaptureStderr();
        send(ann, command, keys);
        EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr(command));
        // Compared inside EXPECT_TRUE, so that a failure does not print two whole farms in bytes.
        EXPECT_TRUE(bytesOf(ann->uid) == before);
    }
}

// The name mixes both kinds of quotes, letters of more than one byte and a piece of SQL. It has to
// come back unchanged, which it would not if it were pasted into a statement or cut at a quote.
TEST_F(Commands, ThePlayersOwnMattersAreKept) {
    const Player ann = newPlayer("ann");
    const std::string name = "Ann's \"Ферма\"'); DROP TABLE farms; --";
    send(ann, "setUserName", {{"name", name}});
    send(ann, "checkTutorialStep", {{"step", 43}});
    send(ann, "enableEnvironmentFlag", {{"flag", "nightEnabled"}});
    send(ann, "buyResource", {{"resourceId", 181}, {"count", 3}});

    // Read through getMyInfo and not from the farm, so what the client is told is tested along
    // with what is kept. Three of 181 were bought and 4 are there, so one was there before;
    // rainEnabled shows that setting one flag leaves the other alone.
    const Value record = send(ann, "getMyInfo").at("user");
    EXPECT_EQ(record.at("name").toStr(), name);
    EXPECT_EQ(record.at("tutorialStep").intValue(), 43);
    EXPECT_EQ(record.at("environment").at("nightEnabled").intValue(), 1);
    EXPECT_EQ(record.at("environment").at("rainEnabled").intValue(), 0);
    EXPECT_EQ(record.at("resources").at("181").intValue(), 4);
    EXPECT_EQ(record.at("money").at("2").intValue(), 0);
}

// The silo is raised twice and ends as 342, while the barn is planned as 340 and has to stay so.
// Of 174 and 176 one each is used up, 2 to 1 and 9 to 8.
TEST_F(Commands, AStorageGrowsForItsGoodsUpToItsLastLevel) {
    usePlan(R"({"like": "first", "resources": {"171": 99, "172": 99, "173": 99, "174": 2, "175": 9, "176": 9},
                "objects": {"barn": {"artikulId": 340}}})");
    const Player ann = newPlayer("ann");
    std::map<std::string, int> idByUse;
    // The farm has a name because in a range-for, before C++23, a temporary farm would be
    // destroyed ahead of the first pass.
    Farm before = farmOf(ann->uid);
    for (const server::FarmObject& object : before.objects())
        idByUse[object.typeInfo("use").toStr()] = object.record.at("id").intValue();
    for (const char* const use : {"silo", "silo", "barn"})
        send(ann, "upgradeObject", {{"objectId", idByUse.at(use)}});

    Farm farm = farmOf(ann->uid);
    EXPECT_EQ(farm.object(idByUse["silo"]).record.at("artikulId").intValue(), 342);
    EXPECT_EQ(farm.object(idByUse["barn"]).record.at("artikulId").intValue(), 340);
    EXPECT_EQ(farm.stock(174), 1);
    EXPECT_EQ(farm.stock(176), 8);
    // Asks for exactly what is missing to 75, so it holds whatever the silo contains already, and
    // fails if the second upgrade did not bring that much room.
    EXPECT_TRUE(farm.hasRoomFor({{101, 75 - farm.stored("silo")}}));
}

// Area 401 is asked for twice but paid for once: 177 falls from 9 to 8 and the statistic stands at
// 1. Area 402 is refused at level 6 and must leave no trace in the expansions.
TEST_F(Commands, LandIsBoughtOnceAndFromItsLevelOn) {
    usePlan(R"({"like": "first", "level": 6, "resources": {"177": 9, "178": 9, "179": 9}})");
    const Player ann = newPlayer("ann");
    for (const int area : {401, 401, 402}) send(ann, "buyExpansion", {{"expansionId", area}});

    const Farm farm = farmOf(ann->uid);
    EXPECT_EQ(server::goodsOf(farm.record.at("expansions")), (server::Goods{{401, 1}}));
    EXPECT_EQ(farm.stock(177), 8);
    EXPECT_EQ(farm.record.at("statistics").at("FARM_EXPAND").at("value").at("0").intValue(), 1);
}

TEST_F(Commands, ObjectsAreMovedAndPutAwayAsFarAsTheCatalogueAllows) {
    const Player ann = newPlayer("ann");
    // Finds ids by kind, since a plan's objects get theirs when the farm is built. The first match
    // in the farm's order counts, and 0 means that there is none.
    const auto idOfFirst = [&](int artikulId) {
        Farm farm = farmOf(ann->uid);
        for (const server::FarmObject& object : farm.objects()) {
            if (object.record.at("artikulId").intValue() == artikulId)
                return object.record.at("id").intValue();
        }
        return 0;
    };
    const int bed = idOfFirst(25);
    const int fence = idOfFirst(71);
    const int stump = idOfFirst(197);
    send(ann, "moveObject", {{"objectId", bed}, {"x", 46}, {"y", 20}, {"rotate", 1}});
    // This move leaves the map and is refused as a whole: x stays 46 and the rotation of the move
    // before stays too, though this one asks for 0.
    send(ann, "moveObject", {{"objectId", bed}, {"x", -1}, {"y", 20}, {"rotate", 0}});
    send(ann, "moveObject", {{"objectId", stump}, {"x", 46}, {"y", 18}, {"rotate", 0}});
    // The second try for the fence finds it gone from the farm, so the storage holds one of 71 and
    // not two. The bed may not be put away and is still found below.
    for (const int id : {fence, fence, bed}) send(ann, "moveObjectToStorage", {{"objectId", id}});
    for (const int id : {fence + 1, stump}) send(ann, "removeObject", {{"objectId", id}});

    Farm farm = farmOf(ann->uid);
    EXPECT_EQ(farm.object(bed).record.at("x").intValue(), 46);
    EXPECT_EQ(farm.object(bed).record.at("flags").intValue(), 1);
    EXPECT_EQ(farm.object(stump).record.at("x").intValue(), 44);
    // Looking up an id that is no longer on the farm throws a Refusal, which is how both the
    // stored and the removed object are recognised.
    EXPECT_THROW(farm.object(fence), server::Refusal);
    EXPECT_THROW(farm.object(fence + 1), server::Refusal);
    EXPECT_EQ(server::goodsOf(farm.record.at("artikulStorage")), (server::Goods{{71, 1}}));
}

// The type is a sum of two bits as seen by the viewer: 2 when he follows the other, 4 when the
// other follows him. When both follow, each sees 6; once Ann stops, she sees Bob as 4 and he sees
// her as 2.
TEST_F(Commands, FollowingShowsOnBothFarms) {
    const Player ann = newPlayer("ann");
    const Player bob = newPlayer("bob");
    const auto typeOf = [this](const Player& other, const Player& viewer) {
        const Value record = send(viewer, "getMyInfo").at("user");
        return record.at("friends").at(std::to_string(other->uid)).at("type").intValue();
    };

    send(ann, "followUser", {{"userId", std::to_string(bob->uid)}});
    const Value follower = eventIn(bob->messages.back(), "userFollow").at("user");
    EXPECT_EQ(follower.at("uid").intValue(), ann->uid);
    EXPECT_EQ(follower.at("type").intValue(), 4);
    EXPECT_EQ(typeOf(bob, ann), 2);

    send(bob, "followUser", {{"userId", std::to_string(ann->uid)}});
    EXPECT_EQ(typeOf(bob, ann), 6);

    send(ann, "unfollowUser", {{"userId", std::to_string(bob->uid)}});
    // Both events are looked for in the same last message, so they have to arrive together.
    EXPECT_EQ(eventIn(bob->messages.back(), "userUnfollow").at("userId").intValue(), ann->uid);
    EXPECT_EQ(eventIn(bob->messages.back(), "statisticUpdate").at("value").toStr(), "0");
    EXPECT_EQ(typeOf(bob, ann), 4);
    EXPECT_EQ(typeOf(ann, bob), 2);
}

// A farm takes at most 1000 followers, and a record that has more already is cut to 1000 when it
// is sent.
TEST_F(Commands, NobodyIsFollowedByMoreThanHisRecordCanBring) {
    const Player ann = newPlayer("ann"), bob = newPlayer("bob");
    const auto followersOf = [this](int uid) { return farmOf(uid).notes().at("followers").size(); };
    // Makes 1100 farms with the uids 5001 to 6100, all copies of Bob's record, so that the
    // followers entered below are farms that exist.
    server::Database(home.path / "farms.db")
        .run("WITH RECURSIVE ids(id) AS (VALUES(5001) UNION ALL SELECT id + 1 FROM ids WHERE id < 6100) "
             "INSERT INTO farms SELECT id, 0, record FROM ids, farms WHERE uid = ?",
             {bob->uid});
    // Writes the followers straight into the notes, past followUser and its limit. Uids start at
    // 5001 each time, so a second call with a higher count keeps the earlier ones and adds the
    // rest.
    const auto letFollow = [&](int count) {
        server::Transaction transaction(world);
        for (int i = 1; i <= count; ++i)
            transaction.farm(ann->uid).notes()["followers"][std::to_string(5000 + i)] = true;
        transaction.commit();
    };

    letFollow(999);
    // Bob is number 1000 and still gets in; Eve would be number 1001 and does not.
    send(bob, "followUser", {{"userId", ann->uid}});
    send(newPlayer("eve"), "followUser", {{"userId", ann->uid}});
    EXPECT_EQ(followersOf(ann->uid), 1000);

    letFollow(1100); // an older server let them
    const Value record = eventIn(logIn(ann->pass)->messages.back(), "userInfo");
    EXPECT_EQ(record.at("friends").size(), 1000);
}

TEST_F(Commands, AVisitorSeesTheFarmButNotThePurse) {
    const Player ann = newPlayer("ann");
    const Value view = send(newPlayer("bob"), "getUserInfo", {{"uid", std::to_string(ann->uid)}}).at("user");
    EXPECT_EQ(view.at("uid").intValue(), ann->uid);
    EXPECT_EQ(view.at("objects").size(), farmOf(ann->uid).record.at("objects").size());
    EXPECT_EQ(view.at("guestData").at("storages").at("silo").intValue(), 10);
    EXPECT_EQ(view.at("guestData").at("storages").at("barn").intValue(), 4);
    // The keys must be missing altogether; an empty value would fail here too.
    for (const char* key : {"money", "resources", "notes"}) EXPECT_FALSE(view.isSet(key)) << key;
}

using Friends = Village;

// Three of the ids asked for exist, yet two profiles come back: a neighbour named both by uid and
// by network id is listed once. Unknown and unreadable ids are passed over without spoiling the
// rest.
TEST_F(Friends, AreFoundByUidAndByTheirIdsInANetwork) {
    server::settleNeighbours(world);
    const Value profiles = server::friendsInfo(
        world, Members{{"request_uids", Elements{"3", "77777", "x"}},
                       {"request", Members{{"tw", Elements{"neighbour-2", "neighbour-3", "nobody"}}}}});
    ASSERT_EQ(profiles.size(), 2);
    EXPECT_EQ(profiles[0].at("name").toStr(), "Mabel");
    EXPECT_EQ(profiles[0].at("socialid").at("tw").toStr(), "neighbour-2");
    EXPECT_STREQ(profiles[1].at("login_time").getConstCharWithoutConversion(), std::to_string(now).c_str());
    EXPECT_FALSE(profiles[1].isSet("type"));

    const Value none = server::friendsInfo(world, Members{{"request", Value()}});
    EXPECT_TRUE(none.isArray() && none.empty());
}

// After 100 days without a login the neighbour's login time is brought up to now, and his next due
// time lies ahead, so he is not due again at once.
TEST_F(Friends, NeighboursNeverBecomeLostPlayers) {
    server::settleNeighbours(world);
    now += 100 * 24 * 3600;
    game.doWhatIsDue();
    EXPECT_EQ(farmOf(7).record.at("login_time").intValue(), now);
    EXPECT_GT(farmOf(7).dueAt(), now);
}

// Only the first call counts. The second has another action, and the third names Ann's uid but
// comes with Eve's device, so the time stays that of 60 seconds ago.
TEST_F(Friends, TheTimeOfAWallPostComesWithTheNextAuthorisation) {
    const int uid = registerFarm(device("ann"));
    server::publish(world, Members{{"action", "stream.post"}, {"auth", device("ann")}});
    now += 60;
    server::publish(world, Members{{"action", "?"}, {"auth", device("ann")}});
    server::publish(world, Members{{"action", "stream.post"}, {"auth", device("eve")}, {"uid", uid}});
    EXPECT_EQ(authorize(device("ann"), "login", uid).at("user").at("post_time").intValue(), now - 60);
}
