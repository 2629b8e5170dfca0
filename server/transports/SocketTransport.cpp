/*
 * Carries frames over TCP, with one Connection for each accepted socket. A connection reads a
 * header, then a body, hands the request to the game and begins again, while the game's answers go
 * out through a queue of their own. Sockets, timers and buffers are touched only by handlers of
 * the context, which therefore need no lock; send and close post their work there.
 */
#include "server/transports/SocketTransport.h"

#include "server/services/Game.h"
#include "server/transports/Frames.h"

#include <asio/post.hpp>
#include <asio/read.hpp>
#include <asio/write.hpp>

using asio::ip::tcp;
using namespace std::chrono_literals;

namespace server {

// For the first frame, and for the rest of one that has begun.
static constexpr auto kPatience = 30s;

namespace {

// Kept alive by the handlers of its pending transfers and by whoever else holds the link. It must
// be made by make_shared, as its handlers ask for shared_from_this.
class Connection : public Link, public std::enable_shared_from_this<Connection> {
public:
    Connection(tcp::socket socket, Game& game)
        : socket_(std::move(socket)), deadline_(socket_.get_executor()), game_(game) {}

    void start() {
        asio::error_code ignored;
        socket_.set_option(tcp::no_delay(true), ignored);
        setDeadline();
        readHeader();
    }

    void send(const Value& message) override {
        // The frame is made before posting, so the message needn't outlive the call.
        asio::post(socket_.get_executor(), [self = shared_from_this(), frame = frameOf(message)] {
            self->waiting_ += frame;
            // Only the frames behind the current write count towards the limit.
            self->waiting_.size() > kLongestBacklog ? self->end() : self->write();
        });
    }

    void close() override {
        asio::post(socket_.get_executor(), [self = shared_from_this()] {
            self->isClosing_ = true;
            self->setDeadline();
            self->write();
        });
    }

private:
    // The handler of a transfer, which goes on with `next` unless the connection has failed.
    auto then(void (Connection::*next)()) {
        // Holding `self` keeps the socket and the buffers in place until the transfer is over.
        return [self = shared_from_this(), next](const asio::error_code& error, std::size_t) {
            error ? self->end() : (*self.*next)();
        };
    }

    void setDeadline() {
        // Setting a new time cancels the wait before it, whose handler then gets an error and does
        // nothing.
        deadline_.expires_after(kPatience);
        // Held weakly, or the timer alone would keep a finished connection alive for up to 30
        // seconds.
        deadline_.async_wait([weak = weak_from_this()](const asio::error_code& cancelled) {
            if (const auto self = weak.lock(); self && !cancelled) self->end();
        });
    }

    // Sets no deadline: after the first request a client may be silent between frames for as long
    // as it likes.
    void readHeader() { asio::async_read(socket_, asio::buffer(header_), then(&Connection::readBody)); }

    void readBody() {
        const std::size_t length = lengthIn(header_);
        // Checked before the buffer grows, as four bytes can announce nearly 4 GB. The header 0,
        // 0, 1, 0 means 256 bytes and passes.
        if (length == 0 || length > kLongestRequest) return end();
        body_.resize(length);
        setDeadline();
        asio::async_read(socket_, asio::buffer(body_), then(&Connection::handOver));
    }

    void handOver() {
        const std::optional<Value> request = decodeRequest(body_);
        if (!request) return end();
        // Once closing, requests are still read but dropped, and the deadline goes on running.
        if (!isClosing_) {
            deadline_.cancel();
            game_.receive(shared_from_this(), *request);
        }
        readHeader();
    }

    void write() {
        // A filled writing_ means that a write is under way, and its bytes mustn't move. New
        // frames gather in waiting_ until onWritten calls again, and then leave together.
        if (!writing_.empty()) return;
        if (!waiting_.empty()) {
            writing_.swap(waiting_);
            // To a client that has left nothing more is written, but what it sent before still counts.
            asio::async_write(socket_, asio::buffer(writing_),
                              [self = shared_from_this()](const asio::error_code& error, std::size_t) {
                                  // After an error writing_ stays filled, which keeps any later
                                  // write from starting.
                                  if (!error) self->onWritten();
                              });
        } else if (isClosing_) {
            // Closing with requests unread would reset the connection, and the last messages would be lost.
            asio::error_code ignored;
            socket_.shutdown(tcp::socket::shutdown_send, ignored);
        }
    }

    void onWritten() {
        writing_.clear();
        write();
    }

    // Can run twice: closing the socket makes a pending read fail, and its handler comes here
    // again. The game must therefore bear being told to forget a link it no longer has.
    void end() {
        asio::error_code ignored;
        socket_.close(ignored);
        game_.forget(*this);
    }

    tcp::socket socket_;
    asio::steady_timer deadline_;
    Game& game_;
    FrameHeader header_{};
    std::string body_;
    std::string writing_;
    std::string waiting_;
    bool isClosing_ = false;
};

}

SocketTransport::SocketTransport(asio::io_context& context, Game& game, const std::string& host,
                                 int preferredPort)
    : game_(game), acceptor_(context, tcp::v4()), pause_(context) {
    const asio::ip::address address = asio::ip::make_address(host);
    acceptor_.set_option(tcp::acceptor::reuse_address(true));
    asio::error_code inUse;
    acceptor_.bind({address, static_cast<asio::ip::port_type>(preferredPort)}, inUse);
    // Without an error code this one throws, so an address that this machine doesn't have is still
    // reported.
    if (inUse) acceptor_.bind({address, 0});
    acceptor_.listen();
    accept();
}

void SocketTransport::accept() {
    acceptor_.async_accept([this](const asio::error_code& error, tcp::socket socket) {
        if (!error) {
            // From here on its own handlers own the connection; the transport keeps no list.
            std::make_shared<Connection>(std::move(socket), game_)->start();
            return accept();
        }
        // Out of descriptors, most likely.
        pause_.expires_after(100ms);
        pause_.async_wait([this](const asio::error_code&) { accept(); });
    });
}

}
