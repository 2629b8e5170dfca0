#pragma once

#include <memory>

namespace driver {

class Server;

// Holds the game's time up while its other threads or the server are at work, so that to the game they
// take none, however busy the machine is.
class Lockstep {
public:
    void wait(const Server& server);
    // The server is gone: nothing is awaited from it until the game has made a new link.
    void expectNoAnswer() { isLinkDead_ = true; }

private:
    void waitForTasks();
    bool isAnswerDue();

    // Tasks that may go on for long, like a poll for the server's messages.
    int lastingTasks_ = 0;
    bool isLinkDead_ = false;
    // The newest of the commands that will not be answered on this link.
    std::shared_ptr<const void> lostCommand_;
};

// Whether the server has confirmed all that the game has to tell it.
bool isAllConfirmed();

}
