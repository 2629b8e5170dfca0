/*
 * Talks to the game server over HTTP: commands are posted, and the server's messages are fetched
 * by separate polls. sendAmfs looks only at whether its posts succeed, not at what they return.
 * The connection's worker calls readAmf again and again, which keeps one poll at a time running on
 * another thread. readFrames cuts the poll's reply into messages for handOver. No poll starts
 * before the first login request.
 */
#include "Classes/Network/TovanTransportHttp.h"

#include "Classes/Network/Frame.h"
#include "NQ/Curl/NQCurl.h"
#include "NQ/ThreadManager/ThreadManager.h"

#include <iostream>

using NQ::NQAmfCpp;

static constexpr char kBulkResultTag[] = "bulkRequestResult";
static constexpr std::chrono::milliseconds kPauseWhilePolling(500);
static constexpr double kPollConnectSeconds = 10;
static constexpr double kPollSeconds = 60;

// Each result is a keyed array whose values are the messages; the keys are dropped.
static void unpackBulkResult(const NQAmfCpp& results, TovanMessages& messages) {
    if (!results.isArray()) return;
    for (const NQAmfCpp& result : results.val().array->elements) {
        if (!result.isArray()) continue;
        for (const auto& [key, message] : result) messages.push_back(std::make_shared<NQAmfCpp>(message));
    }
}

bool TovanTransportHttp::connectToHost(const ConnectParams& params) {
    url_ = params.httpUrl;
    polling_ = false;
    std::string reply;
    return NQ::Curl(url_).perform(reply);
}

bool TovanTransportHttp::sendAmfs(const TovanMessages& requests) {
    NQAmfCpp::Elements others;
    for (const auto& request : requests) {
        if (!request) return false;
        // A login is posted at once and alone, while the others are gathered, in their order, into
        // one bulk request.
        if (request->at("sq").toStr() == kLoginTag) {
            active_ = true;
            if (!sendAmf(*request)) return false;
        } else {
            others.push_back(*request);
        }
    }
    return sendAmf(
        NQAmfCpp::Members{{"rc", "bulkRequest"}, {"sq", kBulkResultTag}, {"requests", std::move(others)}});
}

bool TovanTransportHttp::sendAmf(const NQAmfCpp& value) const {
    NQ::Curl post(url_);
    post.setPostRequestData(value.serializeAmf());
    std::string reply;
    return post.perform(reply);
}

void TovanTransportHttp::readAmf() {
    if (!active_) return;
    // True means that a poll is still running. The pause keeps the endless reading task from
    // spinning meanwhile.
    if (polling_.exchange(true)) {
        std::this_thread::sleep_for(kPauseWhilePolling);
        return;
    }
    ThreadManager::instance()->addOneTimeTask(
        TaskCreate::create(this, &TovanTransportHttp::readAmfInThread, nullptr, shared_from_this()));
}

// The unnamed argument keeps the transport alive until the poll has returned.
void TovanTransportHttp::readAmfInThread(Task*, const std::shared_ptr<TovanTransportHttp>&) {
    NQ::Curl poll(url_);
    poll.setPostRequestData(std::string());
    poll.setMaxConnectTime(kPollConnectSeconds);
    poll.setMaxRequestTime(kPollSeconds);
    std::string reply;
    if (poll.perform(reply)) {
        TovanTransportReadData batch = readFrames(reply);
        if (!batch.error.empty()) disconnect();
        handOver(std::move(batch));
    }
    // Cleared last, so the next poll can't hand over its batch before this one.
    polling_ = false;
}

TovanTransportReadData TovanTransportHttp::readFrames(std::string_view reply) {
    TovanTransportReadData batch;
    while (std::ssize(reply) >= frame::kHeaderSize) {
        const int length = frame::readLength(reply.data());
        if (!frame::isLengthValid(length)) {
            // The messages read before the wrong frame stay in the batch.
            batch.error = frame::describeWrongLength(length);
            return batch;
        }
        // An incomplete frame is not read: with 100 bytes announced and 60 there, the loop ends.
        if (std::ssize(reply) < frame::kHeaderSize + length) break;
        const auto message = frame::decodeBody(reply.substr(frame::kHeaderSize, length));
        // Removed before the message is judged, so that continue goes on to the next frame.
        reply.remove_prefix(frame::kHeaderSize + length);
        if (!message) continue;
        if (message->at("error").toStr() == "Unhandled request") return batch;
        if (message->at("sq").toStr() == kBulkResultTag) {
            unpackBulkResult(message->at("ev"), batch.messages);
        } else {
            batch.messages.push_back(message);
        }
    }
    if (!reply.empty()) std::cout << "our of border" << std::endl;
    return batch;
}
