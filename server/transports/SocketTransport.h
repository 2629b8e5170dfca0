#pragma once

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/steady_timer.hpp>

namespace server {

class Game;

// Frames over TCP. It works on the thread that runs the context.
class SocketTransport {
public:
    // Takes any free port when the preferred one is 0 or in use.
    SocketTransport(asio::io_context& context, Game& game, const std::string& host, int preferredPort);

    int port() const { return acceptor_.local_endpoint().port(); }

private:
    void accept();

    Game& game_;
    asio::ip::tcp::acceptor acceptor_;
    asio::steady_timer pause_;
};

}
