#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/AMF/NQAmfCpp.h"

#include <deque>
#include <memory>

class BoundCallBase;
class ServerConnection;

// The commands on their way to the game server, the oldest first, each kept until it is confirmed. One that
// stays unconfirmed starts silent reconnects, and in the end an alert. None is ever sent twice.
class SendingBuffer : public CallerProtocol {
public:
    using Request = std::shared_ptr<NQ::NQAmfCpp>;

    explicit SendingBuffer(ServerConnection& connection) : connection_(connection) {}

    // Gives it its "uniqid", unless the server's time is still unknown. With priority it goes first.
    void add(const Request& request, bool priority = false);

    // Those that wait to be sent. Null when there is none.
    bool empty() const { return sendQueue_.empty(); }
    Request takeForSend();
    Request getLastRequest() const { return empty() ? nullptr : sendQueue_.back(); }
    void clearSendingBugger() { sendQueue_.clear(); }

    // Those that are not confirmed, sent or not.
    const std::deque<Request>& getSendedBuffer() const { return unconfirmedList_; }
    void confirmSendedMessage(const std::string& uniqid);
    // Once a login is answered, those that were lost before it are not missed.
    void forgetLogins();
    void clearSendedBuffer() { unconfirmedList_.clear(); }

    // From a connect until its login is queued.
    bool getWaitingForServerInit() const { return waitingForServerInit_; }
    void setWaitingForServerInit(bool waiting) { waitingForServerInit_ = waiting; }

    // Ends the reconnects and watches anew, after a connect.
    void initCommandConfirmChecker();
    // Gives a login time to be answered.
    void waitWithTimeoutCheckerForReconnectTime();
    // The watch ends too.
    void stopAllReconnects();

private:
    void scheduleTimeoutChecker();
    void timeoutChecker();
    void startReconnects();
    void reconnectScheduller();
    void connectCallback(bool ok);
    void giveUp();

    ServerConnection& connection_;
    std::deque<Request> sendQueue_;
    std::deque<Request> unconfirmedList_;
    int requestCounter_ = 0;
    bool waitingForServerInit_ = false;
    bool reconnecting_ = false;
    std::shared_ptr<BoundCallBase> repeatedReconnect_;
    // Seconds: between two checks, and the ages at which to reconnect and to give up.
    int checkTime_ = 2;
    int reconnectTime_ = 4;
    int restartTime_ = 120;
};
