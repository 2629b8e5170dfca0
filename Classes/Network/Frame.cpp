/*
 * Puts a message's length before its body, and on the way back rebuilds the length, judges it and
 * decodes the body, each in a call of its own.
 */
#include "Classes/Network/Frame.h"

#include "NQ/ErrorReport.h"

namespace frame {

static constexpr int kLongestBody = 65'239'999;

std::string encode(const NQ::NQAmfCpp& message) {
    const std::string body = message.serializeAmf();
    std::string header;
    for (const int shift : {24, 16, 8, 0}) header += static_cast<char>(body.size() >> shift);
    return header + body;
}

int readLength(const char* header) {
    std::uint32_t length = 0;
    // Without the cast, a byte from 128 up could be negative and would set all higher bits. The
    // bytes 0, 0, 1, 44 give 300.
    for (int i = 0; i < kHeaderSize; ++i) length = length << 8 | static_cast<unsigned char>(header[i]);
    return static_cast<std::int32_t>(length);
}

bool isLengthValid(int length) { return length >= 1 && length <= kLongestBody; }

std::string describeWrongLength(int length) {
    return "Wrong number of bytes readed: " + std::to_string(length);
}

std::shared_ptr<NQ::NQAmfCpp> decodeBody(std::string_view body) {
    auto message = std::make_shared<NQ::NQAmfCpp>();
    if (message->decode(body.data(), static_cast<int>(body.size())) >= 0) return message;
    reportError("Dropped a message that can't be decoded");
    return nullptr;
}

}
