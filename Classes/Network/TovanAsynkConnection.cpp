/*
 * Connects to the game server and exchanges messages with it, with the blocking work on other
 * threads. connectToHost starts a socket attempt and a timer; if the timer runs out first, an HTTP
 * attempt follows. connectToHostCallbackMainThread adopts the first success that leads to the
 * server wanted now. The link is then in transport_, which the render thread exchanges and the
 * worker's endless task reads, both under a mutex. Before sendMessages passes anything on,
 * isTransportReady_ has to be set as well.
 */
#include "Classes/Network/TovanAsynkConnection.h"

#include "Classes/Alerts/AlertType.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/Network/TovanTransportHttp.h"
#include "Classes/Network/TovanTransportSocket.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/ThreadManager/ThreadManager.h"

#include <utility>

static constexpr int kFallBackCallId = 2471;
static constexpr int kTransportAdoptedMetric = 357;
static constexpr std::chrono::seconds kLongestFarewell(1);

// Only the address counts, as other parameters, such as the timeout, don't change where the link
// leads. An HTTP attempt has just its URL to compare.
static bool leadsTo(const ConnectParamsRes& attempt, const ConnectParams& server) {
    if (attempt.type == TransportTypeHttp) return attempt.params.httpUrl == server.httpUrl;
    return attempt.params.host == server.host && attempt.params.port == server.port;
}

TovanAsynkConnection::TovanAsynkConnection(ConnectCallback connectCallback, MessageCallback messageCallback)
    : connectCallback_(std::move(connectCallback)), messageCallback_(std::move(messageCallback)) {
    // Added in the body, when all fields are built, because the worker may begin to read at once.
    Task* const reading = TaskCreate::create(this, &TovanAsynkConnection::readMessageInThread, nullptr);
    reading->setInfinitTask(true);
    ThreadManager::instance()->addTask(reading);
}

void TovanAsynkConnection::connectToHost(const ConnectParams& params, std::function<void(bool)> callback,
                                         bool silent) {
    // Comes first, so that the old transport's closing is queued ahead of the new attempt, and
    // transport_ is empty when that attempt is judged.
    disconnect();
    params_ = params;
    callback_ = std::move(callback);
    // With an attempt still on its way no second one begins. Its result serves this call too if it
    // leads to the same server.
    if (!connecting_) {
        connecting_ = true;
        ThreadManager::instance()->addTask(
            TaskCreate::create(this, &TovanAsynkConnection::connectToHostThreadHelper, nullptr,
                               makeAttempt(TransportTypeSocket, std::make_shared<TovanTransportSocket>())));
        // Restarts the timer. With a timeout of 10 and a second attempt begun at 6, the fall-back
        // comes at 16, but after a silent one still at 10.
        if (!silent) cancelFallBack();
    }
    scheduleFallBack();
}

ConnectParamsRes TovanAsynkConnection::makeAttempt(TransportType type, Transport transport) {
    // Must be set before a thread gets the transport, since handOver needs the connection.
    transport->setConnection(this);
    return {params_, callback_, type, std::move(transport)};
}

void TovanAsynkConnection::scheduleFallBack() {
    // A cancelled call has lost its owner.
    if (fallBack_ && fallBack_->getOwner()) return;
    fallBack_ = BoundCallCreator::create(this, &TovanAsynkConnection::socketConnectingTimeout);
    CallerManager::instance()->addFunc(fallBack_, static_cast<float>(params_.connectTimeout), 0,
                                       kFallBackCallId);
}

void TovanAsynkConnection::cancelFallBack() {
    CallerManager::instance()->breakFunc(CallerManager::ById, {}, nullptr, kFallBackCallId);
}

void TovanAsynkConnection::socketConnectingTimeout() {
    // Lets the next connectToHost schedule a fall-back again.
    fallBack_ = nullptr;
    ThreadManager::instance()->addTask(
        TaskCreate::create(this, &TovanAsynkConnection::socketConnectingTimeoutThreadHelper, nullptr,
                           makeAttempt(TransportTypeHttp, std::make_shared<TovanTransportHttp>())));
}

// The worker has closed the old transport by now. A connect that hangs must not hold it up.
void TovanAsynkConnection::connectToHostThreadHelper(Task*, const ConnectParamsRes& attempt) {
    ThreadManager::instance()->addOneTimeTask(
        TaskCreate::create(this, &TovanAsynkConnection::connectToHostInThread, nullptr, attempt));
}

// The probe is a request like those that follow it, and stays on the worker.
void TovanAsynkConnection::socketConnectingTimeoutThreadHelper(Task* task, const ConnectParamsRes& attempt) {
    connectToHostInThread(task, attempt);
}

void TovanAsynkConnection::connectToHostInThread(Task* task, const ConnectParamsRes& attempt) {
    const bool ok = attempt.transport->connectToHost(attempt.params);
    // The attempt travels with the callback and keeps the transport alive until the render thread
    // has decided on it.
    task->addCompleteCallback(
        BoundCallCreator::create(this, &TovanAsynkConnection::connectToHostCallbackMainThread, ok, attempt));
}

void TovanAsynkConnection::connectToHostCallbackMainThread(bool ok, ConnectParamsRes attempt) {
    connecting_ = false;
    // The other transport was quicker, or another server has been asked for meanwhile.
    if (transport_ || !leadsTo(attempt, params_)) return;
    if (!ok) {
        // A failed socket is not reported, because HTTP has a timer of its own. Only the failure
        // of HTTP reaches the caller.
        if (attempt.type == TransportTypeHttp) connectCallback_(false, nullptr);
        return;
    }
    // Otherwise the timer would start an HTTP attempt although the link is there.
    cancelFallBack();
    exchangeTransport(attempt.transport, attempt.type);
    NQGSCpp::addMetric(kTransportAdoptedMetric, 1, 0, metricValue(attempt.type));
    // Who asked last waits for this link, whoever began the attempt.
    attempt.callback = callback_;
    connectCallback_(true, &attempt);
}

TovanAsynkConnection::Transport TovanAsynkConnection::exchangeTransport(Transport transport,
                                                                        TransportType type) {
    transportType_ = type;
    // The worker copies the pointer under the same mutex. The old transport is handed to the
    // caller, so it isn't freed while the lock is held.
    const std::lock_guard lock(transportMutex_);
    return std::exchange(transport_, std::move(transport));
}

void TovanAsynkConnection::disconnect() {
    isTransportReady_ = false;
    const Transport dropped = exchangeTransport(nullptr, TransportTypeNone);
    if (!dropped) return;
    ThreadManager::instance()->addTask(
        TaskCreate::create(this, &TovanAsynkConnection::disconnectInThread, nullptr, dropped));
}

void TovanAsynkConnection::leave() {
    isTransportReady_ = false;
    const Transport left = exchangeTransport(nullptr, TransportTypeNone);
    if (!left) return;
    const auto hasLeft = std::make_shared<std::promise<void>>();
    ThreadManager::instance()->addTask(
        TaskCreate::create(this, &TovanAsynkConnection::leaveInThread, nullptr, left, hasLeft));
    // The task shares the promise, so it can still set it when this wait has given up after a
    // second.
    hasLeft->get_future().wait_for(kLongestFarewell);
}

void TovanAsynkConnection::leaveInThread(Task*, const Transport& transport,
                                         const std::shared_ptr<std::promise<void>>& hasLeft) {
    transport->finishSending();
    transport->disconnect();
    hasLeft->set_value();
}

void TovanAsynkConnection::disconnectInThread(Task*, const Transport& transport) { transport->disconnect(); }

void TovanAsynkConnection::sendMessages(const TovanMessages& batch) {
    if (!isTransportReady_ || !transport_) return;
    // Even reading a value may change it, so the worker gets its own.
    TovanMessages copies;
    for (const auto& request : batch) copies.push_back(std::make_shared<NQ::NQAmfCpp>(*request));
    // The transport is bound to the task, so a batch goes to the link it was meant for even if
    // transport_ is exchanged before the task runs.
    ThreadManager::instance()->addTask(TaskCreate::create(this, &TovanAsynkConnection::sendMessageInThread,
                                                          nullptr, transport_, std::move(copies)));
}

// A failure shows by the confirmations that don't come.
void TovanAsynkConnection::sendMessageInThread(Task*, const Transport& transport,
                                               const TovanMessages& batch) {
    transport->sendAmfs(batch);
}

void TovanAsynkConnection::readMessageInThread(Task*) {
    // The lock covers only the copying. Held during a blocking read, it would stall the render
    // thread in exchangeTransport. The copy keeps the transport alive meanwhile.
    std::unique_lock lock(transportMutex_);
    const Transport transport = transport_;
    lock.unlock();
    if (transport) transport->readAmf();
}

void TovanAsynkConnection::readMessagesInMainThread(const TovanTransportReadData& batch) {
    // The messages came before the error, so they are delivered first.
    for (const auto& message : batch.messages) messageCallback_(message);
    if (batch.error.empty()) return;
    ThreadManager::instance()->performInMainThread(
        BoundCallCreator::create(this, &TovanAsynkConnection::showErrorAlertInMainThread, batch.error));
}

void TovanAsynkConnection::showErrorAlertInMainThread(const std::string& text) {
    BaseGameNode::instance()->showErrorAlert(text, AlertConnectionLost);
}
