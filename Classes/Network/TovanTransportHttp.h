#pragma once

#include "Classes/Network/TovanTransport.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"

#include <atomic>

class Task;

// For networks that let no socket through: commands are posted, and a long poll brings the server's frames.
class TovanTransportHttp : public TovanTransport,
                           public CallerProtocol,
                           public std::enable_shared_from_this<TovanTransportHttp> {
public:
    // Only asks whether the address answers.
    bool connectToHost(const ConnectParams& params) override;
    bool isConnected() const override { return false; }
    // Starts the next poll, once the login has gone out.
    void readAmf() override;
    // The login goes alone, all others as one bulk request.
    bool sendAmfs(const TovanMessages& requests) override;
    // A poll in flight still delivers.
    void disconnect() override { active_ = false; }
    void clearError() override {}

    // The messages in the reply to a poll.
    static TovanTransportReadData readFrames(std::string_view reply);

private:
    bool sendAmf(const NQ::NQAmfCpp& value) const;
    void readAmfInThread(Task* task, const std::shared_ptr<TovanTransportHttp>& keptAlive);

    std::string url_;
    std::atomic<bool> polling_ = false;
    std::atomic<bool> active_ = false;
};
