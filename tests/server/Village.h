#pragma once

#include "server/services/Authorization.h"
#include "server/services/Game.h"
#include "tests/server/Requests.h"
#include "tests/support/TemporaryFolder.h"

#include <gmock/gmock.h>

#include <set>

// The server without its transports, on a clock that the test sets.
class Village : public testing::Test {
protected:
    class Client : public server::Link {
    public:
        void send(const Value& message) override { messages.push_back(message); }
        void close() override { isClosed = true; }

        Value pass;
        int uid = 0;
        int counter = 0;
        Elements messages;
        bool isClosed = false;
    };
    using Player = std::shared_ptr<Client>;

    // New farms are built from this JSON from now on.
    void usePlan(const std::string& plan);
    Value authorize(const Value& credentials, const std::string& action = "", const Value& uid = {});
    int registerFarm(const Value& credentials);

    Player newPlayer(const std::string& deviceName);
    Player logIn(const Value& pass, const Members& more = {});
    // Returns the reply, which must be a confirmation. The first of its kind that the server accepts is tried
    // with damaged keys before, so each command that has a test has that one too.
    Value send(const Player& player, const std::string& command, Members keys = {});

    // As it is on disk.
    server::Farm farmOf(int uid);
    std::string bytesOf(int uid) { return farmOf(uid).record.serializeAmf(); }

    int now = 1'800'000'000;
    TemporaryFolder home;
    server::World world{home.path / "farms.db", PACKAGE, [this] { return now; }, server::Chance(1)};
    server::Game game{world};

private:
    std::optional<server::Authorization> authorization_;
    std::set<std::string> triedDamages_;
};
