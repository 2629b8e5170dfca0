/*
 * Passes bytes between the game and one server port, and can hold, change or cut them on the way.
 * One thread runs the service and alone touches the sockets, ambushes and held pieces; the public
 * methods that reach these post their work there and wait for it. They must therefore not be
 * called from a fault, which runs in that thread and would wait for itself. Each accepted
 * connection gets two Passages, one for each direction, which read a piece, ask meet for its fate
 * and write it before they read again.
 */
#include "driver/Proxy.h"

#include <asio/executor_work_guard.hpp>
#include <asio/post.hpp>
#include <asio/write.hpp>
#include <netinet/tcp.h>

#include <algorithm>
#include <future>
#include <utility>

using asio::ip::tcp;

static constexpr std::size_t kMaxPiece = 1 << 20;

static tcp::endpoint loopback(int port) {
    return {asio::ip::address_v4::loopback(), static_cast<asio::ip::port_type>(port)};
}

// A sender keeps a small piece back until the one before it is acknowledged, which the system would put off.
static void acknowledgeNow(tcp::socket& socket) {
    // The system drops this option again by itself, so it has to be set anew each time.
    const int on = 1;
    if (socket.is_open()) setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_QUICKACK, &on, sizeof on);
}

// One direction of one connection.
class Proxy::Passage : public std::enable_shared_from_this<Passage> {
public:
    Passage(Proxy& proxy, Direction direction, Socket from, Socket to)
        : proxy_(proxy), direction_(direction), from_(std::move(from)), to_(std::move(to)) {}

    void read() {
        // Waits without a buffer, so that all passages can share the one large piece_. The bound
        // pointer keeps the passage alive while it waits.
        from_->async_wait(tcp::socket::wait_read, std::bind_front(&Passage::onReadable, shared_from_this()));
    }

private:
    void onReadable(std::error_code error) {
        const std::size_t count =
            error ? 0 : from_->read_some(asio::buffer(proxy_.piece_.get(), kMaxPiece), error);
        if (error) return hangUp();
        // Copied at once, because the next passage that reads overwrites the shared buffer.
        bytes_.assign(proxy_.piece_.get(), count);
        const Fate fate = proxy_.meet(direction_, bytes_);
        if (fate != Hold) return write(fate);
        // Nothing more is read from this connection in this direction until the piece is released,
        // so later bytes wait in the socket and keep their order.
        proxy_.held_[direction_].push_back(std::bind_front(&Passage::write, shared_from_this(), Pass));
    }

    void write(Fate fate) {
        ++proxy_.piecesPassed_;
        // The bytes must stay untouched until they are written, which is why the next read starts
        // only in the handler.
        asio::async_write(*to_, asio::buffer(bytes_),
                          [self = shared_from_this(), fate](const std::error_code& error, std::size_t) {
                              error || fate == PassAndHangUp ? self->hangUp() : self->read();
                          });
    }

    void hangUp() {
        // Closing both sockets also ends the passage of the other direction, whose pending wait or
        // write then fails.
        std::error_code ignored;
        from_->close(ignored);
        to_->close(ignored);
    }

    Proxy& proxy_;
    const Direction direction_;
    const Socket from_;
    const Socket to_;
    std::string bytes_;
};

Proxy::Proxy(const std::string& serverPort)
    : entrance_(loopback(0)), server_(loopback(std::stoi(serverPort))),
      piece_(std::make_unique_for_overwrite<char[]>(kMaxPiece)) {
    listen();
    // Port 0 lets the system choose. The chosen port is kept, so listening again after a closure
    // uses the same one.
    entrance_ = acceptor_.local_endpoint();
    thread_ = std::thread([this] {
        // Without this, run would return as soon as nothing is pending, and later posts would
        // never be done.
        const auto evenWhenClosed = asio::make_work_guard(service_);
        service_.run();
    });
}

Proxy::~Proxy() {
    service_.stop();
    thread_.join();
}

void Proxy::inOwnThread(const std::function<void()>& work) {
    std::packaged_task<void()> task(work);
    std::future<void> done = task.get_future();
    asio::post(service_, [owned = std::move(task)]() mutable { owned(); });
    // Also throws here what the work has thrown in the other thread. As the caller waits, the work
    // may capture its locals by reference.
    done.get();
}

void Proxy::setOpen(bool isOpen) {
    inOwnThread([&] {
        // Ends the pending accept with an error. Connections that already stand are left alone.
        acceptor_.close();
        heldWhileClosed_.reset();
        if (isOpen) {
            listen();
        } else {
            heldWhileClosed_.emplace(port());
        }
    });
}

void Proxy::strike(Direction direction, const std::string& mark, Fault fault, int times) {
    inOwnThread([&] { ambushes_.push_back({direction, mark, std::move(fault), times}); });
}

int Proxy::strikesAt(const std::string& mark) {
    int count = 0;
    inOwnThread([&] { count = strikes_[mark]; });
    return count;
}

void Proxy::release() {
    inOwnThread([this] {
        for (const Direction direction : {ToServer, ToGame}) releaseHeld(direction);
    });
}

void Proxy::releaseHeld(Direction direction) {
    // The list is emptied before the pieces go on, so whatever is held later starts a new one.
    for (const auto& goOn : std::exchange(held_[direction], {})) goOn();
}

void Proxy::holdEverything() {
    inOwnThread([this] { holdsEverything_ = true; });
}

bool Proxy::letThrough(Direction direction) {
    bool hasPassed = false;
    inOwnThread([&] {
        // Compared afterwards to see whether any piece was sent on, a held one or a new one.
        const std::size_t before = piecesPassed_;
        passing_ = direction;
        releaseHeld(direction);
        do {
            // Repeated each round, since a sender may keep its next piece back until this one is
            // acknowledged. The loop ends when no handler is ready.
            for (const Socket& socket : sockets_) acknowledgeNow(*socket);
        } while (service_.poll() > 0);
        passing_.reset();
        hasPassed = piecesPassed_ > before;
    });
    return hasPassed;
}

bool Proxy::reachesServer() {
    std::error_code refused;
    inOwnThread([&] { tcp::socket(service_).connect(server_, refused); });
    return !refused;
}

void Proxy::hangUp() {
    inOwnThread([this] {
        std::error_code ignored;
        for (const Socket& socket : sockets_) socket->close(ignored);
        held_.clear();
    });
}

void Proxy::listen() {
    acceptor_ = tcp::acceptor(service_, entrance_);
    acceptNext();
}

void Proxy::acceptNext() {
    acceptor_.async_accept([this](const std::error_code& error, tcp::socket accepted) {
        if (error) return;
        // Asked for before the server is reached, so one refused connection doesn't stop later
        // ones.
        acceptNext();
        const auto game = std::make_shared<tcp::socket>(std::move(accepted));
        const auto server = std::make_shared<tcp::socket>(service_);
        std::error_code refused;
        server->connect(server_, refused);
        if (refused) return;
        // Forgets connections that have ended, or the list would grow with each new one.
        std::erase_if(sockets_, [](const Socket& socket) { return !socket->is_open(); });
        for (const Socket& socket : {game, server}) {
            socket->set_option(tcp::no_delay(true), refused);
            sockets_.push_back(socket);
        }
        std::make_shared<Passage>(*this, ToServer, game, server)->read();
        std::make_shared<Passage>(*this, ToGame, server, game)->read();
    });
}

Proxy::Fate Proxy::meet(Direction direction, std::string& bytes) {
    // An empty passing_ differs from both directions, so outside letThrough everything is held.
    if (holdsEverything_ && passing_ != direction) return Hold;
    for (Ambush& ambush : ambushes_) {
        if (ambush.direction != direction || ambush.timesLeft == 0) continue;
        // The mark must lie within one piece; one that is split over two isn't found.
        if (bytes.find(ambush.mark) == std::string::npos) continue;
        --ambush.timesLeft;
        ++strikes_[ambush.mark];
        // The first ambush that fits, in the order they were laid, decides alone, and its fault
        // may change the bytes before they are written.
        return ambush.fault(bytes);
    }
    return Pass;
}
