/*
 * Accepts and serves clients on one background thread; the next accept is begun only after a
 * session returns, so sessions never overlap.
 */
#include "tests/support/LoopbackServer.h"

using asio::ip::tcp;

LoopbackServer::LoopbackServer(Session session)
    : session_(std::move(session)), acceptor_(service_, {asio::ip::address_v4::loopback(), 0}) {
    // Queued before the thread starts, since run() returns at once when it has no work.
    acceptNext();
    thread_ = std::thread([this] { service_.run(); });
}

LoopbackServer::~LoopbackServer() {
    service_.stop();
    thread_.join();
}

std::string LoopbackServer::port() const { return std::to_string(acceptor_.local_endpoint().port()); }

void LoopbackServer::acceptNext() {
    acceptor_.async_accept([this](const std::error_code& error, tcp::socket client) {
        if (error) return;
        Stream stream(std::move(client));
        session_(stream);
        acceptNext();
    });
}
