/*
 * Checks how social ids are read from a record and how update merges a second record into them.
 */
#include "Classes/SocialNetwork/SocialData.h"

#include "tests/support/GameTables.h"

#include <gmock/gmock.h>

using kssocial::SocialNetwork;
using testing::ElementsAre;
using testing::Pair;

TEST(SocialData, KeepsTheIdsOfNetworksWithFriends) {
    // The number 123 comes back as text, and the ids under "gp" and "mob" are dropped.
    const SocialData ids(Record{{"fb", 123}, {"gc", "G:7"}, {"gp", "x"}, {"mob", "y"}});
    EXPECT_THAT(ids.getSocIds(),
                ElementsAre(Pair(SocialNetwork::Facebook, "123"), Pair(SocialNetwork::GameCenter, "G:7")));
}

TEST(SocialData, AnUpdateKeepsWhatItDoesNotName) {
    SocialData ids(Record{{"fb", "old"}, {"zr", "old"}});
    ids.update(Record{{"tw", ""}, {"zr", "new"}});
    EXPECT_EQ(ids.getSocialId(SocialNetwork::Facebook), "old");
    EXPECT_EQ(ids.getSocialId(SocialNetwork::Pelmora), "new");
    EXPECT_EQ(ids.getSocialId(SocialNetwork::MyQuorvo), "");
    EXPECT_FALSE(ids.haveSocialId(SocialNetwork::MyQuorvo));
    // The list passes although MyQuorvo alone fails, so one match is enough; an empty list has
    // none.
    EXPECT_TRUE(ids.haveSocialId({SocialNetwork::MyQuorvo, SocialNetwork::Twitter}));
    EXPECT_FALSE(ids.haveSocialId(std::vector<SocialNetwork>()));
}
