/*
 * Checks Socket over real TCP connections on the local machine: whole transfers, a peer that
 * closes, a peer that stays silent, and failures to connect. One kind of server runs a handler for
 * its client, the other never accepts one. A failure closes the socket, is kept in the shared
 * SocketErrorDescription and goes to the error log. Where a test has to wait for a timeout, it
 * shortens that timeout first.
 */
#include "NQ/Socket/Socket.h"

#include "NQ/Socket/SocketErrorDescription.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeJava.h"
#include "tests/support/LoopbackServer.h"

#include <gmock/gmock.h>

#include <asio/error.hpp>

#include <future>
#include <list>

using namespace std::chrono_literals;
using asio::ip::tcp;

static const std::string loopback = "127.0.0.1";

// Has no time limit, so it suits only a peer that is certain to answer.
static void waitForBytes(const Socket& socket) {
    while (!socket.isDataForReadingAvailable()) std::this_thread::yield();
}

// Listens, and never takes a client: connections stand, and nothing is read or answered.
class SilentServer {
public:
    // The acceptor binds to port 0, which lets the system choose a free port, so the real number
    // has to be asked for.
    std::string port() const { return std::to_string(acceptor_.local_endpoint().port()); }

    // From then on who connects gets no answer.
    void fillQueue() {
        // Shrinks the queue of waiting connections to the least the system allows, so that a few
        // clients fill it.
        acceptor_.listen(0);
        do {
            // Adds clients until one gets no answer within 50 ms; run_for then returns 0, as no
            // handler ran. The restart is needed because the service stops once it runs out of
            // work, and would return 0 at once.
            clients_.emplace_back(service_).async_connect(acceptor_.local_endpoint(), [](auto) {});
            service_.restart();
        } while (service_.run_for(50ms) > 0);
    }

private:
    // Declared first and so destroyed last, after the acceptor and the clients that use it.
    asio::io_context service_;
    tcp::acceptor acceptor_{service_, {asio::ip::address_v4::loopback(), 0}};
    // A list does not move its elements as it grows, which a pending connect relies on. The
    // clients stay open here to keep the queue full.
    std::list<tcp::socket> clients_;
};

TEST(Socket, SendsAndReceivesWholeBuffers) {
    // Far more than a single write usually takes, so sendMessage has to continue after partial
    // writes.
    const std::string sent(3'000'000, 'x');
    // Declared before the server, whose handler uses it.
    std::promise<std::string> received;
    const LoopbackServer server([&](LoopbackServer::Stream& client) {
        std::string text(sent.size(), ' ');
        client.read(text.data(), static_cast<std::streamsize>(text.size()));
        received.set_value(text);
        client << "answer" << std::flush;
        // Waits for the client to close, so the connection stays up during the reads below.
        client.get();
    });
    Socket socket;
    EXPECT_FALSE(socket.sendMessage("early", 5));
    ASSERT_TRUE(socket.connectToHost(loopback, server.port()));
    EXPECT_TRUE(socket.isConnected());
    EXPECT_TRUE(socket.sendMessage(sent.data(), sent.size()));
    EXPECT_EQ(received.get_future().get(), sent);

    waitForBytes(socket);
    EXPECT_EQ(socket.getAvailableBytes(), 6);
    // Zeroed, so the six bytes read into it end as a string.
    char buffer[8] = "";
    EXPECT_EQ(socket.readMessage(2, buffer, sizeof buffer), 2);
    // Asks for 8 bytes with room for 6: the call returns 0 and takes nothing, since the next read
    // still gets the 4 bytes left.
    EXPECT_EQ(socket.readMessage(8, buffer + 2, 6), 0);
    // Returns what is there, 4 bytes, instead of waiting for the 6 it asked for.
    EXPECT_EQ(socket.readMessage(6, buffer + 2, 6), 4);
    EXPECT_STREQ(buffer, "answer");

    socket.disconnect();
    EXPECT_FALSE(socket.isConnected());
    EXPECT_FALSE(socket.sendMessage("late", 4));
}

TEST(Socket, NoticesThatThePeerLeft) {
    // Returns after the first byte, which ends the connection from the server's side.
    const LoopbackServer server([](LoopbackServer::Stream& client) { client.get(); });
    Socket socket;
    ASSERT_TRUE(socket.connectToHost(loopback, server.port()));
    ASSERT_TRUE(socket.sendMessage("x", 1));
    char byte;
    // The end of the connection is reported as -1, apart from 0 for a read that took nothing.
    EXPECT_EQ(socket.readMessage(1, &byte, 1), -1);
    EXPECT_FALSE(socket.isConnected());
    EXPECT_TRUE(SocketErrorDescription::instance()->isError());
    socket.disconnect();
    EXPECT_FALSE(socket.isConnected());

    // The same object can connect again after a loss.
    ASSERT_TRUE(socket.connectToHost(loopback, server.port()));
    EXPECT_TRUE(socket.isConnected());
}

TEST(Socket, DoesNotWaitForAPeerThatAWriteHasFoundGone) {
    const LoopbackServer server([](LoopbackServer::Stream& client) { client.get(); });
    Socket socket;
    // After the peer has closed, the next write may still succeed, because the system learns of it
    // with a delay. The loop therefore sends until a write fails.
    ASSERT_TRUE(socket.connectToHost(loopback, server.port()));
    while (socket.sendMessage("x", 1)) std::this_thread::sleep_for(1ms);
    EXPECT_FALSE(socket.sendMessage("x", 1));
    // The failure has to come from the broken connection, not from a transfer timeout that ran
    // out.
    EXPECT_THAT(SocketErrorDescription::instance()->description(),
                testing::Not(testing::HasSubstr("timed out")));
}

TEST(Socket, GivesUpOnASilentPeer) {
    const SilentServer server;
    Socket socket;
    socket.transferTimeout = 20ms;
    // Succeeds although nobody accepts, because the system completes connections that wait in the
    // queue.
    ASSERT_TRUE(socket.connectToHost(loopback, server.port()));
    char byte;
    EXPECT_EQ(socket.readMessage(1, &byte, 1), -1);
    EXPECT_FALSE(socket.isConnected());

    // More than the system's buffers on both sides hold, so sending has to stop and wait for a
    // reader that does not exist.
    const std::string tooMuchForTheBuffers(50'000'000, 'x');
    ASSERT_TRUE(socket.connectToHost(loopback, server.port()));
    EXPECT_FALSE(socket.sendMessage(tooMuchForTheBuffers.data(), tooMuchForTheBuffers.size()));
}

TEST(Socket, TellsWhyItCouldNotConnect) {
    SilentServer deaf;
    deaf.fillQueue();
    asio::io_context service;
    // Bound but not listening: the port is taken, so no other program can answer there, and
    // connections are refused.
    const tcp::socket notListening(service, {asio::ip::address_v4::loopback(), 0});
    struct Case {
        std::string host;
        std::string port;
        std::string description;
        std::vector<std::string> reports;
    };
    // The numbers in brackets are Linux error codes, so these texts hold for that system.
    const std::string timedOut = "Connection timed out (110)";
    const std::string refused = "Connection refused (111)";
    for (const Case& c : {
             Case{"no such host",
                  "80",
                  "Host not found (authoritative)",
                  {"Error during resolvong socket", "Socket not open"}},
             Case{loopback, std::to_string(notListening.local_endpoint().port()), refused, {refused}},
             Case{loopback, deaf.port(), timedOut, {timedOut, "Socket not open"}},
         }) {
        // A new log in each round, so the reports of one case do not mix with the next.
        const ErrorLog log;
        Socket socket;
        if (c.description == timedOut) socket.connectTimeout = 50ms;
        EXPECT_FALSE(socket.connectToHost(c.host, c.port));
        EXPECT_FALSE(socket.isConnected());
        EXPECT_EQ(SocketErrorDescription::instance()->description(), c.description);
        EXPECT_EQ(log.messages(), c.reports);
        // Clearing the error must not make a failed socket look connected.
        socket.clearError();
        EXPECT_FALSE(socket.isConnected());
    }
}

TEST(Socket, AsksTheDeviceWhetherItIsOnline) {
    const std::string isOnline = "ru/quorvo/games/mobile/utils/Utils.isOnline()Z";
    for (const bool online : {true, false}) {
        const FakeJava java({{isOnline, online}});
        EXPECT_EQ(Socket::isNetrorkReachable(), online);
    }
    // No FakeJava exists here: a failed query counts as offline and is reported.
    const ErrorLog log;
    EXPECT_FALSE(Socket::isNetrorkReachable());
    EXPECT_EQ(log.messages(), std::vector<std::string>{"Error to get methodInfo"});
}

TEST(SocketErrorDescription, KeepsTheLastErrorUntilCleared) {
    auto* description = SocketErrorDescription::instance();
    const ErrorLog log;
    description->setError(asio::error::connection_refused);
    // An empty code means success and must not overwrite the error before it.
    description->setError({});
    EXPECT_EQ(description->description(), "Connection refused (111)");
    EXPECT_THAT(log.entries().at(0).location, testing::MatchesRegex("NQ/Socket/Socket:[0-9]+ setError"));
    description->clearError();
    EXPECT_FALSE(description->isError());
}
