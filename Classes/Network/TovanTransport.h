#pragma once

#include "Classes/Network/ConnectParams.h"
#include "NQ/AMF/NQAmfCpp.h"

#include <memory>
#include <string>
#include <vector>

class TovanAsynkConnection;

using TovanMessages = std::vector<std::shared_ptr<NQ::NQAmfCpp>>;

// What one read has brought.
struct TovanTransportReadData {
    TovanMessages messages;
    std::string error; // what ended the link after them; empty when nothing did
};

// One way to the game server. It is made and freed on the render thread; its operations block, and run on
// others.
class TovanTransport {
public:
    virtual ~TovanTransport() = default;

    virtual bool connectToHost(const ConnectParams& params) = 0;
    virtual bool isConnected() const = 0;
    // Hands what the server has sent to the connection, now or later.
    virtual void readAmf() = 0;
    // Stops at the first request that can't be sent.
    virtual bool sendAmfs(const TovanMessages& requests) = 0;
    virtual void disconnect() = 0;
    // Before a disconnect. Waits until the server has taken what was sent, but not for long.
    virtual void finishSending() {}
    virtual void clearError() = 0;

    virtual TovanAsynkConnection* getConnection() const { return connection_; }
    virtual void setConnection(TovanAsynkConnection* connection) { connection_ = connection; }
    virtual std::string getHost() const { return host_; }
    virtual std::string getPort() const { return port_; }
    virtual bool getError() const { return error_; }

protected:
    // To the connection, on the render thread.
    void handOver(TovanTransportReadData batch) const;

    // For a transport that keeps an address and an error of its own.
    std::string host_;
    std::string port_;
    bool error_ = false;

private:
    TovanAsynkConnection* connection_ = nullptr;
};
