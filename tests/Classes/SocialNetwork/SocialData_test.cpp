#include "Classes/SocialNetwork/SocialData.h"

#include "tests/support/GameTables.h"

#include <gmock/gmock.h>

using kssocial::SocialNetwork;
using testing::ElementsAre;
using testing::Pair;

TEST(SocialData, KeepsTheIdsOfNetworksWithFriends) {
    const SocialData ids(Record{{"fb", 123}, {"gc", "G:7"}, {"gp", "x"}, {"mob", "y"}});
    EXPECT_THAT(ids.getSocIds(),
                ElementsAre(Pair(SocialNetwork::Facebook, "123"), Pair(SocialNetwork::GameCenter, "G:7")));
}
