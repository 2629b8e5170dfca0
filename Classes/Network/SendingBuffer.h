#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <deque>
#include <memory>
#include <utility>

// The commands on their way to the game server, the oldest first.
class SendingBuffer {
public:
    using Request = std::shared_ptr<NQ::NQAmfCpp>;

    void add(Request request) { sendQueue_.push_back(std::move(request)); }
    bool empty() const { return sendQueue_.empty(); }
    // Null when there is none.
    Request takeForSend() {
        if (empty()) return nullptr;
        Request oldest = std::move(sendQueue_.front());
        sendQueue_.pop_front();
        return oldest;
    }

private:
    std::deque<Request> sendQueue_;
};
