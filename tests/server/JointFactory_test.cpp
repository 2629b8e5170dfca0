/*
 * Tests a factory that runs on the work of invited friends and pays its owner when enough has been
 * done. The fixture settles the neighbours, who serve as friends with low uids, and then registers
 * ann with the factory. Tests fill the crew, move time with pass, and judge the result by whether
 * an invitation is accepted, by the brilliants gained, and by the events in ann's last message.
 * Five friends make a full crew.
 */
#include "server/farms/Neighbours.h"
#include "server/storage/Transaction.h"
#include "tests/server/Requests.h"
#include "tests/server/Village.h"

namespace {

class JointFactory : public Village {
protected:
    // The factory is the only object in ann's plan and so has the id 1.
    static constexpr int kFactory = 1;
    static constexpr int kHour = 3600;

    JointFactory() {
        server::settleNeighbours(world);
        ann = joinWithFactory("ann");
    }

    Player join(const std::string& name) {
        Value credentials = device(name);
        // The token ties the farm to a network. A player from newPlayer has none and cannot be
        // invited.
        credentials["fb"]["access_token"] = "the-access-token-of-" + name;
        return logIn(authorize(credentials, "login", registerFarm(credentials)));
    }
    Player joinWithFactory(const std::string& name) {
        // The plan stays in force for later registrations, so tests set one of level 2 before they
        // register a friend.
        usePlan(R"({"level": 19, "objects": {"works": {"artikulId": 60, "x": 40, "y": 16}}})");
        return join(name);
    }
    bool invite(int uid) {
        const Value reply =
            send(ann, "inviteFriendToFabric", {{"objectId", kFactory}, {"friendId", server::keyOf(uid)}});
        return reply.at("data").at("status").intValue() == 1;
    }
    void hireCrew() {
        // In a helper, ASSERT_TRUE leaves only the helper: the test itself goes on after a
        // failure.
        for (int uid = 2; uid <= 6; ++uid) ASSERT_TRUE(invite(uid));
    }
    void pass(int seconds) {
        now += seconds;
        game.doWhatIsDue();
    }
    // Gives the brilliants gained, so 0 means that there was nothing to take.
    int takeReward() {
        const int before = farmOf(ann->uid).money(server::Currency::Brilliants);
        send(ann, "takeFabricProductionReward", {{"objectId", kFactory}});
        return farmOf(ann->uid).money(server::Currency::Brilliants) - before;
    }

    Player ann;
};

}

TEST_F(JointFactory, TakesEachFriendOfALowerLevelOnceWhileThereIsRoom) {
    EXPECT_FALSE(invite(8)) << "of a higher level";
    EXPECT_FALSE(invite(13)) << "without a farm";
    EXPECT_FALSE(invite(ann->uid));
    usePlan(R"({"level": 2, "objects": {}})");
    EXPECT_FALSE(invite(newPlayer("eve")->uid)) << "in no network";
    const int bob = join("bob")->uid;
    for (const int uid : {2, 3, 4, 5}) EXPECT_TRUE(invite(uid));
    // There is still room for a fifth, so this is refused for the repetition alone; 6 is then
    // refused for lack of room.
    EXPECT_FALSE(invite(2));
    EXPECT_TRUE(invite(bob));
    EXPECT_FALSE(invite(6));
}

TEST_F(JointFactory, PaysOnceAlsoAfterTheServerWasOffForDays) {
    hireCrew();
    EXPECT_EQ(takeReward(), 0);
    // One long step, as after a server that was off: the work pays 8 once, however long ago it
    // ended.
    pass(100 * kHour);
    EXPECT_FALSE(invite(2)) << "the reward is in the way";
    EXPECT_EQ(takeReward(), 8);
    EXPECT_EQ(takeReward(), 0);
    // Taking the reward sets the crew free, and after so many hours 2 has long rested.
    EXPECT_TRUE(invite(2));
}

TEST_F(JointFactory, AnAbsentFriendStopsTheWorkAndWhatWasDoneCounts) {
    usePlan(R"({"level": 2, "objects": {}})");
    const int bob = join("bob")->uid;
    // Bob has not played since he registered, so he begins with 10 hours of absence and is gone
    // for too long before the work is done.
    pass(10 * kHour);
    for (const int uid : {2, 3, 4, 5, bob}) ASSERT_TRUE(invite(uid));
    pass(50 * kHour);
    EXPECT_EQ(takeReward(), 0);
    EXPECT_FALSE(invite(bob));

    ASSERT_TRUE(invite(6));
    // The work needs another 6 hours less one second. At one second before that there is no
    // reward, and at the next there is, so the hours before bob left were kept.
    pass(6 * kHour - 2);
    EXPECT_EQ(takeReward(), 0);
    pass(1);
    EXPECT_EQ(takeReward(), 8);
    EXPECT_FALSE(invite(2)) << "he rests";
}

TEST_F(JointFactory, WhoIsMadeToLeaveItWhileThePlayerIsAwayIsNamedLater) {
    hireCrew();
    // Ann is forgotten first, so that the event finds nobody to tell and has to wait for her
    // login.
    game.forget(*ann);
    game.happen(ann->uid, "fabricUsersBecameInactive");
    ann = logIn(ann->pass);
    EXPECT_EQ(eventIn(ann->messages.back(), "fabricUsersLeft").at("userIds").size(), 1);
}

TEST_F(JointFactory, WhoLeavesItWhileThePlayerIsAwayIsNamedOnceAfterHisRecord) {
    for (const bool isServerOn : {true, false}) {
        // Each round needs names of its own to register new farms.
        const std::string round = isServerOn ? "on" : "off";
        ann = joinWithFactory("ann" + round);
        usePlan(R"({"level": 2, "objects": {}})");
        const int bob = join("bob" + round)->uid;
        pass(10 * kHour);
        for (const int uid : {2, 3, 4, 5, bob}) ASSERT_TRUE(invite(uid));
        game.forget(*ann);
        now += 50 * kHour;
        // With the server off nothing notices bob's absence in time, so the login itself has to
        // find it out.
        if (isServerOn) game.doWhatIsDue();

        ann = logIn(ann->pass);
        const Value left = eventIn(ann->messages.back(), "fabricUsersLeft");
        EXPECT_EQ(left.at("objectId").intValue(), kFactory) << round;
        EXPECT_EQ(left.at("userIds").at(server::keyOf(bob)).intValue(), bob) << round;
        EXPECT_EQ(left.at("userIds").size(), 1) << round;
        EXPECT_EQ(left.at("wasRunning").intValue(), 1) << round;
        EXPECT_TRUE(eventIn(ann->messages.back(), "fabricUsersBecameInactive").isUndef()) << round;
        // A second login must not name him again.
        ann = logIn(ann->pass);
        EXPECT_TRUE(eventIn(ann->messages.back(), "fabricUsersLeft").isUndef()) << round;
    }
}
