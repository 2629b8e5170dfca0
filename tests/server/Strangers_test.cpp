// What anybody can send to the program without having a farm here.
#include "tests/server/RunningServer.h"

#include <gmock/gmock.h>
#include <httplib.h>

#include <future>

using httplib::Headers;
using server::decodeRecord;

class Strangers : public testing::Test {
protected:
    // Without a body this is a GET, otherwise a POST as plain text. 0 means that no answer came.
    int statusOf(const std::string& path, const Headers& headers, const std::string& body = "") const {
        httplib::Client client(running.address);
        const httplib::Result result =
            body.empty() ? client.Get(path, headers) : client.Post(path, headers, body, "text/plain");
        return result ? result->status : 0;
    }

    // The folder stands before the server because members are destroyed in reverse order: the
    // server has ended before its home goes.
    TemporaryFolder home;
    RunningServer running{home.path};
};

TEST_F(Strangers, PagesOfOtherSitesAreTurnedAway) {
    const std::string own = "127.0.0.1:" + running.port(), form = "username=eve&password=haystack-42";
    // The Origin, where there is one, has to agree with the Host, and the Host has to name this
    // machine. The port in them may differ from the real one, as localhost:1 shows. Agreement
    // alone isn't enough: in the last case both name example.org, and it is refused.
    const std::tuple<std::string, Headers, int> cases[] = {
        {"the game", {}, 200},
        {"a page of the server", {{"Origin", "http://" + own}}, 200},
        {"the same through a port that leads here",
         {{"Host", "localhost:1"}, {"Origin", "http://localhost:1"}},
         200},
        {"a page of another site", {{"Origin", "http://example.org"}}, 403},
        {"a page of another server on this machine", {{"Origin", "http://127.0.0.1:1"}}, 403},
        {"a page without a site", {{"Origin", "null"}}, 403},
        {"a page whose site has this machine's address", {{"Host", "example.org:" + running.port()}}, 403},
        {"the same", {{"Host", "example.org"}, {"Origin", "http://example.org"}}, 403},
    };
    for (const auto& [who, headers, status] : cases) {
        EXPECT_EQ(statusOf("/portal.json", headers), status) << who;
        EXPECT_EQ(statusOf("/us/signup/", headers, form), status) << who;
    }
}

TEST_F(Strangers, AShortRequestCantStandForALongOne) {
    // Three ranges that each cover the whole file would make the reply three times as long as the
    // file.
    EXPECT_EQ(statusOf("/shr/a/en/artikuls.amf", {{"Range", "bytes=0-,0-,0-"}}), 416);
    EXPECT_EQ(statusOf("/pages/feedback", {{"Content-Encoding", "gzip"}}, "message"), 415);

    // Each list holds the one before it twice.
    constexpr char lists = 16;
    std::string doubling = {9, 2 * lists + 1, 1, 9, 3, 1, 1};
    // Fifteen rounds of 7 bytes follow the first 7, which makes 112 bytes. Written out in full,
    // the innermost list would appear 2^15 = 32768 times.
    for (char last = 2; last < 2 * lists; last += 2) doubling += {9, 5, 1, 9, last, 9, last};
    // The bytes can be decoded as such, so the refusal below isn't due to a broken record.
    ASSERT_TRUE(decodeRecord(doubling));
    const std::string reply = running.post("/proj/auth.php", doubling).body;
    EXPECT_EQ(decodeRecord(reply)->at("error").toStr(), "ERROR_BAD_REQUEST");
}

TEST_F(Strangers, ARefusalRepeatsNothingLong) {
    const std::string secret = "/game/0123456789abcdef0123456789abcdef";
    running.post(secret, Value(Members{{"rc", "auth"}, {"sq", std::string(100'000, 'x')}}).serializeAmf());
    // The empty request fetches what the long one before it has left for this path.
    const std::string refusal = running.post(secret, "").body;
    EXPECT_GT(refusal.size(), 0u);
    EXPECT_LT(refusal.size(), 100u);
}

TEST_F(Strangers, SlowRequestsAndWaitingPollsKeepNobodyWaiting) {
    std::vector<std::string> mailboxes;
    for (int i = 0; i < 34; ++i) {
        const Value pass = running.registerFarm("waiting" + std::to_string(i));
        mailboxes.push_back(pass.at("http").toStr());
        running.post(mailboxes.back(), loginRequest(pass, "1;0").serializeAmf());
        // Takes what the login has put into the mailbox, so that the later poll finds nothing and
        // has to wait.
        running.post(mailboxes.back(), "");
    }
    // These begin last, as the server ends them after half a minute.
    std::list<GameSocket> slow;
    // GameSocket reads just the port of a pass, so this opens a plain connection to the web port.
    // The sockets can't be copied or moved, which a list allows.
    const Value webPort = Members{{"port", running.port()}};
    for (int i = 0; i < 40; ++i) slow.emplace_back(webPort).sendBytes("POST /proj/auth.php HTTP/1.1\r\nHo");
    std::vector<std::future<RunningServer::Reply>> polls;
    for (const std::string& mailbox : mailboxes)
        polls.push_back(std::async(std::launch::async, [&] { return running.post(mailbox, ""); }));

    // The new player must be served while the 40 unfinished requests and the 34 polls are still
    // pending. The next two checks prove that they were.
    EXPECT_TRUE(running.registerFarm("ann").isSet("key"));
    for (const GameSocket& socket : slow) EXPECT_TRUE(socket.isOpen());
    for (auto& poll : polls) EXPECT_EQ(poll.wait_for(std::chrono::seconds(0)), std::future_status::timeout);
    // The server ends before the futures are destroyed, since those of std::async wait for their
    // threads.
    EXPECT_EQ(running.end(), 0);
}
