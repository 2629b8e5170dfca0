/*
 * Follows the neighbours whom the server settles as they befriend the players. They act when
 * passMinutes moves the clock and lets the game do what is due, so a test asks for something,
 * waits and then reads the farm. One test covers following back and helping with a tree, the other
 * invitations that bring in newcomers.
 */
#include "server/farms/Neighbours.h"

#include "Classes/GameData/ById.h"
#include "server/rules/Views.h"
#include "server/services/Social.h"
#include "server/storage/Transaction.h"
#include "tests/server/Village.h"

using testing::AnyOf;
using testing::ElementsAre;

class Neighbours : public Village {
protected:
    enum Uid { granny = 1, poppy = 4, fergus = 7, tobias = 13, ned = 15 };

    Neighbours() {
        server::settleNeighbours(world);
        // The three trees come first in the plan, which makes object 3 the last of them.
        usePlan(R"({"level": 7, "objects": {"trees": {"artikulId": 61, "columns": 3, "percentDone": 100},
            "barn": {"artikulId": 331}, "silo": {"artikulId": 341}}})");
    }

    void passMinutes(int minutes) {
        now += minutes * 60;
        game.doWhatIsDue();
    }
    auto followersOf(int uid) { return readIds(farmOf(uid).notes().at("followers")); }
    bool hasFarm(int uid) { return server::Transaction(world).hasFarm(uid); }
};

TEST_F(Neighbours, MostFollowBackAfterAWhileAndThenWaterTrees) {
    const Player ann = newPlayer("ann");
    for (const int uid : {poppy, fergus}) send(ann, "followUser", {{"userId", uid}});
    passMinutes(1);
    EXPECT_THAT(followersOf(ann->uid), ElementsAre(granny)) << "she is everybody's friend";
    passMinutes(20);
    // Fergus was followed too, but he isn't one of those who follow back.
    EXPECT_THAT(followersOf(ann->uid), ElementsAre(granny, poppy));

    send(ann, "harvestProduction", {{"objects", Elements{Members{{"id", 3}, {"slot", 1}}}}});
    send(ann, "helpMeWithTree", {{"objectId", 3}});
    EXPECT_EQ(server::profileOf(farmOf(ann->uid)).at("helpRequests").intValue(), 1);
    passMinutes(30);
    EXPECT_THAT(farmOf(ann->uid).object(3).record.at("helped").at("uid").intValue(), AnyOf(granny, poppy));
    EXPECT_EQ(server::profileOf(farmOf(ann->uid)).at("helpRequests").intValue(), 0);
}

TEST_F(Neighbours, SomeNewcomersAcceptAnInvitation) {
    const std::string token = "the-access-token-of-the-player-ann";
    Value credentials = device("ann");
    credentials["fb"]["access_token"] = token;
    const int ann = registerFarm(credentials);
    // The token names the sender. No player has this one, so nobody has moved in after 21 minutes.
    server::deliverInvitation(world, "the-access-token-of-nobody-at-all neighbour-13");
    passMinutes(21);
    EXPECT_FALSE(hasFarm(tobias));

    // The right token invites two newcomers, and the last word names none. Tobias comes after a
    // while, Ned stays away, and `stranger` doesn't spoil the rest.
    server::deliverInvitation(world, token + " neighbour-13 neighbour-15 stranger");
    EXPECT_FALSE(hasFarm(tobias));
    passMinutes(21);
    EXPECT_THAT(followersOf(ann), ElementsAre(granny, tobias));
    EXPECT_FALSE(hasFarm(ned));
}
