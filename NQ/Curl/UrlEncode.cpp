#include "NQ/Curl/UrlEncode.h"

#include <string_view>

static bool isAsciiAlphanumeric(char c) {
    return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
}

static std::string encodeAllBut(std::string_view kept, const std::string& text) {
    std::string encoded;
    for (const char c : text) {
        if (isAsciiAlphanumeric(c) || kept.find(c) != std::string_view::npos) {
            encoded += c;
        } else {
            encoded += '%' + char2hex(c);
        }
    }
    return encoded;
}

std::string urlencode(const std::string& text) { return encodeAllBut("-._~", text); }

std::string urlencodeLight(const std::string& text) { return encodeAllBut("-._~/:?&=", text); }

std::string char2hex(char byte) {
    static constexpr char digits[] = "0123456789ABCDEF";
    const auto value = static_cast<unsigned char>(byte);
    return {digits[value >> 4], digits[value & 15]};
}
