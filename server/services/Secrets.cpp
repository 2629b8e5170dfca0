/*
 * Makes random secrets and hashes, both written by inHex() in lower-case digits: 16 bytes give 32
 * digits, a digest's 32 bytes give 64.
 */
#include "server/services/Secrets.h"

#include <openssl/sha.h>
#include <unistd.h>

#include <span>
#include <system_error>

namespace server {

static std::string inHex(std::span<const unsigned char> bytes) {
    constexpr const char* digits = "0123456789abcdef";
    std::string text;
    for (const unsigned char byte : bytes) text += {digits[byte >> 4], digits[byte & 15]};
    return text;
}

std::string newSecret() {
    unsigned char bytes[16];
    if (getentropy(bytes, sizeof bytes) != 0)
        throw std::system_error(errno, std::generic_category(), "getentropy");
    return inHex(bytes);
}

// Takes no salt, so equal secrets give equal hashes and a row can be found by them.
std::string hashOf(const std::string& secret) {
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), digest);
    return inHex(digest);
}

}
