#pragma once

#include "Classes/Network/TovanTransport.h"
#include "EngineExtensions/CallerManager/BoundCall.h"

#include <functional>
#include <future>
#include <mutex>

class Task;

// One attempt to connect.
struct ConnectParamsRes {
    ConnectParams params;
    std::function<void(bool)> callback;
    TransportType type = TransportTypeNone;
    std::shared_ptr<TovanTransport> transport;
};

// Keeps the link to the game server off the render thread: over a socket or, when that has not connected in
// time, over HTTP. It is called, and calls back, on the render thread.
//
// Other threads work for it at any time, so it lives as long as the process. A transport lives as long as a
// task holds it.
class TovanAsynkConnection : public CallerProtocol {
public:
    // The attempt is null after a failure.
    using ConnectCallback = std::function<void(bool ok, const ConnectParamsRes* attempt)>;
    using MessageCallback = std::function<void(const std::shared_ptr<NQ::NQAmfCpp>& message)>;

    TovanAsynkConnection(ConnectCallback connectCallback, MessageCallback messageCallback);

    // Drops the link that there is. Silent attempts follow each other, and don't put the fall-back off.
    void connectToHost(const ConnectParams& params, std::function<void(bool)> callback, bool silent);
    void disconnect();
    // Disconnects when all has been sent, and waits for that, but not for long.
    void leave();
    TransportType getTransportType() const { return transportType_; }

    // While the transport is not ready, batches are dropped.
    void sendMessages(const TovanMessages& batch);
    bool getIsTransportReady() const { return isTransportReady_; }
    void setIsTransportReady(bool ready) { isTransportReady_ = ready; }

    // For the transports.
    void readMessagesInMainThread(const TovanTransportReadData& batch);

private:
    using Transport = std::shared_ptr<TovanTransport>;

    ConnectParamsRes makeAttempt(TransportType type, Transport transport);
    void scheduleFallBack();
    void cancelFallBack();
    void socketConnectingTimeout();
    void connectToHostCallbackMainThread(bool ok, ConnectParamsRes attempt);
    Transport exchangeTransport(Transport transport, TransportType type);
    void showErrorAlertInMainThread(const std::string& text);

    void connectToHostThreadHelper(Task* task, const ConnectParamsRes& attempt);
    void socketConnectingTimeoutThreadHelper(Task* task, const ConnectParamsRes& attempt);
    void connectToHostInThread(Task* task, const ConnectParamsRes& attempt);
    void readMessageInThread(Task* task);
    void sendMessageInThread(Task* task, const Transport& transport, const TovanMessages& batch);
    void disconnectInThread(Task* task, const Transport& transport);
    void leaveInThread(Task* task, const Transport& transport,
                       const std::shared_ptr<std::promise<void>>& hasLeft);

    const ConnectCallback connectCallback_;
    const MessageCallback messageCallback_;
    // What the last connectToHost was called with.
    ConnectParams params_;
    std::function<void(bool)> callback_;
    BoundCallPtr fallBack_; // null once it has run
    bool connecting_ = false;
    bool isTransportReady_ = false;
    TransportType transportType_ = TransportTypeNone;

    // The one field that the worker reads.
    Transport transport_;
    std::mutex transportMutex_;
};
