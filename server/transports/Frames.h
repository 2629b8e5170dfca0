#pragma once

#include "server/Value.h"

#include <array>

// A frame is the length of a message in four bytes, the highest first, and then the message in AMF3.
namespace server {

using FrameHeader = std::array<unsigned char, 4>;

// Far above what a client sends, by socket or by HTTP.
constexpr std::size_t kLongestRequest = 1 << 20;
// A client for which more bytes than these are waiting has stopped listening.
constexpr std::size_t kLongestBacklog = 16 << 20;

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
