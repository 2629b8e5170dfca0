#pragma once

#include "server/services/Link.h"
#include "server/services/Passes.h"
#include "server/storage/Transaction.h"

#include <functional>

namespace server {

// The game server behind its transports: logs clients in, and answers a request once its effects are on disk.
class Game {
public:
    explicit Game(World& world) : world_(world) {}

    void receive(const std::shared_ptr<Link>& link, const Value& request);
    // The link has ended.
    void forget(const Link& link);
    // Their players have to be authorised anew.
    void endLogins(const std::set<int>& passes);

    // The chores of all farms whose time has come, whether their owners are there or not.
    void doWhatIsDue();
    // False for a farm or a happening that doesn't exist.
    bool happen(int uid, const std::string& what);
    // For what comes from outside the game: commits it, and tells the owners of the farms.
    void change(const std::function<void(Transaction&)>& work);
    // Tells everybody that the server stops.
    void stop();

private:
    struct Login {
        std::shared_ptr<Link> link;
        Pass pass;
    };

    void logIn(const std::shared_ptr<Link>& link, const Value& request);
    void replaceLogin(Login login);
    void obey(const Login& login, const Value& request);
    void turnAway(Link& link, const Value& request, const char* error);
    void deliver(Transaction::EventsByFarm events, int now);
    const Login* loginOn(const Link& link) const;
    void logOut(const Link& link);

    World& world_;
    std::mutex mutex_;
    std::map<int, Login> logins_; // by uid
};

}
