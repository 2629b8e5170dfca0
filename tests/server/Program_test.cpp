// The real program over loopback.
#include "NQ/NQMD5.h"
#include "server/transports/Frames.h"
#include "tests/server/RunningServer.h"

#include <gmock/gmock.h>

#include <csignal>
#include <fstream>
#include <future>
#include <random>
#include <set>

using server::decodeRecord;
using testing::HasSubstr;
using testing::Not;

// The program accepts --farm only together with --for-driver; alone it answers with its usage.
static const std::vector<std::string> onGrownFarm = {"--for-driver", "--farm", FARMS "/grown.json"};

static std::string idOf(int counter) { return "1;" + std::to_string(counter); }

// A purchase that goes through adds one wheat and takes one of money "2", so both numbers tell how
// often it was applied.
static Value buyWheat(int counter) {
    return Members{{"rc", "buyResource"}, {"uniqid", idOf(counter)}, {"resourceId", 101}, {"count", 1}};
}

// Gives bare AMF for the body of a post; on a socket a message travels inside a frame.
static std::string bulkOf(Elements requests) {
    return Value(Members{{"rc", "bulkRequest"}, {"requests", std::move(requests)}}).serializeAmf();
}

// Splits the body of a poll, which is a row of frames, each a header followed by as many bytes as
// lengthIn tells, the header not counted. It expects whole frames, since a full header is copied
// whatever is left. An empty body gives no messages.
static Elements messagesIn(std::string_view frames) {
    Elements messages;
    while (!frames.empty()) {
        server::FrameHeader header;
        std::copy_n(frames.begin(), header.size(), header.begin());
        messages.push_back(decodeRecord(frames.substr(header.size(), server::lengthIn(header))).value());
        frames.remove_prefix(header.size() + server::lengthIn(header));
    }
    return messages;
}

// A missing file reads as empty, so a comparison with it fails and nothing is thrown.
static std::string bytesIn(const std::filesystem::path& file) {
    std::ostringstream bytes;
    bytes << std::ifstream(file, std::ios::binary).rdbuf();
    return bytes.str();
}

// The folder belongs to one test. Servers started on the same path within it find the farms of the
// one before.
class Program : public testing::Test {
protected:
    TemporaryFolder home;
};

TEST_F(Program, ServesEveryTableWithItsSumAndNothingElse) {
    RunningServer server(home.path);
    Value index = decodeRecord(server.get("/shr/a/config_ru.amf?1234").body).value();
    EXPECT_GE(index.at("templates").size(), 49);
    for (const auto& [name, entry] : index["templates"]) {
        const std::string table = server.get("/" + entry.at("path").toStr() + "?1234").body;
        // These three tables may differ from the file in the package, so only their sum is
        // compared with what was served. The others must match the file byte for byte.
        const bool isDated = name == "ratingEggSettings" || name == "actionSettings" || name == "store";
        EXPECT_TRUE(isDated || table == bytesIn(PACKAGE "/AMF_ru_" + name + ".amf")) << name;
        EXPECT_EQ(entry.at("md5").toStr(), md5(table));
        EXPECT_GT(entry.at("mtime").doubleValue(), 0);
    }
    // The paths try an unknown language and table, ways out of the folder both plain and
    // percent-encoded, a zero byte, and the database. The driver's paths answer 404 too, because
    // the server was started without --for-driver.
    for (const char* path :
         {"/shr/a/config_xx.amf", "/shr/a/en/nothing.amf", "/shr/a/en/../../../package.json",
          "/shr/a/en/%2e%2e%2fsettings.amf", "/shr/a/en/settings.amf%00", "/farms.db", "/driver/farm?uid=1"})
        EXPECT_EQ(server.get(path).status, 404) << path;
    EXPECT_EQ(server.post("/driver/clock", "1900000000").status, 404);
    EXPECT_EQ(server.end(), 0);
}

TEST_F(Program, FriendsComeWithTheirSumAlsoForALongList) {
    RunningServer server(home.path);
    Value request;
    for (int i = 1; i <= 900; ++i) request["request"]["fb"].add("neighbour-" + std::to_string(i));
    // The reply is 32 characters of MD5 followed by the AMF they are taken over. However long the
    // list, 12 friends come back for these 900.
    const std::string reply = server.post("//proj/pub/friends_info.php?md5", request.serializeAmf()).body;
    ASSERT_GT(reply.size(), 32u);
    EXPECT_EQ(reply.substr(0, 32), md5(reply.substr(32)));
    EXPECT_EQ(decodeRecord(reply.substr(32))->size(), 12);
}

TEST_F(Program, BadBytesEndOnlyTheirOwnConnection) {
    RunningServer server(home.path);
    const Value pass = server.registerFarm("ann");
    const GameSocket ann(pass);
    ann.ask(loginRequest(pass, idOf(0)));
    const GameSocket stalled(pass);
    // A frame that stops after 9 bytes. This connection stays open and silent to the end of the
    // test, and the server must neither wait for it nor fail to end because of it.
    stalled.sendBytes(server::frameOf(buyWheat(1)).substr(0, 9));

    using namespace std::string_literals;
    // The suffix s keeps the zero bytes; as plain literals these strings would end at the first
    // one.
    for (const std::string& bytes :
         {"\0\0\0\0"s, "\x03\x93\x87\0"s, "\xff\xff\xff\xff"s, "GET / HTTP/1.1\r\n\r\n"s,
          "\0\0\0\3\x09\xff\xff"s, "\0\0\0\2\x04\x01"s}) {
        const GameSocket socket(pass);
        socket.sendBytes(bytes);
        // An undefined value means that the connection has ended without a message. Over HTTP the
        // same bytes get a normal 200, so bad content is not a failure of the transport there.
        EXPECT_TRUE(socket.receive().isUndef());
        for (const std::string& path : {"/proj/auth.php"s, "/proj/pub/soc_api.php"s, pass.at("http").toStr()})
            EXPECT_EQ(server.post(path, bytes).status, 200);
    }
    // The socket lives only for this statement, so the link goes away after two bytes of a frame.
    GameSocket(pass).sendBytes(server::frameOf(buyWheat(1)).substr(0, 2));
    // Two mebibytes are too much for a body, unlike the short bad ones above.
    EXPECT_NE(server.post("/proj/auth.php", std::string(2 << 20, 'x')).status, 200);

    // A command before any login gets one refusal, and then the connection ends.
    const GameSocket stranger(pass);
    EXPECT_EQ(stranger.ask(buyWheat(1)).at("rs").toStr(), "0");
    EXPECT_TRUE(stranger.receive().isUndef());

    // Byte by byte is as good as at once.
    for (const char byte : server::frameOf(buyWheat(1))) ann.sendBytes({byte});
    EXPECT_EQ(ann.receive().at("uniqid").toStr(), idOf(1));
    server.askToEnd();
    EXPECT_FALSE(eventIn(ann.receive(), "serverStop").isUndef());
    EXPECT_EQ(server.end(), 0) << server.standardError();
}

TEST_F(Program, ItEndsAlsoWhenTheDriverAsksInTheLastMoment) {
    RunningServer server(home.path, onGrownFarm);
    const GameSocket driver(Members{{"port", server.port()}});
    // The length promises 10 bytes and only 5 follow, so the server is left waiting for the rest
    // of the request.
    driver.sendBytes("POST /driver/clock HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: 10\r\n\r\n19000");
    const Value pass = server.registerFarm("ann"); // by now the driver's connection is taken
    const GameSocket ann(pass);
    ann.ask(loginRequest(pass, idOf(0)));
    server.askToEnd();
    // Reading until the link ends makes sure that the server is already closing when the driver's
    // last bytes arrive. The request becomes complete only then and must not keep the program from
    // ending with 0.
    while (!ann.receive().isUndef()) {
    }
    driver.sendBytes("00000");
    EXPECT_EQ(server.end(), 0) << server.standardError();
}

TEST_F(Program, ASignalEndsItUnlessAGameHasStartedItWhichThenHasTheLastWord) {
    for (const int signal : {SIGINT, SIGTERM}) {
        // Started as by a person, the program takes SIGINT and SIGTERM as a request to end: it
        // tells the players first and exits with 0.
        RunningServer server(home.path, {}, RunningServer::Person);
        const Value pass = server.registerFarm("ann");
        const GameSocket ann(pass);
        ann.ask(loginRequest(pass, idOf(0)));
        server.signal(signal);
        EXPECT_FALSE(eventIn(ann.receive(), "serverStop").isUndef()) << signal;
        EXPECT_EQ(server.end(), 0);
    }

    RunningServer server(home.path);
    const Value pass = server.registerFarm("ann");
    const GameSocket ann(pass);
    ann.ask(loginRequest(pass, idOf(0)));
    // Started the other way, it ignores all four signals. Five answered purchases show that it
    // goes on serving and isn't merely slow to end.
    for (const int signal : {SIGHUP, SIGINT, SIGQUIT, SIGTERM}) server.signal(signal);
    for (int counter = 1; counter <= 5; ++counter)
        EXPECT_EQ(ann.ask(buyWheat(counter)).at("uniqid").toStr(), idOf(counter));
    EXPECT_EQ(server.end(), 0);
}

TEST_F(Program, HttpTiesPostsAndPollsToTheirLogin) {
    RunningServer server(home.path);
    const Value ann = server.registerFarm("ann"), bob = server.registerFarm("bob");
    const std::string anns = ann.at("http").toStr(), bobs = bob.at("http").toStr();
    EXPECT_EQ(server.get(anns).status, 200);
    server.post(anns, loginRequest(ann, idOf(0)).serializeAmf());
    // Bob hasn't logged in yet, so his purchase may only earn him an error at his next poll.
    server.post(bobs, bulkOf({buyWheat(7)}));
    server.post(anns, bulkOf({}));
    server.post(anns, bulkOf({buyWheat(1), buyWheat(2)}));

    EXPECT_EQ(messagesIn(server.post(bobs, "").body).at(0).at("error").toStr(), "Unhandled request");
    // A post with an empty body is a poll and fetches what has gathered since. Ann has three
    // answers, to the login and to two purchases, in the order in which they were sent; the empty
    // bulk adds none.
    const Elements answers = messagesIn(server.post(anns, "").body);
    ASSERT_EQ(answers.size(), 3u);
    EXPECT_EQ(answers[2].at("uniqid").toStr(), idOf(2));

    // A poll waits for what another player does.
    auto poll = std::async(std::launch::async, [&] { return messagesIn(server.post(anns, "").body); });
    const GameSocket socket(bob);
    socket.ask(loginRequest(bob, idOf(0)));
    socket.ask(Members{{"rc", "followUser"}, {"userId", ann.at("eid")}});
    EXPECT_FALSE(eventIn(poll.get().at(0), "userFollow").isUndef());

    // The same device starting anew is not another one, although its old poll is still there.
    const Value login = authRequest(device("ann"), "login", ann.at("eid"));
    const Value pass = decodeRecord(server.post("/proj/auth.php", login.serializeAmf()).body).value();
    const Value record = eventIn(GameSocket(pass).ask(loginRequest(pass, idOf(0))), "userInfo");
    EXPECT_EQ(record.at("resources").at("101").intValue(), 12);
    // The old address must not be told of a login elsewhere, since it is the same device that came
    // back.
    EXPECT_THAT(server.post(anns, "").body, Not(HasSubstr("newLogin")));
    EXPECT_EQ(server.end(), 0) << server.standardError();
}

TEST_F(Program, AKillLosesNothingConfirmedAndAppliesNothingTwice) {
    RunningServer server(home.path, onGrownFarm);
    const Value pass = server.registerFarm("ann");
    // The fixed seed repeats the same counts and pauses on each run, though where the kill strikes
    // still depends on timing.
    std::mt19937 random(1);
    std::set<std::string> confirmed;
    std::string lastConfirmed = idOf(0);
    int counter = 0;

    for (int round = 0; round < 8; ++round) {
        const GameSocket socket(pass);
        Value login = loginRequest(pass, idOf(++counter));
        // Names the last answer that was read, so that the server can send again those that were
        // lost after it.
        login["reconnectUniqid"] = lastConfirmed;
        Value message = socket.ask(login);
        // Answers sent again come before the reply to the login, which is the one with "sq". An id
        // that is already in the set would mean an answer repeated or a purchase made twice.
        for (; !message.isSet("sq"); message = socket.receive())
            ASSERT_TRUE(confirmed.insert(message.at("uniqid").toStr()).second);
        lastConfirmed = message.at("uniqid").toStr();
        const Value record = eventIn(message, "userInfo");
        // Now the set holds every purchase that was applied. If 11 of 30 were saved and 4 answers
        // read before the kill, 7 more come with the login, and the stock must be 40 + 11. One
        // wheat more or less means a purchase that was never answered or an answer that wasn't
        // saved.
        ASSERT_EQ(record.at("resources").at("101").intValue(), 40 + std::ssize(confirmed));
        ASSERT_EQ(record.at("money").at("2").intValue(), 1000 - std::ssize(confirmed));

        // Some confirmations are read, some are lost with the link, and some commands are still waiting.
        for (int i = 0; i < 30; ++i) socket.send(buyWheat(++counter));
        for (auto read = random() % 8; read > 0; --read)
            confirmed.insert(lastConfirmed = socket.receive().at("uniqid").toStr());
        // Up to 30 milliseconds let the kill fall before, amid or after the work on the waiting
        // commands.
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 30'000));
        server.kill();
        server.restart();
    }
}

TEST_F(Program, SecretsAreNeitherKeptNorLogged) {
    RunningServer server(home.path / "new");
    const Value pass = server.registerFarm("ann");
    const GameSocket socket(pass);
    Value request = loginRequest(pass, idOf(0));
    socket.ask(request);
    // The request still carries everything the login did, so logging an unknown command in full
    // would give the secrets away. The escape character must reach the log as a question mark, or
    // it could control the terminal.
    request["rc"] = "unknown\x1b[2J";
    request["uniqid"] = idOf(1);
    socket.ask(request);
    // SIGKILL leaves no time to tidy up, so the folder is searched just as a crash would leave it.
    server.signal(SIGKILL);
    server.end();

    std::string all = server.standardError();
    EXPECT_THAT(all, HasSubstr("unknown?[2J"));
    for (const auto& file : std::filesystem::directory_iterator(home.path / "new")) {
        EXPECT_EQ(file.status().permissions() & std::filesystem::perms::others_all,
                  std::filesystem::perms::none);
        all += bytesIn(file);
    }
    // The last part of the address is what ties posts to a login, so it counts as a secret like
    // the key.
    const std::string address = pass.at("http").toStr();
    for (const std::string& secret :
         {pass.at("key").toStr(), pass.at("cid").toStr(), address.substr(address.rfind('/') + 1),
          device("ann").at("mob").at("nqgsId").toStr()})
        EXPECT_EQ(all.find(secret), std::string::npos) << secret;
}

TEST_F(Program, ADamagedDatabaseGetsOneSentenceAndIsLeftAsItIs) {
    // The server lives only for this statement, so the database is no longer in use when it is
    // read.
    RunningServer(home.path).registerFarm("ann");
    const std::filesystem::path file = home.path / "farms.db";
    const std::string sound = bytesIn(file);
    std::string holed = sound, altered = sound;
    // Overwrites 8192 bytes from offset 4096 on, while the altered copy below differs in a single
    // letter of stored text. Damage that leaves size and layout intact has to be noticed too.
    holed.replace(4096, 8192, 8192, '\xff');
    altered[altered.rfind("Granny Tilly")] = 'B';

    for (const std::string& damaged :
         {std::string("x"), std::string(5000, 'x'), sound.substr(0, sound.size() / 2), holed, altered}) {
        // The stream is a temporary, so its bytes are written out before the server starts.
        std::ofstream(file, std::ios::binary) << damaged;
        RunningServer server(home.path);
        EXPECT_EQ(server.end(), 1) << damaged.size();
        // The whole error output is compared, so a second message would fail as well.
        EXPECT_EQ(server.standardError(),
                  "The database " + file.string() + " is damaged and has been left as it is.\n");
        EXPECT_TRUE(bytesIn(file) == damaged) << damaged.size();
    }
}

TEST_F(Program, WhatKeepsItFromStartingIsSaid) {
    const RunningServer first(home.path / "first");
    std::ofstream(home.path / "file") << "";
    // In the first case a plain file stands where a folder is needed. In the second the port is
    // still held by the first server, which has to live as long as the test.
    const std::tuple<const char*, std::vector<std::string>, const char*> cases[] = {
        {"file/home", {}, "can't be written"},
        {"second", {"--port", first.port()}, "can't be opened"},
        {"second", {"--package", home.path}, "game data"},
        {"second", {"--for-driver", "--farm", "nowhere.json"}, "nowhere.json"},
        {"second", {"--farm", FARMS "/grown.json"}, "usage"},
    };
    for (const auto& [folder, options, words] : cases) {
        RunningServer server(home.path / folder, options);
        EXPECT_GT(server.end(), 0);
        EXPECT_THAT(server.standardError(), HasSubstr(words));
    }
}

TEST_F(Program, TheDriverSetsTheClockMakesThingsHappenAndLooksAtTheFarm) {
    RunningServer server(home.path, {"--for-driver", "--clock", "1800000000"});
    const Value pass = server.registerFarm("ann");
    const std::string uid = "?uid=" + pass.at("eid").toStr();
    EXPECT_EQ(pass.at("stime").intValue(), 1'800'000'000);
    const GameSocket socket(pass);
    socket.ask(loginRequest(pass, idOf(0)));

    EXPECT_EQ(server.post("/driver/clock", "1800007200").status, 200);
    // Unreadable input gets 404 and leaves the clock alone: the message further down still carries
    // 1800007200, the time set just before.
    EXPECT_EQ(server.post("/driver/clock", "soon").status, 404);
    EXPECT_EQ(server.post("/driver/happen" + uid, "miracle").status, 404);
    EXPECT_EQ(server.post("/driver/happen" + uid, "levelUp").status, 200);
    const Value message = socket.receive();
    EXPECT_EQ(message.at("tm").intValue(), 1'800'007'200);
    EXPECT_EQ(eventIn(message, "expChange").at("val").intValue(), 10);
    // The beginning is compared as text, so the order of the members matters as well as their
    // values.
    EXPECT_THAT(server.get("/driver/farm" + uid).body,
                testing::AllOf(testing::StartsWith(R"({"level":2,"exp":10,"gold":150,)"),
                               HasSubstr(R"("hTime":1799999999,)")));
}
