/*
 * A blocking TCP client built on asynchronous asio operations, so that connecting, reading and
 * writing can each have a deadline. connectToHost() makes a new Connection, resolves the host and
 * connects; sendMessage() and readMessage() then run one operation at a time through its
 * runUntil(). Failures there set error_ and leave their text in SocketErrorDescription, and
 * sending is refused until a new connection succeeds. finishSending() belongs before disconnect(),
 * while the connection still stands.
 */
#include "NQ/Socket/Socket.h"

#include "NQ/ErrorReport.h"
#include "NQ/Socket/SocketErrorDescription.h"
#include "engine/java/JavaBridge.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>

#include <array>

using asio::ip::tcp;
using std::chrono::steady_clock;

struct Socket::Connection {
    struct Outcome {
        std::error_code error;
        std::size_t transferred = 0;
    };

    // Must be declared before the socket, which uses it from construction to destruction.
    asio::io_context service;
    tcp::socket socket{service};

    // Waits for the operation that start begins. One that is not over in time is called off.
    template <class Start>
    Outcome runUntil(steady_clock::time_point deadline, Start start) {
        Outcome outcome;
        // The default count lets one handler serve connecting, which reports an error alone, as
        // well as reads and writes.
        start([&outcome](const std::error_code& error, std::size_t transferred = 0) {
            outcome = {error, transferred};
        });
        // A service that ran out of work stays stopped; without this the second operation would
        // not be run at all.
        service.restart();
        service.run_until(deadline);
        // Stopped means that no work is left, so the handler has run and filled outcome.
        if (service.stopped()) return outcome;
        std::error_code ignored;
        socket.cancel(ignored);
        // Cancelling only queues the handler. It must run before this method returns, because it
        // refers to the local outcome, and the operation may still refer to the caller's buffer.
        service.run();
        return {asio::error::timed_out};
    }

    std::error_code resolve(const std::string& host, const std::string& port, tcp::endpoint& endpoint) {
        std::error_code error;
        // The port must be digits; service names such as "http" are not looked up.
        const auto found = tcp::resolver(service).resolve(host, port, tcp::resolver::numeric_service, error);
        if (!error) endpoint = *found.begin();
        return error;
    }

    std::error_code connect(const tcp::endpoint& endpoint, steady_clock::time_point deadline) {
        const auto connecting = [&](auto done) { socket.async_connect(endpoint, done); };
        const std::error_code error = runUntil(deadline, connecting).error;
        std::error_code ignored;
        if (error == asio::error::timed_out) socket.close(ignored);
        return error;
    }
};

Socket::Socket() = default;

Socket::~Socket() { disconnect(); }

bool Socket::connectToHost(const std::string& host, const std::string& port) {
    // Taken before the lookup, so the time spent resolving shortens what is left for connecting.
    const auto deadline = steady_clock::now() + connectTimeout;
    connected_ = false;
    try {
        // A successful replacement destroys the previous connection and so closes its socket.
        connection_ = std::make_unique<Connection>();
    } catch (const std::system_error& error) {
        fail(error.code());
        return false;
    }

    tcp::endpoint endpoint;
    if (const std::error_code unresolved = connection_->resolve(host, port, endpoint)) {
        reportError("Error during resolvong socket");
        SocketErrorDescription::instance()->setDescription(unresolved.message());
        error_ = true;
    } else if (const std::error_code refused = connection_->connect(endpoint, deadline)) {
        fail(refused);
    } else {
        error_ = false;
        connected_ = true;
        return true;
    }
    // Holds after a failed lookup, when the socket was never opened, and after a timeout, when
    // connect() closed it. A refused connection leaves it open.
    if (!connection_->socket.is_open()) reportError("Socket not open");
    return false;
}

void Socket::fail(const std::error_code& error) {
    SocketErrorDescription::instance()->setError(error);
    error_ = true;
}

void Socket::disconnect() {
    connected_ = false;
    error_ = false;
    if (!connection_) return;
    std::error_code error;
    connection_->socket.shutdown(tcp::socket::shutdown_both, error);
    // Overwrites the result of shutdown(), which fails if the connection is already gone. Only a
    // failed close is reported, and disconnecting twice is harmless.
    connection_->socket.close(error);
    if (error) reportError("Exception: " + error.message());
}

// To close with something unread would reset the connection, and what is on its way would be lost.
void Socket::finishSending() {
    if (!isConnected()) return;
    std::error_code ended;
    connection_->socket.shutdown(tcp::socket::shutdown_send, ended);
    // One deadline covers all the reads, so a peer that keeps sending cannot prolong the wait. The
    // peer's own close arrives as an end-of-file error and ends the loop.
    const auto deadline = steady_clock::now() + farewellTimeout;
    std::array<char, 4096> unread;
    const auto reading = [&](auto done) { connection_->socket.async_read_some(asio::buffer(unread), done); };
    while (!ended) ended = connection_->runUntil(deadline, reading).error;
}

int Socket::getAvailableBytes() const {
    if (!connection_) return 0;
    std::error_code error;
    const std::size_t available = connection_->socket.available(error);
    return error ? 0 : static_cast<int>(available);
}

// Returns as soon as some bytes are there: asked for 100 when 40 have arrived, it gives 40, and
// the caller must ask again for the rest. Zero means that no read was tried; a timeout or a
// connection closed by the peer gives -1.
int Socket::readMessage(std::size_t size, char* buffer, std::size_t bufferSize) {
    if (!connection_) return 0;
    if (size > bufferSize) {
        reportError("Reding buffer too small");
        return 0;
    }
    if (size == 0) return 0;
    const auto reading = [&](auto done) {
        connection_->socket.async_read_some(asio::buffer(buffer, size), done);
    };
    const auto [error, count] = connection_->runUntil(steady_clock::now() + transferTimeout, reading);
    if (!error) return static_cast<int>(count);
    fail(error);
    return -1;
}

bool Socket::sendMessage(const char* buffer, std::size_t size) {
    // After a write that failed, the next would wait out its time for a sign that never comes.
    if (!connected_ || error_) return false;
    // A write may take only a part: if 4096 of 10000 bytes go out, the next round starts at buffer
    // + 4096 with 5904 left and a fresh timeout. After a failure, earlier parts may already have
    // been sent.
    for (std::size_t sent = 0; sent < size;) {
        const auto writing = [&](auto done) {
            connection_->socket.async_write_some(asio::buffer(buffer + sent, size - sent), done);
        };
        const auto [error, count] = connection_->runUntil(steady_clock::now() + transferTimeout, writing);
        if (error) {
            fail(error);
            return false;
        }
        sent += count;
    }
    return true;
}

bool Socket::isNetrorkReachable() {
    const auto online = engine::java::callBool("ru/quorvo/games/mobile/utils/Utils", "isOnline", "()Z");
    if (!online) reportError("Error to get methodInfo");
    // Without an answer from Java the network counts as unreachable.
    return online.value_or(false);
}
