/*
 * Runs NQ::Curl against servers on the loopback address and checks what it sends, what it hands
 * back and when it gives up. HttpServer records the requests for later checks, while
 * LoopbackServer hands over the bare stream for behaviour that no well-formed reply would show. A
 * test sets the options first, then calls perform, then looks at the response, the status code,
 * the recorded requests or the error log. A Curl serves one request unless told to keep its
 * handle.
 */
#include "NQ/Curl/NQCurl.h"

#include "tests/support/ErrorLog.h"
#include "tests/support/HttpServer.h"
#include "tests/support/LoopbackServer.h"

#include <gmock/gmock.h>

#include <atomic>
#include <thread>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

// The reply is captured by value because the answer outlives the argument, which is often a
// temporary.
static HttpServer::Answer always(const std::string& reply) {
    return [reply](const HttpRequest&) { return reply; };
}

TEST(Curl, HandsBackTheBodyOfGoodAndOfRefusedRequests) {
    struct Case {
        std::string status;
        bool succeeds;
    };
    // 200 and the two 4xx codes count as success, the other codes do not. The body is appended to
    // what the response already holds in both cases, so "hello" becomes "hello world" even for
    // 500.
    for (const auto& [status, succeeds] :
         {Case{"200 OK", true}, Case{"404 Not Found", true}, Case{"499 Odd", true},
          Case{"201 Created", false}, Case{"301 Moved", false}, Case{"500 Broken", false}}) {
        const HttpServer server(always(HttpServer::reply(status, " world")));
        NQ::Curl curl(server.url());
        std::string response = "hello";
        EXPECT_EQ(curl.perform(response), succeeds) << status;
        EXPECT_EQ(response, "hello world") << status;
        EXPECT_EQ(std::to_string(curl.getHttpCode()), status.substr(0, 3));
    }
}

TEST(Curl, IsUsedUpByOneRequestUnlessTheHandleIsKept) {
    const HttpServer server(always(HttpServer::reply("200 OK", "x")));
    std::string response;

    NQ::Curl once(server.url());
    EXPECT_TRUE(once.perform(response));
    // The second call fails without reaching the server, which still has one request, and the
    // status of the first stays readable.
    EXPECT_FALSE(once.perform(response));
    EXPECT_EQ(once.getHttpCode(), 200);
    EXPECT_EQ(server.requests().size(), 1u);

    NQ::Curl kept(server.url());
    kept.setKeepHandle(true);
    kept.setPostRequestData("body");
    EXPECT_TRUE(kept.perform(response));
    // initWith drops the POST body along with the old address, so the next request is a GET.
    // Request 0 came from the first Curl, so 1 and 2 belong to this one.
    kept.initWith(server.url("/next"));
    EXPECT_TRUE(kept.perform(response));
    ASSERT_EQ(server.requests().size(), 3u);
    EXPECT_THAT(server.requests()[1].firstLine, StartsWith("POST / "));
    EXPECT_THAT(server.requests()[2].firstLine, StartsWith("GET /next "));
}

TEST(Curl, PostsExactlyTheGivenBytesWithOneMoreHeaderLine) {
    const HttpServer server(always(HttpServer::reply("200 OK", "")));
    // The length is given because a plain literal would end at the zero byte and leave only "a".
    const std::string bytes("a\0b\xFF", 4);
    std::string response;

    NQ::Curl text(server.url());
    text.setPostRequestData(std::string(bytes), "X-Farm: 7");
    EXPECT_TRUE(text.perform(response));
    NQ::Curl raw(server.url());
    raw.setPostRequestData(bytes.data(), 3, "");
    EXPECT_TRUE(raw.perform(response));
    NQ::Curl empty(server.url());
    // No data at all still makes the request a POST, with an empty body.
    empty.setPostRequestData(nullptr, 0);
    EXPECT_TRUE(empty.perform(response));

    const auto requests = server.requests();
    ASSERT_EQ(requests.size(), 3u);
    EXPECT_EQ(requests[0].body, bytes);
    EXPECT_THAT(requests[0].headers, HasSubstr("X-Farm: 7\r\n"));
    EXPECT_EQ(requests[1].body, bytes.substr(0, 3));
    EXPECT_THAT(requests[2].firstLine, StartsWith("POST "));
    EXPECT_EQ(requests[2].body, "");
}

TEST(Curl, PostsFormFieldsAsPartsInKeyOrder) {
    const HttpServer server(always(HttpServer::reply("200 OK", "")));
    NQ::Curl curl(server.url());
    curl.setPostRequestData({{"uid", "12"}, {"message", "a=b&c"}}, "X-Farm: 7");
    std::string response;
    EXPECT_TRUE(curl.perform(response));

    const HttpRequest request = server.requests().at(0);
    EXPECT_THAT(request.headers, HasSubstr("Content-Type: multipart/form-data"));
    EXPECT_THAT(request.headers, HasSubstr("X-Farm: 7\r\n"));
    // The value goes out unescaped, "&" and "=" included, since a part is delimited by its
    // boundary. "message" comes before "uid" although it was given second.
    const std::size_t message = request.body.find("name=\"message\"\r\n\r\na=b&c\r\n");
    const std::size_t uid = request.body.find("name=\"uid\"\r\n\r\n12\r\n");
    // Only uid needs this check: npos is the largest size, so a missing message would fail the
    // comparison below by itself.
    ASSERT_NE(uid, std::string::npos);
    EXPECT_LT(message, uid);
}

TEST(Curl, FollowsRedirectsWhenAsked) {
    const HttpServer server([](const HttpRequest& request) {
        if (request.firstLine.find(" /first ") != std::string::npos) {
            return HttpServer::reply("302 Found", "moved", "Location: /second\r\n");
        }
        if (request.firstLine.find(" /second ") != std::string::npos) {
            return HttpServer::reply("301 Moved", "moved", "Location: /third\r\n");
        }
        return HttpServer::reply("200 OK", "here");
    });
    NQ::Curl curl(server.url("/first"));
    curl.setFollowLocation();
    std::string response;
    EXPECT_TRUE(curl.perform(response));
    // The "moved" bodies of the two redirects on the way must not get into the response.
    EXPECT_EQ(response, "here");
}

TEST(Curl, GivesUpOnRedirectsInACircle) {
    const HttpServer server(always(HttpServer::reply("302 Found", "", "Location: /again\r\n")));
    NQ::Curl curl(server.url());
    curl.setFollowLocation();
    std::string response;
    EXPECT_FALSE(curl.perform(response));
    // The first request and five redirects make 6; the next redirect is refused.
    EXPECT_EQ(server.requests().size(), 6u);
}

TEST(Curl, SpeaksNothingButHttp) {
    std::atomic<bool> reached = false;
    const LoopbackServer other([&](LoopbackServer::Stream&) { reached = true; });
    const std::string ftp = "ftp://127.0.0.1:" + other.port() + "/file";
    const HttpServer server(always(HttpServer::reply("302 Found", "", "Location: " + ftp + "\r\n")));
    // The protocol is refused when asked for directly, and also when an HTTP server redirects to
    // it. The flag shows that not even a connection to the FTP port was made.
    for (const std::string& url : {std::string("file:///etc/passwd"), ftp, server.url()}) {
        NQ::Curl curl(url);
        curl.setFollowLocation();
        std::string response;
        EXPECT_FALSE(curl.perform(response)) << url;
        EXPECT_EQ(response, "") << url;
    }
    EXPECT_FALSE(reached);
}

TEST(Curl, EndsABodyThatIsTooLong) {
    const LoopbackServer server([](LoopbackServer::Stream& client) {
        // Without a Content-Length the client cannot refuse the body in advance and has to count
        // what arrives. The server offers up to 100 MiB and stops early once the client hangs up
        // and the stream fails.
        client << "HTTP/1.1 200 OK\r\n\r\n";
        const std::string megabyte(1 << 20, 'x');
        for (int i = 0; i < 100 && client; ++i) client << megabyte;
    });
    NQ::Curl curl("http://127.0.0.1:" + server.port());
    std::string response;
    EXPECT_FALSE(curl.perform(response));
    EXPECT_LE(response.size(), NQ::Curl::kMaxResponseBytes);
}

TEST(Curl, EndsARequestThatIsNeverAnswered) {
    // Takes in the request and goes on reading, which keeps the connection open without an answer
    // until the client leaves.
    LoopbackServer silent([](LoopbackServer::Stream& client) { client.get(), client.ignore(10'000); });
    NQ::Curl curl("http://127.0.0.1:" + silent.port());
    curl.setMaxRequestTime(0.05);
    curl.setPrintLogs(true);
    const ErrorLog log;
    std::string response;
    // Printing is switched on for this request, so its trace is caught here to keep it out of the
    // test output.
    testing::internal::CaptureStderr();
    EXPECT_FALSE(curl.perform(response));
    testing::internal::GetCapturedStderr();
    ASSERT_EQ(log.entries().size(), 1u);
    EXPECT_THAT(log.entries()[0].location, testing::MatchesRegex("NQ/Curl/NQCurl:[0-9]+ perform"));
    // The code is 0 because no status line ever came. The wording of the timeout is libcurl's and
    // varies, hence the two alternatives.
    EXPECT_THAT(log.entries()[0].message,
                testing::MatchesRegex("Error http code 0 error description '.* (timed out|Timeout).*"));
}

TEST(Curl, ReportsProgressAndStopsWhenToldTo) {
    const HttpServer server(always(HttpServer::reply("200 OK", std::string(100'000, 'x'))));
    std::string response;

    double downloaded = 0;
    NQ::Curl whole(server.url());
    // The function gets the pointer given as the second argument, and returning 0 lets the
    // transfer go on. The last value seen must be the full 100,000 bytes.
    whole.setProgressFunction(
        [](void* data, double, double now, double, double) {
            *static_cast<double*>(data) = now;
            return 0;
        },
        &downloaded);
    EXPECT_TRUE(whole.perform(response));
    EXPECT_EQ(downloaded, 100'000);

    NQ::Curl stopped(server.url());
    // Any result other than 0 makes libcurl abort the transfer, so perform fails.
    stopped.setProgressFunction([](void*, double, double, double, double) { return 1; }, nullptr);
    EXPECT_FALSE(stopped.perform(response));
}

TEST(Curl, TracesTheTransferInRowsOfPrintableCharacters) {
    const HttpServer server(always(HttpServer::reply("200 OK", "\x01" + std::string(64, 'x'))));
    NQ::Curl curl(server.url("/farm"));
    curl.setPrintLogs(true);
    std::string response;
    testing::internal::CaptureStderr();
    EXPECT_TRUE(curl.perform(response));
    const std::string trace = testing::internal::GetCapturedStderr();
    EXPECT_THAT(trace, HasSubstr("== Info: "));
    // A line end also ends a row: "GET /farm HTTP/1.1" has 18 characters, and with its CR and LF
    // the next row starts at 20, which is 0x14.
    EXPECT_THAT(trace, HasSubstr("\n0000: GET /farm HTTP/1.1\n0014: Host: 127.0.0.1"));
    // A row holds 64 characters, so the 65 bytes need two: a dot for the unprintable \x01 with 63
    // x, then the last x at offset 0x40.
    EXPECT_THAT(trace, HasSubstr("<= Recv data, 0000000065 bytes (0x00000041)\n0000: ." +
                                 std::string(63, 'x') + "\n0040: x\n"));
}

TEST(Curl, TheProcessMayEndDuringARequest) {
    // This style starts the test program anew for the child instead of going on in a fork of a
    // process that may have threads.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto endDuringRequests = [] {
        // atexit takes a plain function, which cannot capture, so what the handler shares with the
        // thread is static.
        static std::atomic<int> requests = 0;
        static std::atomic<int> lastRequest = 1000;
        static std::thread client;
        // Whatever the libraries do at the exit comes before this, and the end of the server's statics after.
        std::atexit([] {
            // Lets the thread begin further requests while the exit is under way, then has it
            // stop. Without the join, destroying the running std::thread would terminate the
            // process and the exit code would not be 0.
            lastRequest = requests + 2;
            client.join();
        });
        client = std::thread([] {
            // The socket listens, so that each request sets up its encryption.
            const LoopbackServer server([](LoopbackServer::Stream&) {});
            for (; requests < lastRequest; ++requests) {
                NQ::Curl curl("https://127.0.0.1:" + server.port());
                std::string response;
                curl.perform(response);
            }
        });
        while (requests < 2) std::this_thread::yield();
        std::exit(0);
    };
    EXPECT_EXIT(endDuringRequests(), testing::ExitedWithCode(0), "");
}
