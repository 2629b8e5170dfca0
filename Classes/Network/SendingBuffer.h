#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/AMF/NQAmfCpp.h"

#include <deque>
#include <functional>
#include <memory>

class BoundCallBase;
class ServerConnection;

// The commands on their way to the game server, the oldest first, each kept until it is confirmed. One that
// stays unconfirmed starts silent reconnects, and in the end an alert.
//
// Nothing but a login leaves until that is answered. By then all that arrived on earlier links is confirmed;
// the rest has been lost, and leaves again. The server applies no command twice, as it knows each by its
// "uniqid".
class SendingBuffer : public CallerProtocol {
public:
    using Request = std::shared_ptr<NQ::NQAmfCpp>;

    explicit SendingBuffer(ServerConnection& connection) : connection_(connection) {}

    // Gives it its "uniqid", unless the server's time is still unknown. With priority it is a login.
    void add(const Request& request, bool priority = false);

    // The requests that may leave now. Null when there is none.
    bool empty() const { return !login_ && (isLoginAwaited_ || sendQueue_.empty()); }
    Request takeForSend();
    // The one that was added last, if it may still grow: it has never left, and is of this second.
    Request getLastRequest() const;
    void clearSendingBugger();

    // The requests that are not confirmed, sent or not.
    const std::deque<Request>& getSendedBuffer() const { return unconfirmedList_; }
    void confirmSendedMessage(const std::string& uniqid);
    void forget(const std::function<bool(const Request&)>& isForgotten);
    // Forgets the requests for which the game would have given up by now.
    void forgetOld();
    void onLoginAnswered();
    // The game's clock has stood still. Up to the next login none of them has grown older.
    void excusePause() { isAfterPause_ = true; }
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
    void stamp(const Request& request);
    void scheduleTimeoutChecker();
    void timeoutChecker();
    void startReconnects();
    void reconnectScheduller();
    void connectCallback(bool ok);
    void giveUp();

    ServerConnection& connection_;
    Request login_; // one that waits to be sent
    bool isLoginAwaited_ = false;
    std::deque<Request> sendQueue_;
    bool mayLastGrow_ = false;
    bool isAfterPause_ = false;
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
