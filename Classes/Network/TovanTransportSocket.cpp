/*
 * Sends each message as one encoded frame over the socket and takes the arriving stream apart
 * again. A read goes from readAmf to readFrames, which loops over headers, then to readBody for
 * one body and receive for its bytes. An error text travels back the same way and closes the
 * socket, but messages decoded before it are still handed over in the same batch.
 */
#include "Classes/Network/TovanTransportSocket.h"

#include "Classes/Network/Frame.h"
#include "NQ/FormatString.h"

#include <algorithm>

bool TovanTransportSocket::connectToHost(const ConnectParams& params) {
    return socket_.connectToHost(params.host, params.port);
}

bool TovanTransportSocket::sendAmfs(const TovanMessages& requests) {
    // Stops at the first null or failed request, so those after it are not sent; an empty list
    // counts as success.
    return std::all_of(requests.begin(), requests.end(),
                       [this](const auto& request) { return request && sendAmf(*request); });
}

bool TovanTransportSocket::sendAmf(const NQ::NQAmfCpp& request) {
    const std::string bytes = frame::encode(request);
    return socket_.sendMessage(bytes.data(), bytes.size());
}

void TovanTransportSocket::readAmf() { handOver(readFrames()); }

TovanTransportReadData TovanTransportSocket::readFrames() {
    TovanTransportReadData batch;
    while (isConnected() && socket_.getAvailableBytes() >= frame::kHeaderSize) {
        char header[frame::kHeaderSize];
        if (socket_.readMessage(sizeof header, header, sizeof header) < frame::kHeaderSize) break;
        batch.error = readBody(frame::readLength(header), batch.messages);
        if (!batch.error.empty()) disconnect();
    }
    return batch;
}

std::string TovanTransportSocket::readBody(int length, TovanMessages& messages) {
    if (!frame::isLengthValid(length)) return frame::describeWrongLength(length);
    // Not filled: a huge length costs no memory until its bytes come.
    const auto body = std::make_unique_for_overwrite<char[]>(length);
    const std::string error = receive(body.get(), length);
    if (!error.empty()) return error;
    // A body that does not decode is dropped without an error. Its bytes are already consumed, so
    // the next read still starts at a header.
    if (const auto message = frame::decodeBody(std::string_view(body.get(), length)))
        messages.push_back(message);
    return {};
}

std::string TovanTransportSocket::receive(char* buffer, int length) {
    constexpr int mostReceives = 80;
    int received = 0;
    for (int i = 0; i < mostReceives; ++i) {
        // Asks only for the rest of this body, so no byte of the next frame is taken. With a
        // length of 1000 and a first piece of 600, the second round asks for 400 at offset 600. A
        // round that brings nothing still counts towards the 80.
        const int missing = length - received;
        const int count = isConnected() ? socket_.readMessage(missing, buffer + received, missing) : -1;
        if (count < 0) return "Socket reading broken";
        received += count;
        if (received == length) return {};
    }
    return formatString("Too much read iterations (> 80)!!! readed bytes = %d msg len = %d", received,
                        length);
}
