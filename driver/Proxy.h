#pragma once

#include "driver/HeldPort.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <thread>
#include <vector>

// Stands between the game and one port of the server, and does harm when it is told to. It sees each piece of
// a stream as it arrives, which on the loopback address is what was written at once.
class Proxy {
public:
    enum Direction { ToServer, ToGame };
    // What becomes of a piece that a fault has had its way with.
    enum Fate { Pass, PassAndHangUp, Hold };
    using Fault = std::function<Fate(std::string& bytes)>;

    explicit Proxy(const std::string& serverPort);
    ~Proxy();

    std::string port() const { return std::to_string(entrance_.port()); }
    // While it isn't open, new connections are refused.
    void setOpen(bool isOpen);

    // For the next so many pieces that contain the mark.
    void strike(Direction direction, const std::string& mark, Fault fault, int times = 1);
    int strikesAt(const std::string& mark);
    // Sends on the piece that was held, with all that has piled up behind it.
    void release();

    // From now on bytes go on only during letThrough.
    void holdEverything();
    // Returns when all that was on its way in that direction has gone on. False when there was nothing.
    bool letThrough(Direction direction);

    bool reachesServer();
    // Ends all connections, with what is held.
    void hangUp();

private:
    struct Ambush {
        Direction direction;
        std::string mark;
        Fault fault;
        int timesLeft;
    };
    class Passage;
    using Socket = std::shared_ptr<asio::ip::tcp::socket>;

    void inOwnThread(const std::function<void()>& work);
    void listen();
    void acceptNext();
    void releaseHeld(Direction direction);
    Fate meet(Direction direction, std::string& bytes);

    asio::io_context service_;
    asio::ip::tcp::endpoint entrance_;
    const asio::ip::tcp::endpoint server_;
    asio::ip::tcp::acceptor acceptor_{service_};
    std::optional<HeldPort> heldWhileClosed_;
    std::vector<Ambush> ambushes_;
    std::vector<Socket> sockets_;
    std::map<Direction, std::vector<std::function<void()>>> held_;
    bool holdsEverything_ = false;
    std::optional<Direction> passing_; // during letThrough
    std::size_t piecesPassed_ = 0;
    std::map<std::string, int> strikes_;  // by mark
    const std::unique_ptr<char[]> piece_; // one that is being read
    std::thread thread_;
};
