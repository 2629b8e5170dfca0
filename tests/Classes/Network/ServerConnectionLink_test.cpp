/*
 * Runs ServerConnection against a real server on the loopback address and checks logins,
 * resending, the fall back from socket to HTTP, reconnects and giving up. Peer notes the commands
 * it gets over either transport and confirms them, which lets a test compare what left the client,
 * in what order and with which ids. A test usually logs in, queues commands, moves the game's time
 * on with pass, and waits for the actual traffic with await or settle. Peer's record is written by
 * its servers' handlers and read by the test, so it is guarded by a mutex.
 */
#include "Classes/Alerts/Alerts.h"
#include "Classes/Alerts/SilenceAlert.h"
#include "Classes/LoadingScreen/LoadingScreen.h"
#include "NQ/UniqData/NQUniqData.h"
#include "tests/Classes/Network/LinkTest.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/HttpServer.h"

#include <gmock/gmock.h>

using NQ::NQAmfCpp;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// Nothing is expected to listen on port 1, so a connection there is refused instead of hanging.
static const std::string kClosedUrl = "http://127.0.0.1:1/";

// A game server that confirms every command except "openChest", over either transport.
class Peer {
public:
    std::string port() const { return socket_.port(); }
    std::string url() const { return http_.url(); }
    // Hands out a copy made under the lock, so a test can walk through it while handlers go on
    // adding commands.
    std::vector<NQAmfCpp> commands() const {
        const std::lock_guard lock(mutex_);
        return commands_;
    }
    std::vector<std::string> names() const {
        std::vector<std::string> found;
        for (const NQAmfCpp& command : commands()) found.push_back(command.at("rc").toStr());
        return found;
    }

    // Both are used by handlers and tests without the mutex and therefore have to be atomic.
    std::atomic<int> polls = 0;
    std::atomic<bool> holdsPolls = false;

private:
    std::string answer(const NQAmfCpp& command) {
        const std::lock_guard lock(mutex_);
        commands_.push_back(command);
        // The command is on record by now, but an empty answer writes nothing to either transport,
        // so the client goes on waiting for its confirmation.
        if (command.at("rc").toStr() == "openChest") return "";
        // The uniqid is sent back as it came, since that is how the client finds the command being
        // confirmed.
        return framed({{"rs", 1}, {"uniqid", command.at("uniqid")}, {"sq", command.at("sq")}});
    }

    void serveSocket(LoopbackServer::Stream& client) {
        while (const auto command = readFrame(client)) client << answer(*command) << std::flush;
    }

    std::string serveHttp(const HttpRequest& request) {
        if (request.firstLine.starts_with("GET")) return HttpServer::reply("200 OK", "");
        // A POST without a body is a poll. It is counted before it is held, so a test can see that
        // one has arrived while it is still unanswered.
        if (request.body.empty()) {
            ++polls;
            eventually([this] { return !holdsPolls; });
            // Empties the store as it takes the text, so a confirmation goes out with one poll and
            // not again with the next.
            return HttpServer::reply("200 OK", std::exchange(forNextPoll_, ""));
        }
        const NQAmfCpp posted = decoded(request.body);
        // A post carries either one command or several under "requests"; in the first case the
        // loop below finds a size of 0 and does nothing.
        if (!posted.isSet("requests")) forNextPoll_ += answer(posted);
        for (int i = 0; i < posted.at("requests").size(); ++i)
            forNextPoll_ += answer(posted.at("requests")[i]);
        return HttpServer::reply("200 OK", "");
    }

    mutable std::mutex mutex_;
    std::vector<NQAmfCpp> commands_;
    std::string forNextPoll_;
    // The servers are declared after the data that their handlers use, so they start later than it
    // and are destroyed before it.
    LoopbackServer socket_{std::bind_front(&Peer::serveSocket, this)};
    HttpServer http_{std::bind_front(&Peer::serveHttp, this)};
};

class ServerLinkTest : public LinkTest {
protected:
    // Both secret values contain the word "secret", which lets a later test search a log for
    // either of them at once.
    ServerLinkTest() { keys = Record{{"cid", "c1d-secret"}, {"eid", 12}, {"key", "k3y-secret"}}; }

    void logIn() {
        connect(peer.port(), peer.url());
        finishLogin();
    }

    Peer peer;
};

TEST_F(ServerLinkTest, LogsInOverTheSocketAndSendsWhatFollows) {
    server.takeResourceDrop(); // before there is a link: never sent
    // Throws away the command queued above, so the login is the first thing that the peer gets.
    server.cleanupBuffers();
    logIn();
    server.buyResource(5, 3);
    server.completeTrain();
    EXPECT_FALSE(server.isIdle());
    pass(0.6f);
    ASSERT_TRUE(await([&] { return server.isIdle(); }));

    ASSERT_THAT(peer.names(), ElementsAre("auth", "buyResource", "completeTrain"));
    // The uniqid joins the server's time, 500, and a running number, which is 1 because the
    // discarded command came first. The whole dump is compared, so a member added to the login has
    // to be added here too; note that eid travels as text.
    const Record login{{"rc", "auth"},          {"sq", "authRequest"},
                       {"lang", "en"},          {"cid", "c1d-secret"},
                       {"eid", "12"},           {"key", "k3y-secret"},
                       {"uniqid", "500;1"},     {"p", 2},
                       {"sendServerTime", 500}, {"v", NQUniqData::instance()->gameVersion()}};
    EXPECT_EQ(peer.commands()[0].dump(), NQAmfCpp(login).dump());
    EXPECT_EQ(peer.commands()[2].at("p").intValue(), 2);
    EXPECT_FALSE(drops(30));
    settle();
    EXPECT_EQ(server.getTransportType(), TransportTypeSocket);
    // As long as the socket serves, no HTTP poll may run beside it.
    EXPECT_EQ(peer.polls, 0);
}

TEST_F(ServerLinkTest, TellsOfTheRightTimeAfterASleepButNotAsOfALogin) {
    logIn();
    server.setLockExpMoneyResourcesServerUpdate(true); // the record has come
    server.catchUp();
    ASSERT_TRUE(sendsAll());
    EXPECT_EQ(sleepsCaughtUp, 1);
    // The count is still the one from logIn: the answer after catchUp is reported as a sleep made
    // good, not as another login.
    EXPECT_EQ(loginsAnswered, 1);
}

TEST_F(ServerLinkTest, TheLoginLeavesBeforeWhatWasDoneWhileItWasAwaited) {
    logIn();
    server.disconnect();
    server.connectToHost({"127.0.0.1", peer.port(), 3.6, ""}, {}, false);
    ASSERT_TRUE(await([&] { return server.getIsConnectedToTovan(); }));
    // Queued on an open link 2 seconds before the login is, and still the second "auth" has to
    // overtake it.
    server.harvestProduction(1, 0);
    pass(2);
    server.authOutput(keys);
    ASSERT_TRUE(sendsAll());
    EXPECT_THAT(peer.names(), ElementsAre("auth", "auth", "harvestProduction", "getMyInfo"));
}

TEST_F(ServerLinkTest, WhatWasDoneLastIsToldBeforeTheGameIsLeft) {
    logIn();
    server.startProduction(1, 30, 1);
    // No time passes between these calls, so the command would still be queued when the link ends
    // if this didn't push it out.
    server.sendEverything();
    server.leave();
    EXPECT_FALSE(server.getIsConnectedToTovan());
    EXPECT_THAT(peer.names(), ElementsAre("auth", "startProduction"));
}

TEST_F(ServerLinkTest, WhatWasLostLeavesAgainInTurnAlsoWithNewKeysButOnlyForTheSameFarm) {
    logIn();
    std::string sown;
    // First the keys stay the same, then just the key changes, and at last the eid too, which
    // means another farm.
    for (const Record& renewed : {Record{}, {{"key", "n3w-secret"}}, {{"key", "0ther"}, {"eid", 13}}}) {
        // The peer's record grows over the rounds, so this is the index at which the present
        // round's login will stand.
        const std::size_t before = peer.commands().size();
        server.disconnect();
        server.startProduction(1, 30, 1);
        server.getUserInfo(2); // nobody waits for him any more
        pass(0.6f);
        for (const auto& [key, value] : renewed) keys[key] = value;
        connect(peer.port(), peer.url());
        ASSERT_TRUE(await([&] { return server.getIsConnectedToTovan(); }));
        server.startProduction(2, 30, 1);
        finishLogin();
        server.startProduction(3, 30, 1);
        ASSERT_TRUE(sendsAll());

        const NQAmfCpp login = peer.commands()[before];
        EXPECT_EQ(login.at("rc").toStr(), "auth");
        // The former key is named only when a new one is used for the same eid; in the other two
        // rounds this adds a lone space.
        sown += login.at("formerKeys").at("key").toStr() + ' ';
        for (std::size_t i = before; i < peer.commands().size(); ++i) {
            const NQAmfCpp command = peer.commands()[i];
            if (command.at("rc").toStr() == "startProduction")
                sown += command.at("objects")[0].at("id").toStr();
        }
        sown += ' ';
    }
    // Rounds one and two resend production 1, done while the link was down, ahead of 2 and 3. In
    // the third the farm is another, so 1 is forgotten, and the missing former key leaves two
    // spaces in a row.
    EXPECT_EQ(sown, " 123 k3y-secret 123  23 ");
}

TEST_F(ServerLinkTest, FallsBackToHttpWhenTheSocketsTimeIsUp) {
    setTable(&DataHolder::settings, Record{{"unconfirmedMessageReconnectTime", 4}});
    connect(kClosedPort, peer.url());
    awaitRefusal();
    // A refused socket doesn't bring HTTP in at once: after 3.4 seconds the client is still
    // without a link, and the 0.3 that follow take it past the limit.
    pass(3.4f);
    settle();
    EXPECT_FALSE(server.getIsConnectedToTovan());
    pass(0.3f);
    finishLogin();
    EXPECT_EQ(server.getTransportType(), TransportTypeHttp);

    server.buyResource(5, 3);
    pass(0.6f);
    ASSERT_TRUE(await([&] { return server.isIdle(); }));
    // The peer never confirms this one. The setting of 4 seconds counts double over HTTP, so the
    // link holds for 8 and is dropped in the 4 after that.
    server.openChest();
    EXPECT_FALSE(drops(8)) << "HTTP has twice the time";
    EXPECT_TRUE(drops(4));
}

TEST_F(ServerLinkTest, APollOutlivesTheLinkThatBeganIt) {
    connect(kClosedPort, peer.url(), 0);
    pass(0.1f);
    finishLogin();
    peer.holdsPolls = true;
    const int before = peer.polls;
    // The poll that raises the count is being held, so the link is ended while a request is under
    // way.
    ASSERT_TRUE(await([&] { return peer.polls > before; }));
    server.disconnect();
    settle();
    const int last = peer.polls;
    peer.holdsPolls = false;
    // Gives the late answer time to arrive, and then a new poll time to show itself, which would
    // be one begun for a link that no longer exists.
    settle();
    settle();
    EXPECT_EQ(peer.polls, last);
}

TEST_F(ServerLinkTest, SilentAttemptsDoNotPutTheFallBackOff) {
    for (int attempt = 0; attempt < 2; ++attempt) {
        // The limit is 6 seconds and each attempt gets 3.1. Neither reaches it alone, but the 6.2
        // together do, so the limit must run from the first attempt.
        connect(kClosedPort, peer.url(), 6, true);
        awaitRefusal();
        pass(3.1f);
    }
    finishLogin();
}

TEST_F(ServerLinkTest, AConnectDuringAnotherStillGetsItsFallBack) {
    connect(kClosedPort, kClosedUrl);
    // Takes away the calls scheduled so far, so the second connect has to arrange a fall back of
    // its own, and to its own address, as the first one leads nowhere.
    CallerManager::instance()->breakFunc(CallerManager::AllCalls);
    connect(kClosedPort, peer.url());
    pass(3.7f);
    finishLogin();
}

TEST_F(ServerLinkTest, AConnectDuringAnotherGetsThatOnesLink) {
    // The later caller takes over the attempt under way, and the callback given here must not be
    // called any more.
    server.connectToHost({"127.0.0.1", peer.port(), 3.6, ""}, [](bool) { ADD_FAILURE(); }, true);
    logIn();
}

TEST_F(ServerLinkTest, SaysSoWhenNeitherTransportConnectsUnlessItIsSilent) {
    for (const bool silent : {true, false}) {
        // Gives the client a confirmed command to go on from, so that forgetting it after a
        // failure can be seen.
        receive({{"rs", 1}, {"uniqid", "500;0"}});
        connect(kClosedPort, kClosedUrl, 3.6, silent);
        pass(3.7f);
        settle();
        EXPECT_EQ(server.haveLastRequestId(), silent) << "the next silent one goes on from there";
        // The alert doesn't come with the failure: it is still absent after 0.8 seconds and there,
        // unless silent, after 1.2.
        pass(0.8f);
        EXPECT_FALSE(SilenceAlert::existing());
        pass(0.4f);
        EXPECT_EQ(SilenceAlert::existing() != nullptr, !silent);
    }
}

TEST_F(ServerLinkTest, ReconnectsInSilenceOverAnUnconfirmedCommandAndGivesUpInTheEnd) {
    setTable(&DataHolder::settings, Record{{"unconfirmedMessageRestartTime", 20}});
    logIn();
    receive({{"tm", 510}});
    server.openChest();
    EXPECT_FALSE(drops(4));
    ASSERT_TRUE(drops(4));
    finishLogin();
    // The login was confirmed with number 0, and the time before it has been moved up to the 510
    // told since.
    EXPECT_EQ(peer.commands()[2].at("reconnectUniqid").toStr(), "510;0");
    EXPECT_FALSE(drops(4)) << "a login is given time";
    ASSERT_TRUE(await([&] { return peer.commands().size() == 5; }));
    EXPECT_THAT(peer.names(), ElementsAre("auth", "openChest", "auth", "openChest", "getMyInfo"));
    // The command is repeated under its old uniqid, so it can be recognised as the same one and
    // not a second opening.
    EXPECT_EQ(peer.commands()[3].at("uniqid").toStr(), peer.commands()[1].at("uniqid").toStr());
    EXPECT_FALSE(SilenceAlert::existing());

    // 21 seconds after the 510 at which the command was given, and so past the restart time of 20:
    // the client stops trying, forgets it and shows the alert.
    receive({{"tm", 531}});
    pass(2.2f);
    EXPECT_TRUE(SilenceAlert::existing());
    EXPECT_TRUE(server.isIdle());
}

TEST_F(ServerLinkTest, PlaysOnWhenTheConfirmationComesAfterAReconnect) {
    logIn();
    server.openChest();
    ASSERT_TRUE(drops(8));
    finishLogin();
    // Given by hand, because the peer leaves this command unconfirmed even when it is sent again.
    receive({{"rs", 1}, {"uniqid", peer.commands()[1].at("uniqid")}});
    ASSERT_TRUE(sendsAll());
    EXPECT_FALSE(drops(130));
    EXPECT_FALSE(SilenceAlert::existing());
}

TEST_F(ServerLinkTest, DoesNotMissALostLoginOnceALaterOneIsAnswered) {
    logIn();
    server.authOutput(keys);
    // Removes the login before it can leave, so no answer to it will ever come and the link is
    // dropped for that.
    server.getSendingBuffer().clearSendingBugger();
    ASSERT_TRUE(drops(12));
    finishLogin();
    EXPECT_FALSE(drops(130));
    EXPECT_FALSE(SilenceAlert::existing());
}

TEST_F(ServerLinkTest, GivesUpAtOnceWithoutACommandToGoOnFrom) {
    logIn();
    // Without a last confirmed command there is nothing to name at a new login, so the first drop
    // already ends in the alert instead of a silent reconnect.
    server.cleanLastRequestId();
    server.openChest();
    ASSERT_TRUE(drops(8));
    EXPECT_TRUE(SilenceAlert::existing());
    ASSERT_TRUE(await([&] { return server.getIsConnectedToTovan(); }));
    EXPECT_TRUE(server.isIdle()) << "no login follows";
}

TEST_F(ServerLinkTest, NamesTheLastConfirmedCommandAtALogin) {
    // The id needs exactly two numeric parts. Its time is raised to the server's if that is later,
    // so 510 becomes 520 while 525 stays; one part, three parts or a letter give an empty name.
    const std::pair<const char*, const char*> cases[]{
        {"510;7", "520;7"}, {"525;7", "525;7"}, {"510", ""}, {"510;7;1", ""}, {"x;7", ""}};
    for (const auto& [confirmed, named] : cases) {
        receive({{"rs", 1}, {"uniqid", confirmed}, {"tm", 520}});
        server.authOutput(keys);
        EXPECT_EQ(server.getSendingBuffer().takeForSend()->at("reconnectUniqid").toStr(), named) << confirmed;
    }
}

TEST_F(ServerLinkTest, DoesNotThrowAnotherDeviceOutAgain) {
    logIn();
    server.openChest();
    pass(0.6f);
    // The command above has left but is unconfirmed, which would normally lead to a reconnect.
    // After this event neither it nor the one queued below may open the link again.
    receive({{"ev", List{Record{{"ec", "newLogin"}}}}});
    EXPECT_TRUE(Alerts::existing());
    server.buyResource(5, 3);
    pass(15);
    settle();
    settle();
    EXPECT_FALSE(server.getIsConnectedToTovan());
    EXPECT_THAT(peer.names(), ElementsAre("auth", "openChest"));
}

TEST_F(ServerLinkTest, ForgetsEveryCommandWhenTheServerStops) {
    logIn();
    server.openChest();
    // Unlike a lost link, a stop leaves nothing to resend, so the client is idle although the
    // chest was never confirmed.
    receive({{"ev", List{Record{{"ec", "serverStop"}}}}});
    EXPECT_TRUE(server.isIdle());
    EXPECT_FALSE(server.getIsConnectedToTovan());
    EXPECT_TRUE(Alerts::existing());
}

TEST_F(ServerLinkTest, AnErrorEndsTheLinkAndIsReportedWithoutTheKeys) {
    logIn();
    server.openChest();
    const ErrorLog log;
    // The key stands both in the error text and in the attached login, so the report must mask it
    // in its headline and in the dump of the message. The time of 900 must be ignored.
    receive({{"rs", 0}, {"err", "bad k3y-secret"}, {"sq", "openChest"}, {"login", keys}, {"tm", 900}});
    EXPECT_THAT(log.messages().at(0),
                testing::StartsWith("Server returned error:\nbad ***\nsq=openChest\n\namf: "));
    EXPECT_THAT(log.messages(), testing::Each(Not(HasSubstr("secret"))));
    EXPECT_LT(user.getServerTime(), 900) << "nothing else of it counts";
    EXPECT_FALSE(server.getIsConnectedToTovan());
    EXPECT_FALSE(server.haveLastRequestId());
    EXPECT_TRUE(server.isIdle());
    EXPECT_TRUE(SilenceAlert::existing());
}

TEST_F(ServerLinkTest, ARefusedLoginAfterAnEarlierOneBeginsAnewWithoutAnAlert) {
    logIn();
    // The same kind of error as above, but in answer to a login: the game goes back to its loading
    // screen instead of stopping at an alert.
    receive({{"rs", 0}, {"err", "too late"}, {"sq", "authRequest"}});
    EXPECT_TRUE(LoadingScreen::existing());
    EXPECT_FALSE(SilenceAlert::existing());
    EXPECT_FALSE(server.haveLastRequestId());
}

TEST_F(ServerLinkTest, GarbageEndsInAnAlertAfterTheMessagesBeforeIt) {
    // One whole message and the garbage leave together, so the client must apply what it can read,
    // here the time 900, before it gives up.
    const LoopbackServer garbler(
        [](auto& client) { client << framed({{"tm", 900}}) << "garbage" << std::flush; });
    connect(garbler.port(), kClosedUrl);
    ASSERT_TRUE(await([] { return SilenceAlert::existing(); }));
    EXPECT_EQ(user.getServerTime(), 900);
}
