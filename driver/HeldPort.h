#pragma once

#include <asio/ip/tcp.hpp>

// Keeps the port of a server that is down: it refuses connections, and no other program is given it. The
// server itself can have it back at any time.
class HeldPort {
public:
    explicit HeldPort(const std::string& port) {
        using asio::ip::tcp;
        socket_.open(tcp::v4());
        socket_.set_option(tcp::acceptor::reuse_address(true));
        socket_.bind({asio::ip::address_v4::loopback(), static_cast<asio::ip::port_type>(std::stoi(port))});
    }

private:
    asio::io_context service_;
    asio::ip::tcp::acceptor socket_{service_}; // never listens
};
