/*
 * Accepts plain or TLS connections, reads one HTTP request from each, has the callback make the
 * reply and sends it. accept, serve and answerOnThread are coroutines on one context, run by one
 * thread, so they share the list of answers without a lock. Only the callback runs on other
 * threads, and it comes back by posting to the context. The destructor runs the context once more
 * itself, after that thread has ended.
 */
#include "server/transports/WebListener.h"

#include "server/transports/Certificate.h"
#include "server/transports/Frames.h"

#include <asio/co_spawn.hpp>
#include <asio/detached.hpp>
#include <asio/post.hpp>
#include <asio/read.hpp>
#include <asio/read_until.hpp>
#include <asio/redirect_error.hpp>
#include <asio/ssl/stream.hpp>
#include <asio/steady_timer.hpp>
#include <asio/use_awaitable.hpp>
#include <asio/write.hpp>

#include <algorithm>
#include <cctype>
#include <cstdlib>

using asio::use_awaitable;
using asio::ip::tcp;
using namespace std::chrono_literals;

namespace server {

// For a request to arrive, and for its reply to leave.
static constexpr auto kPatience = 30s;
// A head that goes on beyond this without a blank line makes the read fail, and the connection
// ends.
static constexpr std::size_t kLongestHead = 16 << 10;

using SecureSocket = asio::ssl::stream<tcp::socket>;

// 0 when the head of the request doesn't name it.
static std::size_t bodyLengthIn(std::string head) {
    // Names of header fields may come in any case. The letter is unsigned because tolower isn't
    // defined for negative values.
    std::ranges::transform(head, head.begin(), [](unsigned char letter) { return std::tolower(letter); });
    // The line break in front keeps longer names with the same ending, such as
    // "x-content-length:", from matching.
    constexpr std::string_view name = "\ncontent-length:";
    const std::size_t place = head.find(name);
    // Skips blanks and stops at the end of the line: " 42" gives 42, and text that is no number
    // gives 0. A number too large for the type becomes the largest one, which serve then finds too
    // long.
    return place == std::string::npos ? 0 : std::strtoull(&head[place + name.size()], nullptr, 10);
}

// Closes the socket in time, unless the timer is set anew or ends.
template <class Socket>
static void setDeadline(asio::steady_timer& timer, const std::shared_ptr<Socket>& socket) {
    // This also cancels an earlier wait on the same timer, so one timer serves both the request
    // and the reply.
    timer.expires_after(kPatience);
    timer.async_wait([weak = std::weak_ptr(socket)](const asio::error_code& cancelled) {
        asio::error_code ignored;
        if (const auto slow = weak.lock(); slow && !cancelled) slow->lowest_layer().close(ignored);
    });
}

WebListener::WebListener(const std::string& host, int port, const Certificate* certificate, Answer answer)
    : answer_(std::move(answer)), acceptor_(context_, tcp::v4()) {
    acceptor_.set_option(tcp::acceptor::reuse_address(true));
    asio::error_code inUse;
    acceptor_.bind({asio::ip::make_address(host), static_cast<asio::ip::port_type>(port)}, inUse);
    if (inUse) throw std::runtime_error("The port " + std::to_string(port) + " can't be opened.");
    acceptor_.listen();
    // encryption_ stays empty then, by which accept knows to serve plain sockets.
    if (!certificate) return;

    encryption_.emplace(asio::ssl::context::tls_server);
    asio::error_code damage;
    encryption_->use_certificate_chain_file(certificate->file, damage);
    // The same file holds both parts. The key is loaded second, so that it is checked against the
    // certificate, and only if that was read, so that an earlier error isn't overwritten.
    if (!damage) encryption_->use_private_key_file(certificate->file, asio::ssl::context::pem, damage);
    if (damage) throw std::runtime_error("The key in " + certificate->file.string() + " is damaged.");
}

WebListener::~WebListener() {
    // The order matters. Once the thread has ended nobody else changes answers_, and after the
    // waiting no callback uses this object any more. Each answer has by then posted its wake-up,
    // which the context runs only after a restart, as a stopped one returns at once.
    context_.stop();
    if (thread_.joinable()) thread_.join();
    for (const std::future<void>& answer : answers_) answer.wait();
    context_.restart();
    context_.poll(); // the last replies leave
}

void WebListener::start() {
    // Spawned before the thread starts, since run returns when there is no work. The endless
    // accept then keeps it running. Call start once: a running thread can't be assigned over.
    asio::co_spawn(context_, accept(), asio::detached);
    thread_ = std::thread([this] { context_.run(); });
}

asio::awaitable<void> WebListener::accept() {
    while (true) {
        asio::error_code failure;
        // The error is redirected into a variable, as an exception would end the loop and with it
        // the listener.
        tcp::socket socket = co_await acceptor_.async_accept(asio::redirect_error(use_awaitable, failure));
        if (failure) {
            // Out of descriptors, most likely.
            asio::steady_timer pause(context_, 100ms);
            co_await pause.async_wait(use_awaitable);
        } else if (encryption_) {
            // The handshake is left to serve, so a slow client doesn't keep others from being
            // accepted.
            auto secure = std::make_shared<SecureSocket>(std::move(socket), *encryption_);
            asio::co_spawn(context_, serve(std::move(secure)), asio::detached);
        } else {
            asio::co_spawn(context_, serve(std::make_shared<tcp::socket>(std::move(socket))), asio::detached);
        }
    }
}

// Whatever fails ends the connection: it is thrown, and nobody waits for it.
template <class Socket>
asio::awaitable<void> WebListener::serve(std::shared_ptr<Socket> socket) {
    socket->lowest_layer().set_option(tcp::no_delay(true));
    asio::steady_timer deadline(context_);
    // One deadline for the handshake, the head and the body together, so sending a byte now and
    // then doesn't extend it.
    setDeadline(deadline, socket);
    if constexpr (std::is_same_v<Socket, SecureSocket>)
        co_await socket->async_handshake(asio::ssl::stream_base::server, use_awaitable);

    std::string request;
    // Returns the length up to and including the blank line, but may have read further, so the
    // request can already hold some of the body.
    const std::size_t headLength = co_await asio::async_read_until(
        *socket, asio::dynamic_buffer(request, kLongestHead), "\r\n\r\n", use_awaitable);
    const std::size_t bodyLength = bodyLengthIn(request.substr(0, headLength));
    // One that is too long is refused without having been read.
    const std::size_t wanted = bodyLength > kLongestRequest ? 0 : headLength + bodyLength;
    // With a head of 200 bytes and a body of 1000, 1200 are wanted; if 700 have come, 500 more are
    // read. When the body is too long, 0 are wanted and the callback gets what is there.
    if (wanted > request.size())
        co_await asio::async_read(*socket, asio::dynamic_buffer(request),
                                  asio::transfer_exactly(wanted - request.size()), use_awaitable);

    // Making the reply has no time limit here, because a poll may rightly take nearly as long as
    // the deadline.
    deadline.cancel();
    const std::string reply = co_await answerOnThread(std::move(request));
    setDeadline(deadline, socket);
    co_await asio::async_write(*socket, asio::buffer(reply), use_awaitable);
    socket->lowest_layer().shutdown(tcp::socket::shutdown_send);
}

// A thread for each: a poll waits for long, and passwords are hashed slowly.
asio::awaitable<std::string> WebListener::answerOnThread(std::string request) {
    // Serves as a signal: it never runs out, and being cancelled means that the reply is ready.
    asio::steady_timer isMade(context_, asio::steady_timer::time_point::max());
    std::string reply;
    // The thread may write to these locals since the coroutine stays suspended until the signal.
    // The cancel is posted because it must run on the context's thread, after the wait has begun;
    // with nothing to cancel yet, it would be lost and the wait would never end. For the same
    // reason the callback mustn't throw.
    const auto answer = answers_.insert(answers_.end(), std::async(std::launch::async, [&] {
                                            reply = answer_(request);
                                            asio::post(context_, [&isMade] { isMade.cancel(); });
                                        }));
    asio::error_code cancelled;
    co_await isMade.async_wait(asio::redirect_error(use_awaitable, cancelled));
    // Destroying the future waits for its thread, which has nothing left to do but return.
    answers_.erase(answer);
    co_return reply;
}

}
