/*
 * Puts the same frames through the socket and the HTTP transport and compares the messages and the
 * error each gives back. For the socket a LoopbackServer writes the bytes and readFrom polls until
 * a batch brings something. The HTTP side takes a whole reply body in one call, so a frame cut off
 * at its end is no error there. The last test goes the other way and checks how messages are
 * posted to a local HttpServer.
 */
#include "Classes/Network/TovanTransportHttp.h"
#include "Classes/Network/TovanTransportSocket.h"
#include "tests/Classes/Network/Wire.h"
#include "tests/support/HttpServer.h"

#include <gmock/gmock.h>

using namespace std::string_literals;
using testing::ElementsAre;
using testing::StartsWith;

static std::string numbered(int n) { return framed({{"n", n}}); }

static std::vector<int> numbers(const TovanMessages& messages) {
    std::vector<int> found;
    for (const auto& message : messages) found.push_back(message->at("n").intValue());
    return found;
}

static std::shared_ptr<NQ::NQAmfCpp> request(const Record& members) {
    return std::make_shared<NQ::NQAmfCpp>(members);
}

// The first read that brings anything.
static TovanTransportReadData readFrom(const LoopbackServer& server, TovanTransportSocket& socket) {
    EXPECT_TRUE(socket.connectToHost({"127.0.0.1", server.port(), 0, ""}));
    TovanTransportReadData batch;
    EXPECT_TRUE(eventually([&] {
        batch = socket.readFrames();
        return !batch.messages.empty() || !batch.error.empty();
    }));
    return batch;
}

TEST(Frame, BeginsWithItsLengthTheHighestByteFirst) {
    // Four bytes of length, then the body in AMF3: 6 marks a string, and 5 is its length 2 shifted
    // left by one with the low bit set.
    EXPECT_EQ(frame::encode("ab"), "\0\0\0\4\6\5ab"s);
    // In AMF3 the length 70,000 takes three bytes and the marker one more: 70,004 is 0x11174.
    EXPECT_EQ(frame::encode(std::string(70'000, 'x')).substr(0, 4), "\0\x01\x11\x74"s);
}

TEST(TovanTransport, BothReadWhatIsSoundAndTellWhatIsNot) {
    struct Case {
        const char* name;
        std::string after; // a sound frame with the number 1
        std::vector<int> numbers;
        std::string socketError = "";
        std::string httpError = socketError;
    };
    const std::string wrong = "Wrong number of bytes readed: ";
    const std::string broken = "Socket reading broken";
    const std::string cutBody = numbered(2).substr(4, 3);
    // A wrong length ends the reading, as nothing tells where the next frame begins, while a
    // damaged body in a whole frame is skipped and 3 is still read. The length is signed, so FF FF
    // FF FE is -2; the letters HTTP give 0x48545450, or 1213486160. The largest accepted is
    // 65239999. The literal abc stands apart because its letters would otherwise count as hex
    // digits.
    const Case cases[]{
        {"two more", numbered(2) + numbered(3), {1, 2, 3}},
        {"half a length", "\0\0"s, {1}},
        {"half a body", numbered(2).substr(0, 6), {1}, broken, ""},
        {"half a message in a whole frame", "\0\0\0\3"s + cutBody + numbered(3), {1, 3}},
        {"no length", "\0\0\0\0"s + numbered(2), {1}, wrong + "0"},
        {"below zero", "\xFF\xFF\xFF\xFE", {1}, wrong + "-2"},
        {"text", "HTTP/1.1", {1}, wrong + "1213486160"},
        {"the longest, which never comes",
         "\x03\xE3\x7B\xBF"
         "abc",
         {1},
         broken,
         ""},
        {"one longer", "\x03\xE3\x7B\xC0", {1}, wrong + "65240000"},
    };
    for (const Case& example : cases) {
        SCOPED_TRACE(example.name);
        const std::string bytes = numbered(1) + example.after;
        const LoopbackServer server([&](auto& client) { client << bytes << std::flush; });
        TovanTransportSocket socket;
        const TovanTransportReadData streamed = readFrom(server, socket);
        EXPECT_EQ(numbers(streamed.messages), example.numbers);
        EXPECT_EQ(streamed.error, example.socketError);
        EXPECT_EQ(socket.isConnected(), example.socketError.empty());

        const TovanTransportReadData polled = TovanTransportHttp::readFrames(bytes);
        EXPECT_EQ(numbers(polled.messages), example.numbers);
        EXPECT_EQ(polled.error, example.httpError);
    }
}

TEST(TovanTransportSocket, WaitsForTheRestOfAFrameThatHasBegun) {
    // The stream sends 512 bytes at a time, and a frame may come in 80 pieces.
    const std::string large = framed({{"n", 2}, {"text", std::string(30'000, 'x')}});
    const LoopbackServer server([&](auto& client) {
        // Ten bytes are the length and six bytes of the body. A read that has begun a frame must
        // outlast the pause and return both messages in one batch. The 30,000 bytes make about 59
        // pieces of 512, within the limit of 80.
        client << numbered(1) << large.substr(0, 10) << std::flush;
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        client << large.substr(10) << std::flush;
    });
    TovanTransportSocket socket;
    const TovanTransportReadData batch = readFrom(server, socket);
    EXPECT_THAT(numbers(batch.messages), ElementsAre(1, 2));
    EXPECT_EQ(batch.error, "");
}

TEST(TovanTransportSocket, GivesUpOnABodyThatTrickles) {
    const LoopbackServer server([](auto& client) {
        // The length is 0x00010000, or 65536, more than 80 reads of 512 bytes could bring.
        client << "\0\1\0\0"s;
        eventually([&] { return !(client << 'x' << std::flush); });
    });
    TovanTransportSocket socket;
    EXPECT_THAT(readFrom(server, socket).error,
                testing::MatchesRegex(
                    R"(Too much read iterations \(> 80\)!!! readed bytes = [0-9]+ msg len = 65536)"));
    EXPECT_FALSE(socket.isConnected());
}

TEST(TovanTransportHttp, UnpacksBulkResultsUpToAnUnhandledRequest) {
    const auto pair = [](int n) { return Record{{"a", Record{{"n", n}}}, {"b", Record{{"n", n + 1}}}}; };
    // Each pair gives two messages, a before b. The junk entry and the result without ev give
    // none, and the unhandled request ends the reading with no error, so 6 is not delivered.
    const TovanTransportReadData batch = TovanTransportHttp::readFrames(
        framed({{"sq", "bulkRequestResult"}, {"ev", List{pair(1), "junk", pair(3)}}}) +
        framed({{"sq", "bulkRequestResult"}}) + numbered(5) + framed({{"error", "Unhandled request"}}) +
        numbered(6));
    EXPECT_THAT(numbers(batch.messages), ElementsAre(1, 2, 3, 4, 5));
    EXPECT_EQ(batch.error, "");
}

TEST(TovanTransportHttp, PostsTheLoginAloneAndTheRestInBulk) {
    std::atomic<bool> isDown = false;
    const HttpServer server([&](auto&) { return HttpServer::reply(isDown ? "500 Down" : "200 OK", ""); });
    const Record login{{"sq", "authRequest"}};
    const TovanMessages batch{request(login), request({{"n", 1}}), request({{"n", 2}})};
    const auto http = std::make_shared<TovanTransportHttp>();
    ASSERT_TRUE(http->connectToHost({"", "", 0, server.url()}));
    http->readAmf(); // no poll before the login
    EXPECT_TRUE(http->sendAmfs(batch));
    isDown = true;
    EXPECT_FALSE(http->sendAmfs(batch));

    const std::vector<HttpRequest> seen = server.requests();
    // The GET of connecting, the login and the bulk of the first batch, and the login of the
    // second.
    ASSERT_EQ(seen.size(), 4) << "no bulk follows a login that failed";
    EXPECT_THAT(seen[0].firstLine, StartsWith("GET"));
    EXPECT_EQ(seen[1].body, NQ::NQAmfCpp(login).serializeAmf());
    const Record bulk{
        {"rc", "bulkRequest"}, {"sq", "bulkRequestResult"}, {"requests", List{*batch[1], *batch[2]}}};
    EXPECT_EQ(seen[2].body, NQ::NQAmfCpp(bulk).serializeAmf());
    // isDown is still set, so connecting fails as well.
    EXPECT_FALSE(http->connectToHost({"", "", 0, server.url()}));
}
