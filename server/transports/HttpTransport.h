#pragma once

#include "server/Value.h"

#include <memory>
#include <mutex>

namespace server {

class Game;

// For clients whose socket doesn't get through: they post their requests and poll for the answers. What ties
// both to a login is the secret at the end of the address, which each authorisation makes anew.
class HttpTransport {
public:
    explicit HttpTransport(Game& game) : game_(game) {}

    // A login, or a bulk of commands.
    void post(const std::string& secret, const Value& request);
    // The frames that wait. Without any it waits for them, though not as long as the client would.
    std::string poll(const std::string& secret);

    // Ends the links that nobody polls any more.
    void sweep();

private:
    class Mailbox;

    std::shared_ptr<Mailbox> find(const std::string& secret);

    Game& game_;
    std::mutex mutex_;
    std::map<std::string, std::shared_ptr<Mailbox>> mailboxes_;
};

}
