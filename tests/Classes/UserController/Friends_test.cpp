/*
 * Checks how UserController finds, stores, sorts and forgets the people a player knows. A social
 * network supplies ids, the controller posts them to a content server from another thread, and the
 * signed reply is worked through on the main thread, after which the listener hears of it. Here
 * the Java side is faked and the server is a local one that replies with whatever players holds.
 * Tests of the whole path must therefore set players before asking and call awaitNews before they
 * look at results, while others hand data directly to the controller.
 */
#include "Classes/AchievementController/AchievementController.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/Network/AuthAsynkParams.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "NQ/NQMD5.h"
#include "NQ/NQSettings.h"
#include "NQ/ThreadManager/ThreadManager.h"
#include "SocialSDK/KSSocial.h"
#include "tests/support/Eventually.h"
#include "tests/support/FakeJava.h"
#include "tests/support/HttpServer.h"
#include "tests/support/Player.h"
#include "tests/support/SentCommands.h"
#include "tests/support/StateListener.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <set>
#include <utility>

using kssocial::SocialNetwork;
using testing::ElementsAre;
using testing::IsEmpty;

// Builds a body as the controller expects it: the MD5 of the content as 32 lower-case hex digits,
// directly followed by the serialized content.
static std::string signedReply(const NQ::NQAmfCpp& players) {
    const std::string content = players.serializeAmf();
    return md5(content) + content;
}

class FriendsTest : public testing::Test {
protected:
    static constexpr int Player = 7; // see setPlayer
    static constexpr int SuperFriend = 1;

    FriendsTest() {
        // The table has to be filled before addSuperFriend reads it. Level 99 puts the super
        // friend at the head of the friends list, which is sorted by falling level.
        setTable(&DataHolder::superFriendSettings, Record{{"uid", SuperFriend}, {"level", 99}});
        setPlayer(5);
        user.addSuperFriend();
        // Sends the controller's requests to the local server. All members exist by the time this
        // body runs, so the url is known.
        NQ::NQSettings::instance()->setString(server.url(""), "CONTENT_URL");
    }

    // Enters a person as if the server had sent the record. The type decides whether it counts as
    // a friend.
    void add(Record record, _PersonalType type = PersonalTypeFriend) {
        user.updatePersonalData(record, type);
    }

    // Runs what other threads have done, until the listeners hear of it. Empty when they never do.
    std::vector<std::string> awaitNews() {
        std::vector<std::string> news;
        eventually([&] {
            // Results from other threads wait for the main thread, which is this one. Without the
            // run loop they would stay queued and no listener would be called.
            ThreadManager::instance()->mainThreadRunloop();
            news = listener.take();
            return !news.empty();
        });
        return news;
    }

    // Needs at least one request to have arrived, since back() of an empty list is undefined. Call
    // it after awaitNews.
    NQ::NQAmfCpp lastQuestion() const {
        const std::string body = server.requests().back().body;
        NQ::NQAmfCpp question;
        question.decode(body.data(), static_cast<int>(body.size()));
        return question;
    }

    static std::vector<int> uids(const std::vector<PersonalData*>& persons) {
        std::vector<int> uids;
        for (const PersonalData* const person : persons) uids.push_back(person->getUid());
        return uids;
    }

    std::set<int> loggedIn{1, 2};   // Facebook and Twitter
    std::vector<int> asked;         // networks, for the ids of friends
    std::vector<int> askedForUsers; // and for their records
    TestFolders folders;
    // The login answer is looked up at the time of the call, so a test can change loggedIn
    // halfway. The other two methods just note the network and deliver nothing; a test plays the
    // network's answer itself through onFriendsIdsSuccess or onUsersSuccess.
    FakeJava java{{{"com/kestronet/kssocial/KSSocialCpp.isLoggedIn(I)Z",
                    [this](int network) { return loggedIn.contains(network); }},
                   {"com/kestronet/kssocial/KSSocialCpp.getFriendsIds(I)V",
                    [this](int network) {
                        asked.push_back(network);
                        return true;
                    }},
                   {"com/kestronet/kssocial/KSSocialCpp.getUsers(ILjava/util/List;)V", [this](int network) {
                        askedForUsers.push_back(network);
                        return true;
                    }}}};
    NQ::NQAmfCpp players;
    // The reply is built when a request comes in, from what players holds then. The server is
    // declared after players so that it is gone before players is destroyed.
    HttpServer server{
        [this](const HttpRequest&) { return HttpServer::reply("200 OK", signedReply(players)); }};
    UserController& user = *UserController::instance();
    StateListener listener;
};

// Follows one reply from the network's ids to the friends list, the league table and the cache on
// disk. The third record has no uid and is skipped.
TEST_F(FriendsTest, AreFoundThroughTheirNetworkAndRemembered) {
    players = List{Record{{"uid", 20}, {"level", 9}, {"rating", 300}, {"socialid", Record{{"fb", "a"}}}},
                   Record{{"uid", 21}, {"name", "Oak\nfield"}, {"type", 2}, {"exp", 50}, {"rating", 200}},
                   Record{{"level", 3}}};
    auto& league =
        LeagueUtils::instance()->getVariables(RatingType::Week).getLeaguesMap()[LeagueType::Friends];
    // Person 20 starts in the league with a rating of 100. The reply must update that entry to 300
    // and add 21, not list 20 twice.
    league.push_back(LeagueUtils::createLeagueUserData(20, 100, LeagueType::Friends));
    user.onFriendsIdsSuccess(SocialNetwork::Facebook, {"a", "b"});
    EXPECT_THAT(awaitNews(), ElementsAre("friends 0"));

    EXPECT_EQ(server.requests()[0].firstLine, "POST /proj/pub/friends_info.php?md5 HTTP/1.1\r");
    EXPECT_EQ(lastQuestion().dump(),
              NQ::NQAmfCpp(Record{{"request", Record{{"fb", List{"a", "b"}}}}}).dump());
    EXPECT_THAT(uids(user.getFriendsList()), ElementsAre(SuperFriend, 20, 21));
    // After the reply the network is also asked for its own records of these users.
    EXPECT_THAT(askedForUsers, ElementsAre(1));
    ASSERT_EQ(league.size(), 2u);
    EXPECT_EQ(league[0].rating, 300);
    EXPECT_EQ(league[1].name, "Oakfield");

    // A fresh controller knows these people from the saved cache alone. Network ids, the friend
    // mark and the cleaned name survive; type and exp are not restored and read as 0.
    UserController nextRun;
    const PersonalData& first = *nextRun.getFriendByUid("20");
    const PersonalData& second = *nextRun.getFriendByUid("21");
    EXPECT_EQ(first.getSocial().getSocIds().at(SocialNetwork::Facebook), "a");
    EXPECT_TRUE(first.getIsFriend());
    EXPECT_EQ(second.getName(), "Oakfield");
    EXPECT_EQ(second.getType(), 0);
    EXPECT_EQ(second.getExp(), 0);
}

TEST_F(FriendsTest, ComeBackFromAnOldCache) {
    // The cache is keyed by uid, and the network ids in it by the network's number, 1 for
    // Facebook. The saved type 2 would mean followed, but it is not taken over.
    const Record saved{{"uid", 5},  {"level", 12},       {"name", "Oakfield"},
                       {"type", 2}, {"personalType", 0}, {"social", Record{{"socIds", Record{{"1", "f5"}}}}}};
    ASSERT_TRUE(NQ::NQAmfCpp(Record{{"5", saved}}).save(folders.writable + "Friends.amf"));
    UserController nextRun;
    const PersonalData* const person = nextRun.getFriendByUid("5");
    ASSERT_NE(person, nullptr);
    EXPECT_EQ(person->getLevel(), 12);
    EXPECT_TRUE(person->getIsFriend());
    EXPECT_FALSE(person->isFollowed());
    EXPECT_THAT(person->getSocial().getSocIds(), ElementsAre(std::pair(SocialNetwork::Facebook, "f5")));
}

// A reply counts only with status 200, a matching hash and some content. The sound reply comes
// last, to show that the refusals before it were not due to the setup.
TEST_F(FriendsTest, DamagedRepliesAreDropped) {
    const std::string good = signedReply(List{Record{{"uid", 20}}});
    std::string upperCase = good;
    // The hash is compared letter by letter, so the right digits in upper case are still refused.
    std::transform(upperCase.begin(), upperCase.begin() + 32, upperCase.begin(), ::toupper);
    std::string reply;
    const HttpServer content([&reply](const HttpRequest&) { return reply; });
    const auto isAccepted = [&](const std::string& status, const std::string& body) {
        reply = HttpServer::reply(status, body);
        auto* const task = new Task;
        // Both halves of the job run here in this thread, first the request and then its
        // completion, so the listener can be read at once without awaitNews.
        user.sendFriendsInThread(task, {content.url(), "question", SocialNetwork::Facebook});
        task->complete();
        return !listener.take().empty();
    };
    EXPECT_FALSE(isAccepted("200 OK", upperCase));
    EXPECT_FALSE(isAccepted("200 OK", good + "x"));
    // The hash is right for an empty content, but there is nothing in it to read.
    EXPECT_FALSE(isAccepted("200 OK", md5("")));
    EXPECT_FALSE(isAccepted("200 OK", ""));
    EXPECT_FALSE(isAccepted("500 Internal Server Error", good));
    EXPECT_TRUE(isAccepted("200 OK", good));
}

// A new friends list clears out friends who have no reason left to be kept. Reasons to stay are
// being in the list just received, being followed or a follower, being on screen, not being a
// friend in the first place, or having an id that a network confirms or may still confirm.
TEST_F(FriendsTest, AreForgottenWhenNobodyVouchesForThem) {
    const auto hasId = [](const char* network, const char* id) { return Record{{network, id}}; };
    add({{"uid", 20}});
    add({{"uid", 21}, {"type", 2}});
    add({{"uid", 22}, {"socialid", hasId("fb", "a")}});
    add({{"uid", 23}, {"socialid", hasId("fb", "b")}});
    add({{"uid", 24}, {"socialid", hasId("tw", "c")}});
    add({{"uid", 25}, {"socialid", hasId("zr", "d")}});
    add({{"uid", 26}});
    add({{"uid", 27}}, PersonalTypeNone);
    add({{"uid", 28}, {"type", 4}});
    user.setUid(26); // whose farm is on screen
    user.onUsersSuccess(SocialNetwork::Facebook, {{1, "a"}});
    const auto known = [this] {
        std::vector<int> found;
        for (int uid = 20; uid <= 31; ++uid) {
            if (user.getFriendByUid(std::to_string(uid))) found.push_back(uid);
        }
        return found;
    };
    // Enters after download and hash check, so the content goes in unsigned.
    const auto receive = [this](const NQ::NQAmfCpp& list, SocialNetwork network) {
        user.processFriendsResult(true, list.serializeAmf(), network);
    };
    // An empty list and an error record say nothing about who is a friend, so neither may remove
    // anybody.
    receive(List{}, SocialNetwork::Facebook);
    receive(Record{{"error", "busy"}}, SocialNetwork::Facebook);
    EXPECT_THAT(known(), ElementsAre(20, 21, 22, 23, 24, 25, 26, 27, 28));

    user.onUsersSuccess(SocialNetwork::Facebook, {{1, "a"}});
    receive(List{Record{{"uid", 30}, {"socialid", hasId("fb", "e")}}}, SocialNetwork::Facebook);
    // Gone are 20, who has no network id, 23, whose id Facebook did not name, and 25, whose
    // network is not logged in. Person 22 is confirmed by the id a.
    EXPECT_THAT(known(), ElementsAre(21, 22, 24, 26, 27, 28, 30)) << "Twitter has not told its friends yet";
    EXPECT_TRUE(user.getSelfPersData() && user.getFriendByUid("1"));

    receive(List{Record{{"uid", 31}}}, SocialNetwork::Twitter);
    EXPECT_THAT(known(), ElementsAre(21, 22, 24, 26, 27, 28, 30, 31)) << "Facebook was asked for 30 anew";
    // Now both networks have answered. Facebook names just e, which keeps 30 and drops 22, and
    // Twitter names nobody, which drops 24.
    user.onUsersSuccess(SocialNetwork::Facebook, {{1, "e"}});
    user.onUsersSuccess(SocialNetwork::Twitter, {});
    receive(List{Record{{"uid", 31}}}, SocialNetwork::Twitter);
    EXPECT_THAT(known(), ElementsAre(21, 26, 27, 28, 30, 31));
}

// The networks are asked for ids, while followed people are asked for by uid at the content
// server. With nobody followed, that second request is left out.
TEST_F(FriendsTest, AreAskedForInEveryNetwork) {
    user.requestFriends();
    EXPECT_THAT(asked, ElementsAre(1, 2));
    add({{"uid", SuperFriend}, {"type", 2}});
    add({{"uid", 20}, {"level", 1}, {"type", 2}}, PersonalTypeNone);
    add({{"uid", 21}, {"level", 2}, {"type", 2}}, PersonalTypeNone);
    add({{"uid", 22}});
    loggedIn = {4, 9};
    user.requestFriends();
    // The networks are asked in an order of the controller's own, not by number: 9 comes before 4.
    EXPECT_THAT(asked, ElementsAre(1, 2, 9, 4));
    awaitNews();
    EXPECT_EQ(server.requests().size(), 1u) << "nobody was followed the first time";
    // Person 22 is not followed and the super friend is left out although followed. The rest go
    // out as text, higher level first.
    EXPECT_EQ(lastQuestion().dump(), NQ::NQAmfCpp(Record{{"request_uids", List{"21", "20"}}}).dump());
}

TEST_F(FriendsTest, AreAskedForOnceAFarmHasLoaded) {
    // Loads a farm and lets the delayed work run. Taking asked with exchange empties it, so the
    // next check sees new requests alone.
    const auto load = [this](bool isUserFarm) {
        user.setIsUserFarm(isUserFarm);
        user.setMapObjects(List{Record{{"id", 1}}}, false);
        EXPECT_THAT(std::exchange(asked, {}), IsEmpty()) << "the map comes first";
        CallerManager::instance()->tick(0.1f);
        CallerManager::instance()->tick(0); // what has come due runs with the next frame
        EXPECT_THAT(std::exchange(asked, {}), ElementsAre(1, 2));
    };
    // The first level of this one is reached as soon as anybody looks.
    setTable(&DataHolder::achievementsCategories, Record{{"1", Record{{"id", 1}}}});
    setTable(&DataHolder::achievements, Record{{"1", Record{{"category", 1},
                                                            {"condition", Record{{"choice", "ORDER_DONE"}}},
                                                            {"levels", List{Record{{"value", 0}}}}}}});
    AchievementController& awards = *AchievementController::instance();
    // The controller reads the achievement tables here, so they have to be filled first.
    awards.initController();
    load(false);
    EXPECT_EQ(awards.getAch(0).getLevel(), 0) << "that is a friend's farm";
    load(true);
    EXPECT_EQ(awards.getAch(0).getLevel(), 1);
    EXPECT_THAT(awaitNews(), ElementsAre("login times"));
    // Loading two farms led to a single request to the content server.
    EXPECT_EQ(server.requests().size(), 1u);
}

// The type is a set of flags: 2 for people the player follows, 4 for those who follow the player,
// 6 for both. Person 22 has just the 4 and so is a follower but not in the friends list.
TEST_F(FriendsTest, AreListedByWhatTheyAreToThePlayer) {
    user.setServerTime(1000);
    user.setBadPlayerTime(100);
    user.parsePersonalInfo(Record{{"a", Record{{"uid", 20}, {"level", 3}, {"type", 2}}},
                                  {"b", Record{{"uid", 21}, {"level", 9}, {"type", 6}}},
                                  {"c", Record{{"uid", 22}, {"type", 4}}},
                                  {"d", Record{{"uid", 23}, {"type", 2}, {"login_time", 1}}},
                                  {"e", Record{{"uid", Player}, {"type", 6}}}},
                           PersonalTypeFollower);
    add({{"uid", 24}, {"level", 5}});
    EXPECT_THAT(uids(user.getFriendsList()), ElementsAre(SuperFriend, 21, 24, 20));
    EXPECT_THAT(uids(user.getFollowersList()), ElementsAre(21, 22));
    EXPECT_THAT(uids(user.getBadPlayersList()), ElementsAre(23));
    // Four records carry the flag 2: 20, 21, 23 and the player's own.
    EXPECT_EQ(user.getFollowedCount(), 4);
}

TEST_F(FriendsTest, TheirLoginTimesAreCheckedOnceAMinute) {
    add({{"uid", 20}, {"socialid", Record{{"fb", "a"}}}});
    add({{"uid", 21}, {"login_time", 5}, {"socialid", Record{{"fb", "b"}}}});
    // Login times come as text. The word soon is no number, so 21 keeps the 5 it had, and 99 is
    // unknown and passed over.
    players =
        List{Record{{"uid", "20"}, {"login_time", "900"}}, Record{{"uid", "21"}, {"login_time", "soon"}},
             Record{{"uid", "99"}, {"login_time", "900"}}};
    user.checkFriendsLoginTimeOnServer();
    EXPECT_THAT(awaitNews(), ElementsAre("login times"));
    EXPECT_EQ(lastQuestion().at("request").at("fb").size(), 2);
    EXPECT_EQ(user.getFriendByUid("20")->getLoginTime(), 900);
    EXPECT_EQ(user.getFriendByUid("21")->getLoginTime(), 5);

    user.checkFriendsLoginTimeOnServer(); // as each time a map was loaded
    awaitNews();
    for (int minute = 0; minute < 5; ++minute) {
        // Twenty-two steps of 3 seconds make 66, a little over a minute, which leaves room for due
        // calls to wait for the next frame. Five rounds add up to 330 seconds, still short of a
        // sixth minute.
        for (int i = 0; i < 22; ++i) CallerManager::instance()->tick(3);
        awaitNews();
    }
    // Two direct checks and five timed ones. If the second call had started a timer of its own
    // next to the first, there would be more.
    EXPECT_EQ(server.requests().size(), 7u);
}

// Each entry in the settings is a number of friends that unlocks a slot, and -1 means that no step
// is left, or that there are no settings.
TEST_F(FriendsTest, UnlockMarketSlots) {
    EXPECT_EQ(user.getFriendsCountForNextMarketSlot(), -1);
    setTable(&DataHolder::marketSettings,
             Record{{"slotUsingFriends", List{Record{{"friendsCnt", 3}}, Record{{"friendsCnt", 5}},
                                              Record{{"friendsCnt", 10}}}}});
    user.setMarketSlots(6);
    EXPECT_EQ(user.getFriendsCountForNextMarketSlot(), 3);
    // Unlocking with 5 friends adds one slot, 6 + 1 = 7, and passes the step for 3 as well, so the
    // next one needs 10.
    user.getMarketSlotUsingFriends(5);
    EXPECT_THAT(takeSentCommands(), ElementsAre("getMarketSlotUsingFriends"));
    EXPECT_EQ(user.getMarketSlots(), 7);
    EXPECT_EQ(user.getFriendsCountForNextMarketSlot(), 10);
    user.getMarketSlotUsingFriends(10);
    EXPECT_EQ(user.getFriendsCountForNextMarketSlot(), -1);
}
