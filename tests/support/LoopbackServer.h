#pragma once

#include <asio/ip/tcp.hpp>

#include <functional>
#include <string>
#include <thread>

// A TCP server on a free port of the loopback address. It serves one client after another.
class LoopbackServer {
public:
    using Stream = asio::ip::tcp::iostream;
    using Session = std::function<void(Stream& client)>;

    explicit LoopbackServer(Session session);
    // Waits for the session that runs.
    ~LoopbackServer();
    LoopbackServer(const LoopbackServer&) = delete;
    LoopbackServer& operator=(const LoopbackServer&) = delete;

    std::string port() const;

private:
    void acceptNext();

    Session session_;
    asio::io_context service_;
    asio::ip::tcp::acceptor acceptor_;
    std::thread thread_;
};
