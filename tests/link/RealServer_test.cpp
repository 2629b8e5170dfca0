/*
 * Runs the game's network code directly against a real server process, with no proxy between, once
 * over the socket and once over HTTP. The fixture starts the server, registers a farm and keeps
 * its keys. Tests log in with these, send commands and wait in agree until the server has answered
 * them. Some then kill the server or leave, and log in again to see what it has kept.
 */
#include "Classes/Alerts/Alerts.h"
#include "tests/Classes/Network/LinkTest.h"
#include "tests/server/RunningServer.h"

class RealServer : public LinkTest, public testing::WithParamInterface<TransportType> {
protected:
    RealServer() {
        Value artikuls;
        EXPECT_TRUE(artikuls.load(PACKAGE "/AMF_en_artikuls.amf"));
        setTable(&DataHolder::artikuls, artikuls);
        keys = program.registerFarm("ann");
        user.setServerTime(keys.at("stime").intValue());
    }

    // For HTTP the socket gets a closed port, so that only the other way in is left. This only
    // begins the login: logIn finishes it and checks the transport.
    void beginConnect() {
        const bool isSocket = GetParam() == TransportTypeSocket;
        connect(isSocket ? keys.at("port").toStr() : kClosedPort, keys.at("http").toStr(),
                isSocket ? 3.6 : 0);
        pass(0.1f);
    }
    void logIn() {
        beginConnect();
        finishLogin();
        ASSERT_EQ(server.getTransportType(), GetParam());
    }
    // Time must pass first for the commands to leave. Only then does an idle link mean that they
    // were answered.
    void agree() {
        pass(0.6f);
        ASSERT_TRUE(await([this] { return server.isIdle(); }));
    }

    // Declared before the server, which is given its path, and so also destroyed after it.
    TemporaryFolder home;
    RunningServer program{home.path, {"--for-driver"}};
};

TEST_P(RealServer, SendsTheFarmAndKeepsWhatItHasConfirmedThroughAKill) {
    logIn();
    EXPECT_GT(user.getSelfUid(), 0);
    EXPECT_FALSE(user.getMapObjects()->empty());
    const int brilliants = user.getMoneyBrilliant();
    server.setUserName("Windmill");
    server.buyResource(101, 1);
    server.getMyInfo();
    agree();
    const int left = user.getMoneyBrilliant();
    EXPECT_LT(left, brilliants);

    program.kill();
    program.restart();
    // Wipes the game's own count, so that the amount compared below must have come from the
    // server.
    user.updateMoney(0, 0);
    server.disconnect();
    logIn();
    EXPECT_EQ(user.getFarmName(), "Windmill");
    EXPECT_EQ(user.getMoneyBrilliant(), left);
}

TEST_P(RealServer, KeepsWhatWasDoneRightBeforeThePlayerLeft) {
    logIn();
    // Nothing waits for an answer between these and leaving. The last name can only be there at
    // the next login if the server got all that was sent, in order.
    for (int i = 1; i <= 30; ++i) server.setUserName("Farm " + std::to_string(i));
    server.sendEverything();
    server.leave();
    logIn();
    EXPECT_EQ(user.getFarmName(), "Farm 30");
    EXPECT_TRUE(server.isIdle());
}

TEST_P(RealServer, ShowsANeighboursFarm) {
    logIn();
    server.getUserInfo(2);
    agree();
    EXPECT_FALSE(user.getIsUserFarm());
    EXPECT_EQ(user.getUid(), 2);
    EXPECT_FALSE(user.getMapObjects()->empty());
}

TEST_P(RealServer, SaysThatItStops) {
    logIn();
    // The server is told from outside to announce its stop. The game must show an alert and give
    // up the link.
    program.post("/driver/happen?uid=" + std::to_string(user.getSelfUid()), "serverStop");
    EXPECT_TRUE(await([] { return Alerts::existing(); }));
    EXPECT_FALSE(server.getIsConnectedToTovan());
}

TEST_P(RealServer, SendsAWrongKeyBackToTheAuthorisation) {
    keys["key"] = "wrong";
    beginConnect();
    // The link itself comes about, since the key is judged only after it. It must then be closed
    // again, and the uid of 0 shows that no login took place.
    ASSERT_TRUE(await([this] { return server.getIsConnectedToTovan(); }));
    pass(0.6f);
    EXPECT_TRUE(await([this] { return !server.getIsConnectedToTovan(); }));
    EXPECT_EQ(user.getSelfUid(), 0);
}

INSTANTIATE_TEST_SUITE_P(Over, RealServer, testing::Values(TransportTypeSocket, TransportTypeHttp),
                         [](const auto& run) { return run.param == TransportTypeHttp ? "Http" : "Socket"; });
