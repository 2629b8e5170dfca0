#include "driver/Lockstep.h"

#include "Classes/Network/ServerConnection.h"
#include "NQ/ThreadManager/ThreadManager.h"
#include "driver/Clock.h"
#include "driver/Wire.h"

#include <algorithm>
#include <condition_variable>
#include <cstdio>

using namespace std::chrono_literals;
using std::chrono::steady_clock;

namespace driver {

// In real time. What takes longer is taken to hang, and the game's own time-outs get their turn.
static constexpr auto kPatience = 20s;

// Lets the game's threads go on. A plain sleep would be the game's, and be woken with them.
static void yieldFor(std::chrono::microseconds time) {
    clock::wakeSleepers();
    std::mutex mutex;
    std::unique_lock lock(mutex);
    std::condition_variable().wait_for(lock, time);
}

static bool pollsOverHttp() {
    const ServerConnection* const connection = ServerConnection::existing();
    return connection && connection->getTransportType() == TransportTypeHttp;
}

// The newest command that is not confirmed.
static SendingBuffer::Request newestCommand() {
    ServerConnection* const connection = ServerConnection::existing();
    if (!connection) return nullptr;
    const auto& unconfirmed = connection->getSendingBuffer().getSendedBuffer();
    return unconfirmed.empty() ? nullptr : unconfirmed.back();
}

bool isAllConfirmed() {
    ServerConnection* const connection = ServerConnection::existing();
    return !connection || connection->isIdle();
}

void Lockstep::waitForTasks() {
    lastingTasks_ = pollsOverHttp() ? 1 : std::min(lastingTasks_, ThreadManager::unfinishedTasks());
    // Nothing tells when a lasting task has news: it gets a moment in each frame.
    if (lastingTasks_ > 0) yieldFor(1ms);
    const auto end = steady_clock::now() + kPatience;
    while (ThreadManager::unfinishedTasks() > lastingTasks_ && steady_clock::now() < end) yieldFor(50us);
    if (steady_clock::now() < end) return;
    std::fputs("A task of the game hangs; time goes on.\n", stderr);
    lastingTasks_ = ThreadManager::unfinishedTasks();
}

bool Lockstep::isAnswerDue() {
    ServerConnection* const connection = ServerConnection::existing();
    if (!connection) return false;
    const SendingBuffer& buffer = connection->getSendingBuffer();
    const auto newest = newestCommand();
    const bool isConnected = connection->getIsConnectedToTovan();
    if (!isConnected || isLinkDead_) {
        lostCommand_ = newest;
        isLinkDead_ = isConnected;
        return false;
    }
    // Commands leave with the game's next sending, for which time must pass.
    if (!buffer.empty()) return false;
    // A login has no confirmation while the server's time is unknown; the player's record ends it.
    const bool awaitsPlayer = !connection->getLockExpMoneyResourcesServerUpdate();
    return awaitsPlayer || (newest && newest != lostCommand_);
}

void Lockstep::wait(const Server& server) {
    waitForTasks();
    // Behind the proxy nothing needs to be guessed: what hasn't come now is stalled or lost.
    if (wire::hasProxy() && !pollsOverHttp()) {
        wire::carry(server);
        isLinkDead_ = false;
        lostCommand_ = newestCommand();
        return;
    }
    const auto end = steady_clock::now() + kPatience;
    while (isAnswerDue()) {
        if (steady_clock::now() > end) {
            std::fputs("The server does not answer; time goes on.\n", stderr);
            expectNoAnswer();
        }
        yieldFor(500us);
        ThreadManager::instance()->mainThreadRunloop();
        waitForTasks();
    }
}

}
