#include "NQ/NQBase64.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <string_view>

static constexpr std::string_view kAlphabet =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

static constexpr std::array<unsigned char, 256> kBitsOfCharacters = [] {
    std::array<unsigned char, 256> bits{};
    for (std::size_t i = 0; i < kAlphabet.size(); ++i) bits[static_cast<unsigned char>(kAlphabet[i])] = i;
    return bits;
}();

// Null for lack of memory only, never for size 0.
static char* allocate(int size) { return static_cast<char*>(std::malloc(std::max(size, 1))); }

static int encodedLength(int length) { return (length + 2) / 3 * 4; }

static void encodeTo(char* out, const void* bytes, int length) {
    const auto* data = static_cast<const unsigned char*>(bytes);
    for (int i = 0; i < length; i += 3) {
        const int left = length - i;
        const unsigned bits =
            data[i] << 16 | (left > 1 ? data[i + 1] << 8 : 0) | (left > 2 ? data[i + 2] : 0);
        *out++ = kAlphabet[bits >> 18];
        *out++ = kAlphabet[bits >> 12 & 63];
        *out++ = left > 1 ? kAlphabet[bits >> 6 & 63] : '=';
        *out++ = left > 2 ? kAlphabet[bits & 63] : '=';
    }
}

char* NQBase64::encode(const void* bytes, int length, int& outLength) {
    outLength = encodedLength(length);
    char* out = allocate(outLength);
    if (out) encodeTo(out, bytes, length);
    return out;
}

char* NQBase64::decode(const char* text, int length, int& outLength) {
    outLength = 0;
    if (length % 4 != 0) return nullptr;
    if (length > 0) outLength = length / 4 * 3 - (text[length - 1] == '=') - (text[length - 2] == '=');
    char* out = allocate(outLength);
    if (!out) return nullptr;
    int written = 0;
    for (int i = 0; i < length; i += 4) {
        unsigned bits = 0;
        for (int j = 0; j < 4; ++j)
            bits = bits << 6 | kBitsOfCharacters[static_cast<unsigned char>(text[i + j])];
        for (int shift = 16; shift >= 0 && written < outLength; shift -= 8) out[written++] = bits >> shift;
    }
    return out;
}

std::string base64_encode(const void* bytes, int length) {
    std::string text(encodedLength(length), '\0');
    encodeTo(text.data(), bytes, length);
    return text;
}
