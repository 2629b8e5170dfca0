#pragma once

#include <asio/awaitable.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/ssl/context.hpp>

#include <functional>
#include <future>
#include <list>
#include <memory>
#include <optional>
#include <string>
#include <thread>

namespace server {

class Certificate;

// The sockets of a web server. A request gets a thread only once it has arrived whole, so that slow ones keep
// nobody waiting.
class WebListener {
public:
    // Makes the bytes of a reply from those of a request.
    using Answer = std::function<std::string(const std::string& request)>;

    // Port 0 is any free one. With a certificate it speaks TLS. Throws when the port can't be had.
    WebListener(const std::string& host, int port, const Certificate* certificate, Answer answer);
    // Waits for the answers that are being made.
    ~WebListener();

    int port() const { return acceptor_.local_endpoint().port(); }
    void start();

private:
    asio::awaitable<void> accept();
    template <class Socket>
    asio::awaitable<void> serve(std::shared_ptr<Socket> socket);
    asio::awaitable<std::string> answerOnThread(std::string request);

    const Answer answer_;
    asio::io_context context_;
    asio::ip::tcp::acceptor acceptor_;
    std::optional<asio::ssl::context> encryption_;
    std::list<std::future<void>> answers_; // that are being made
    std::thread thread_;
};

}
