/*
 * Queues commands for sending and watches over those without a confirmation. A stamped request is
 * shared by the send queue and the unconfirmed list: sending takes it from the first, only a
 * confirmation or forgetting from the second. A periodic check compares the age of each
 * unconfirmed request with two thresholds, and either reconnects silently or gives up. After a
 * connect, initCommandConfirmChecker() starts that check, a login is added with priority, and
 * onLoginAnswered() then puts the unconfirmed requests at the head of the queue.
 */
#include "Classes/Network/SendingBuffer.h"

#include "Classes/Alerts/AlertType.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/ServerTime.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/FormatString.h"
#include "NQ/NQGSCpp/NQGSCpp.h"

#include <algorithm>
#include <utility>

static constexpr int kCheckCallId = 7321;
static constexpr int kReconnectCallId = 4724;
static constexpr float kReconnectPeriod = 5;
static constexpr int kReconnectMetric = 363;

// False when the game's settings lack the key; the value then stays.
static bool readSetting(const char* key, int& value) {
    const NQ::NQAmfCpp* const settings = DataHolder::instance()->settings;
    if (!settings || !settings->isSet(key)) return false;
    value = settings->at(key).intValue();
    return true;
}

static void reportReconnect(TransportType transport, bool isGivenUp) {
    if (transport == TransportTypeNone) return;
    NQGSCpp::addMetric(kReconnectMetric, 1, 0, metricValue(transport) + (isGivenUp ? 2 : 0));
}

void SendingBuffer::add(const Request& request, bool priority) {
    if (!request) return;
    // A login is stamped too, and so watched like any command until it is answered.
    stamp(request);
    if (priority) {
        login_ = request;
        isLoginAwaited_ = true;
    } else {
        sendQueue_.push_back(request);
        mayLastGrow_ = true;
    }
}

void SendingBuffer::stamp(const Request& request) {
    const int now = serverTime();
    // Without a time the request stays out of the unconfirmed list: it is neither watched nor sent
    // again. One that has its id already isn't listed twice. At time 5000 with the counter at 3,
    // the id is "5000;3".
    if (now == 0 || request->isSet("uniqid")) return;
    (*request)["uniqid"] = formatString("%d;%d", now, requestCounter_++);
    (*request)["sendServerTime"] = now;
    unconfirmedList_.push_back(request);
}

SendingBuffer::Request SendingBuffer::takeForSend() {
    // Once the login is taken, empty() holds until it is answered, so a loop over this method ends
    // after it.
    if (login_) return std::exchange(login_, nullptr);
    if (empty()) return nullptr;
    Request oldest = std::move(sendQueue_.front());
    sendQueue_.pop_front();
    return oldest;
}

SendingBuffer::Request SendingBuffer::getLastRequest() const {
    if (sendQueue_.empty() || !mayLastGrow_) return nullptr;
    // The server counts from the second of the command.
    const bool isOfThisSecond = sendQueue_.back()->at("sendServerTime").intValue() == serverTime();
    return isOfThisSecond ? sendQueue_.back() : nullptr;
}

void SendingBuffer::confirmSendedMessage(const std::string& uniqid) {
    // An id that isn't in the list changes nothing, so a repeated confirmation does no harm.
    std::erase_if(unconfirmedList_,
                  [&](const Request& request) { return request->at("uniqid").toStr() == uniqid; });
}

void SendingBuffer::clearSendingBugger() {
    login_ = nullptr;
    isLoginAwaited_ = false;
    // The unconfirmed list stays, so stamped requests return to the queue after the next login.
    // Those without an id are lost here.
    sendQueue_.clear();
}

void SendingBuffer::forget(const std::function<bool(const Request&)>& isForgotten) {
    std::erase_if(unconfirmedList_, isForgotten);
}

void SendingBuffer::forgetOld() {
    forget([this](const Request& request) {
        // With a limit of 120 seconds, a request of age 120 stays and one of 121 goes.
        return serverTime() - request->at("sendServerTime").intValue() > restartTime_;
    });
}

void SendingBuffer::onLoginAnswered() {
    // Logins of earlier attempts go too; otherwise they would be sent again among the commands.
    forget([](const Request& request) { return request->at("sq").toStr() == kLoginTag; });
    // Stamped requests that are still queued come back with the unconfirmed list; left here, they
    // would leave twice. Those without an id stay, behind the repeated ones.
    std::erase_if(sendQueue_, [](const Request& request) { return request->isSet("uniqid"); });
    sendQueue_.insert(sendQueue_.begin(), unconfirmedList_.begin(), unconfirmedList_.end());
    // The last in the queue may have left on an earlier link, so it must not grow under the same
    // id.
    isLoginAwaited_ = mayLastGrow_ = false;
    if (!std::exchange(isAfterPause_, false)) return;
    // Only the age starts anew. The "uniqid" keeps its old time, so the server still knows the
    // command.
    for (const Request& request : unconfirmedList_) (*request)["sendServerTime"] = serverTime();
}

void SendingBuffer::initCommandConfirmChecker() {
    readSetting("checkUnconfirmedMessagesTime", checkTime_);
    readSetting("unconfirmedMessageRestartTime", restartTime_);
    // Over HTTP the age for a reconnect doubles, from 4 to 8 for instance, but never beyond the
    // one for giving up, which is therefore read first. The setting is read anew each time, so the
    // doubling doesn't add up.
    if (readSetting("unconfirmedMessageReconnectTime", reconnectTime_) &&
        connection_.getTransportType() == TransportTypeHttp) {
        reconnectTime_ = std::min(restartTime_, 2 * reconnectTime_);
    }
    // Also cancels the repeated reconnect, which startReconnects() then sees by its missing owner.
    cancelCalls(this);
    scheduleTimeoutChecker();
}

void SendingBuffer::waitWithTimeoutCheckerForReconnectTime() {
    CallerManager::instance()->breakFunc(CallerManager::ById, {}, nullptr, kCheckCallId);
    callLater(static_cast<float>(reconnectTime_), this, &SendingBuffer::scheduleTimeoutChecker);
}

void SendingBuffer::stopAllReconnects() {
    // A connect that succeeds later finds this false in connectCallback() and sends no login.
    reconnecting_ = false;
    cancelCalls(this);
}

void SendingBuffer::scheduleTimeoutChecker() {
    const auto period = static_cast<float>(checkTime_);
    CallerManager::instance()->addFunc(BoundCallCreator::create(this, &SendingBuffer::timeoutChecker), period,
                                       period, kCheckCallId);
}

void SendingBuffer::timeoutChecker() {
    // Between a connect and its login nothing can leave, so no age is held against a request.
    if (waitingForServerInit_) return;
    const int now = serverTime();
    const TransportType transport = connection_.getTransportType();
    for (const Request& request : unconfirmedList_) {
        const int age = now - request->at("sendServerTime").intValue();
        // With 4 and 120 seconds, reconnects begin at age 5, and from 121 the game gives up. Each
        // old request comes here at each check; startReconnects() ignores the call while
        // reconnects are running.
        if (age > reconnectTime_ && age < restartTime_) startReconnects();
        // Without a confirmed command, the server can't be told where to go on.
        if (age > restartTime_ || (age > reconnectTime_ && !connection_.haveLastRequestId())) {
            reportReconnect(transport, true);
            giveUp();
            // giveUp() has emptied the list that this loop walks.
            return;
        }
    }
}

void SendingBuffer::startReconnects() {
    // A cancelled call has lost its owner.
    if (repeatedReconnect_ && repeatedReconnect_->getOwner()) return;
    reportReconnect(connection_.getTransportType(), false);
    repeatedReconnect_ = BoundCallCreator::create(this, &SendingBuffer::reconnectScheduller);
    CallerManager::instance()->addFunc(repeatedReconnect_, kReconnectPeriod, kReconnectPeriod,
                                       kReconnectCallId);
    // The first attempt is made at once; the scheduled call repeats it every 5 seconds until it is
    // cancelled.
    reconnectScheduller();
    reconnecting_ = true;
}

void SendingBuffer::reconnectScheduller() {
    connection_.disconnect();
    // A failure needs no handling here, as the next repetition tries again.
    connection_.connectToHost(connection_.getConnectParams(), [this](bool ok) { connectCallback(ok); }, true);
}

void SendingBuffer::connectCallback(bool ok) {
    if (ok && reconnecting_) connection_.authOutput(connection_.getAuthReply());
}

void SendingBuffer::giveUp() {
    // With a late answer the game would go on, and nothing would watch its commands any more.
    connection_.disconnect();
    clearSendedBuffer();
    stopAllReconnects();
    BaseGameNode::instance()->showErrorAlert("Restoring of game failed. Need reconnect.",
                                             AlertConnectionLost);
}
