/*
 * Checks how PersonalData takes in partial records, when a player counts as lost, and how
 * compareLevel orders a list. Updates merge into what is there, while the verdict on a player also
 * depends on the server time and the limit held by UserController and on the super friend's uid in
 * DataHolder.
 */
#include "Classes/UserController/UserController.h"
#include "tests/support/GameTables.h"

#include <gmock/gmock.h>

#include <algorithm>

using testing::ElementsAre;

TEST(PersonalData, MergesWhatARecordHolds) {
    PersonalData person(Record{{"uid", 5}, {"name", "Oak\nfield"}, {"type", 4}, {"need_help", 1}});
    person.updateFromData(Record{{"level", 7}});
    EXPECT_EQ(person.getUid(), 5);
    EXPECT_EQ(person.getLevel(), 7);
    // The line break is dropped from the name.
    EXPECT_EQ(person.getName(), "Oakfield");
    EXPECT_EQ(person.getPersonalType(), PersonalTypeNone);
    EXPECT_TRUE(person.needsHelp);
    // When both keys are present, a helpRequests of zero outweighs need_help.
    person.updateFromData(Record{{"need_help", 1}, {"helpRequests", 0}});
    EXPECT_FALSE(person.needsHelp);
    person.setFollowed(true);
    // The type is a set of bits: following adds 2 to the 4 from the record, and clearing the
    // follower bit 4 then leaves 2.
    EXPECT_EQ(person.getType(), 6);
    person.setMyFollower(false);
    EXPECT_EQ(person.getType(), 2);
}

TEST(PersonalData, IsLostAfterALongTimeWithoutALogin) {
    setTable(&DataHolder::superFriendSettings, Record{{"uid", 1}});
    UserController& user = *UserController::instance();
    user.setServerTime(1000);
    const auto isLost = [](int uid, int loginTime) {
        return PersonalData(Record{{"uid", uid}, {"login_time", loginTime}}).isBadPlayer();
    };
    EXPECT_FALSE(isLost(5, 900)) << "no time was set";
    user.setBadPlayerTime(100);
    // The limit itself counts: 1000 - 900 is 100 and lost, 1000 - 901 is 99 and not. A login time
    // of 0 is not taken for a very old login.
    EXPECT_TRUE(isLost(5, 900));
    EXPECT_FALSE(isLost(5, 901));
    EXPECT_FALSE(isLost(5, 0));
    EXPECT_FALSE(isLost(1, 900)) << "the super friend never is";
}

TEST(PersonalData, GoesByLevelBehindTheSuperFriend) {
    setTable(&DataHolder::superFriendSettings, Record{{"uid", 1}});
    std::vector<PersonalData> persons;
    for (const auto& [uid, level] : {std::pair(2, 3), {3, 10}, {1, 1}, {4, 5}}) {
        persons.emplace_back(Record{{"uid", uid}, {"level", level}});
    }
    std::vector<PersonalData*> order;
    // Pointers are collected after the vector is filled, because its growth would leave earlier
    // ones dangling.
    for (PersonalData& person : persons) order.push_back(&person);
    std::sort(order.begin(), order.end(), compareLevel);
    std::vector<int> levels;
    for (const PersonalData* const person : order) levels.push_back(person->getLevel());
    EXPECT_THAT(levels, ElementsAre(1, 10, 5, 3));
}
