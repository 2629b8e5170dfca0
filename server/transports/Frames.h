#pragma once

#include "NQ/AMF/NQAmfTables.h"
#include "server/Value.h"

#include <array>

// A frame is the length of a message in four bytes, the highest first, and then the message in AMF3.
namespace server {

using FrameHeader = std::array<unsigned char, 4>;

// Far above what a client sends, by socket or by HTTP.
constexpr std::size_t kLongestRequest = 1 << 20;
// A client for which more bytes than these are waiting has stopped listening.
constexpr std::size_t kLongestBacklog = 16 << 20;

// What it may take in memory: a few bytes can stand for very large values.
constexpr std::size_t kLargestRequest = 2 << 20;

// Nothing, unless the bytes are exactly one record or list within that limit.
inline std::optional<Value> decodeRequest(std::string_view bytes) {
    Value request;
    Value::DecodeEnv env(kLargestRequest);
    const int length = static_cast<int>(bytes.size());
    if (request.decode(bytes.data(), 0, length, env) != length || !request.isArray()) return std::nullopt;
    return request;
}

inline std::size_t lengthIn(const FrameHeader& header) {
    std::size_t length = 0;
    for (const unsigned char byte : header) length = length << 8 | byte;
    return length;
}

inline std::string frameOf(const Value& message) {
    const std::string body = message.serializeAmf();
    std::string frame;
    for (const int shift : {24, 16, 8, 0}) frame += static_cast<char>(body.size() >> shift);
    return frame + body;
}

}
