#pragma once

#include "driver/HeldPort.h"
#include "tests/server/Requests.h"
#include "tests/support/TemporaryFolder.h"

#include <sys/types.h>

#include <list>
#include <vector>

// The real program, on loopback ports. It ends with this object.
class RunningServer {
public:
    // A game ends its server by closing its input. Any other is ended by a signal.
    enum Starter { Game, Person };

    struct Reply {
        int status = 0; // 0: none came
        std::string body;
    };

    explicit RunningServer(const std::filesystem::path& home, std::vector<std::string> options = {},
                           Starter starter = Game);
    RunningServer(const RunningServer&) = delete;
    ~RunningServer() { end(); }

    // Its first line; empty when it didn't start.
    std::string address;
    std::string port() const { return address.substr(address.rfind(':') + 1); }

    // These take a whole address too, and send it as it is.
    Reply get(const std::string& path) const;
    Reply post(const std::string& path, const std::string& body) const;
    // The last reply of a first start.
    Value registerFarm(const std::string& deviceName);

    void signal(int number) const;
    // At once, as a power cut would. No other program gets its ports until it is started again.
    void kill();
    // On the same home and ports.
    void restart(std::vector<std::string> options = {});
    // Without waiting for it.
    void askToEnd();
    // The same, and waits. The exit code, or -1 after a signal.
    int end();
    std::string standardError() const;

private:
    void start(std::vector<std::string> options);

    const std::filesystem::path home_;
    const Starter starter_;
    TemporaryFolder scratch_;
    std::string gamePort_;
    std::list<HeldPort> heldPorts_; // while it is down
    pid_t process_ = 0;
    int input_ = -1;
    int exitCode_ = 0;
};

// A connection to the game socket that an authorisation has named.
class GameSocket {
public:
    explicit GameSocket(const Value& pass);
    GameSocket(const GameSocket&) = delete;
    ~GameSocket();

    void sendBytes(const std::string& bytes) const;
    void send(const Value& request) const;
    // Undefined at the end of the connection. Throws when the server stays silent.
    Value receive() const;
    Value ask(const Value& request) const;
    // Whether the server still listens, and has said nothing more.
    bool isOpen() const;

private:
    int socket_;
};
