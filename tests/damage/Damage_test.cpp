// The sanitizers are the judges here. bench/damage.cpp goes through all damages; these are those that once
// did harm, and a few of the others.
#include "tests/damage/DeafGame.h"
#include "tests/damage/Story.h"

#include <gmock/gmock.h>

#include <cstdio>
#include <set>
#include <sstream>
#include <string>
#include <vector>

// Each name must be spelled exactly as the damage is, since it is looked up as a whole.
static const std::set<std::string> kOnceHarmful = {
    "newOrder.slotId Huge",          "newTrain.boxes.* HugeId",  "tryFortuneGame.tm WrongKind",
    "userInfo.train.boxes.* HugeId", "userInfo.orders.* HugeId",
};

TEST(Story, TheServerSendsEveryEvent) {
    std::set<std::string> names;
    // Several samples may share a name; one of each is enough here.
    for (const Sample& sample : playStory()) names.insert(sample.name);
    std::istringstream codes(
        "levelUp userInfo newOrder newGuest courierJobDone statisticUpdate newTrain trainBoxFriendDone "
        "marketItemSold resourceDrop friendHelpedMeWithTree newLogin serverStop chestDrop newRain dailyBonus "
        "expChange moneyChange ratingChange ratingWeekScore ratingEggChange ratingEggWeekScore artikulDrop "
        "updateObject newFortune removeFortune newFortuneSuperGame newFortuneRewards bankReward "
        "updateIngoingWishes updateOutgoingWishes collectionItemDrop newCollectionItemGift "
        "newCollectionThank userFollow userUnfollow fabricProductionStopped fabricProductionIsFinished "
        "fabricUsersBecameInactive videoBonus");
    for (std::string code; codes >> code;) EXPECT_TRUE(names.contains(code)) << code;
}

TEST(Damage, HarmsNoGame) {
    // Trying every damage is left to the bench, so this takes each 151st. A stride that is prime
    // moves through the kinds of damage instead of meeting the same one again and again.
    constexpr int stride = 151;
    const std::vector<Sample> samples = playStory();
    // One game takes all the damages in turn, so what an earlier one left behind is still there
    // for the next.
    DeafGame game;
    std::set<std::string> untried = kOnceHarmful;
    int count = 0;
    for (const Sample& sample : samples) {
        for (const Damage& damage : sample.damages) {
            // The count goes up for every damage, tried or not, so the choice by stride does not
            // depend on the list of harmful ones.
            if (++count % stride != 0 && !untried.contains(damage.name)) continue;
            untried.erase(damage.name);
            // Printed before the attempt: if the process dies, the last name is the one that did
            // it.
            std::fprintf(stderr, "%s\n", damage.name.c_str());
            if (!sample.login.isUndef()) game.tell(sample.login);
            game.tell(damage.doneTo(sample.message));
            game.use(damage.name, sample.downloads);
        }
    }
    // A name still left here matches no damage of the story, and would otherwise go untested
    // unnoticed.
    EXPECT_THAT(untried, testing::IsEmpty());
}
