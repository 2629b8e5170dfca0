/*
 * Computes a hash that depends on the length and each byte of its data, also for the program's own
 * file, which is read once.
 */
#include "content/baker/Hash.h"

#include "content/baker/Sources.h"

#include <algorithm>
#include <cstring>

std::uint64_t hashOf(std::string_view data) { return hashOf(data, 0xcbf29ce484222325); }

// FNV-1a with words of eight bytes for bytes.
std::uint64_t hashOf(std::string_view data, std::uint64_t hash) {
    // The length goes in first, because the last word is filled up with zeros: without it "a" and
    // "a\0" would have the same hash.
    std::uint64_t word = data.size();
    while (true) {
        hash = (hash ^ word) * 0x100000001b3;
        hash ^= hash >> 32;
        if (data.empty()) return hash;
        std::size_t size = std::min(data.size(), sizeof(word));
        word = 0;
        std::memcpy(&word, data.data(), size);
        data.remove_prefix(size);
    }
}

std::uint64_t programHash() {
    static const std::uint64_t hash = hashOf(readFile("/proc/self/exe"));
    return hash;
}
