#include "NQ/NQMD5.h"

#include <algorithm>
#include <bit>
#include <cctype>
#include <chrono>
#include <cstdlib>
#include <cstring>
#include <fstream>

// RFC 1321.

static constexpr std::array<std::uint32_t, 64> kSines = {
    0xd76aa478, 0xe8c7b756, 0x242070db, 0xc1bdceee, 0xf57c0faf, 0x4787c62a, 0xa8304613, 0xfd469501,
    0x698098d8, 0x8b44f7af, 0xffff5bb1, 0x895cd7be, 0x6b901122, 0xfd987193, 0xa679438e, 0x49b40821,
    0xf61e2562, 0xc040b340, 0x265e5a51, 0xe9b6c7aa, 0xd62f105d, 0x02441453, 0xd8a1e681, 0xe7d3fbc8,
    0x21e1cde6, 0xc33707d6, 0xf4d50d87, 0x455a14ed, 0xa9e3e905, 0xfcefa3f8, 0x676f02d9, 0x8d2a4c8a,
    0xfffa3942, 0x8771f681, 0x6d9d6122, 0xfde5380c, 0xa4beea44, 0x4bdecfa9, 0xf6bb4b60, 0xbebfbc70,
    0x289b7ec6, 0xeaa127fa, 0xd4ef3085, 0x04881d05, 0xd9d4d039, 0xe6db99e5, 0x1fa27cf8, 0xc4ac5665,
    0xf4292244, 0x432aff97, 0xab9423a7, 0xfc93a039, 0x655b59c3, 0x8f0ccc92, 0xffeff47d, 0x85845dd1,
    0x6fa87e4f, 0xfe2ce6e0, 0xa3014314, 0x4e0811a1, 0xf7537e82, 0xbd3af235, 0x2ad7d2bb, 0xeb86d391};

static constexpr int kRotations[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};

template <typename Word>
static void writeLittleEndian(Word word, unsigned char* out) {
    for (unsigned i = 0; i < sizeof(Word); ++i) out[i] = static_cast<unsigned char>(word >> 8 * i);
}

NQMD5& NQMD5::operator=(const NQMD5& other) {
    digest_ = other.digest_;
    return *this;
}

NQMD5& NQMD5::operator=(const std::string& text) {
    data(text.data(), static_cast<int>(text.size()));
    return *this;
}

NQMD5& NQMD5::operator=(const char* text) { return *this = std::string(text); }

void NQMD5::init() {
    length_ = 0;
    chain_ = kStartOfChain;
}

void NQMD5::update(const void* bytes, int length) {
    const auto* next = static_cast<const unsigned char*>(bytes);
    const auto* const end = next + length;
    while (next < end) {
        const std::size_t used = length_ % block_.size();
        const std::size_t count = std::min<std::size_t>(block_.size() - used, end - next);
        std::memcpy(block_.data() + used, next, count);
        next += count;
        length_ += count;
        if (used + count == block_.size()) addBlock();
    }
}

void NQMD5::final() {
    static constexpr unsigned char padding[64] = {0x80};
    unsigned char bitCount[8];
    writeLittleEndian(length_ * 8, bitCount);
    const int used = static_cast<int>(length_ % 64);
    update(padding, used < 56 ? 56 - used : 120 - used);
    update(bitCount, sizeof bitCount);
    for (int i = 0; i < 4; ++i) writeLittleEndian(chain_[i], &digest_[4 * i]);
}

void NQMD5::addBlock() {
    std::uint32_t words[16] = {};
    for (int i = 0; i < 64; ++i) words[i / 4] |= static_cast<std::uint32_t>(block_[i]) << 8 * (i % 4);

    auto [a, b, c, d] = chain_;
    for (int step = 0; step < 64; ++step) {
        std::uint32_t mixed = 0;
        int word = 0;
        switch (step / 16) {
        case 0:
            mixed = (b & c) | (~b & d), word = step;
            break;
        case 1:
            mixed = (d & b) | (~d & c), word = 5 * step + 1;
            break;
        case 2:
            mixed = b ^ c ^ d, word = 3 * step + 5;
            break;
        default:
            mixed = c ^ (b | ~d), word = 7 * step;
        }
        const std::uint32_t sum = a + mixed + words[word % 16] + kSines[step];
        a = d;
        d = c;
        c = b;
        b += std::rotl(sum, kRotations[step / 16][step % 4]);
    }
    chain_ = {chain_[0] + a, chain_[1] + b, chain_[2] + c, chain_[3] + d};
}

NQMD5& NQMD5::operator<<(const std::string& text) {
    update(text.data(), static_cast<int>(text.size()));
    return *this;
}

NQMD5& NQMD5::operator<<(const char* text) { return *this << std::string(text); }

NQMD5& NQMD5::operator<<(Manipulator step) {
    if (step == Init) init();
    if (step == Final) final();
    return *this;
}

void NQMD5::data(const void* bytes, int length) {
    init();
    update(bytes, length);
    final();
}

bool NQMD5::file(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) return false;
    init();
    char bytes[1024];
    while (file.read(bytes, sizeof bytes), file.gcount() > 0) update(bytes, static_cast<int>(file.gcount()));
    if (file.bad()) return false;
    final();
    return true;
}

void NQMD5::unique() {
    using namespace std::chrono;
    const auto now = duration_cast<microseconds>(system_clock::now().time_since_epoch()).count();
    unsigned char bytes[12];
    writeLittleEndian(static_cast<std::uint64_t>(now), bytes);
    writeLittleEndian(static_cast<std::uint32_t>(std::rand()), bytes + 8);
    data(bytes, sizeof bytes);
}

static std::string hexText(const NQMD5& md5, const char* digits) {
    std::string text;
    for (int i = 0; i < 16; ++i) {
        text += digits[md5.digest()[i] >> 4];
        text += digits[md5.digest()[i] & 15];
    }
    return text;
}

std::string NQMD5::str() const { return hexText(*this, "0123456789ABCDEF"); }

bool NQMD5::str(const std::string& hexDigits) {
    const auto isHex = [](unsigned char digit) { return std::isxdigit(digit); };
    if (hexDigits.size() != 2 * digest_.size() || !std::ranges::all_of(hexDigits, isHex)) return false;
    for (std::size_t i = 0; i < digest_.size(); ++i) {
        digest_[i] = static_cast<unsigned char>(std::stoi(hexDigits.substr(2 * i, 2), nullptr, 16));
    }
    return true;
}

std::string md5(const std::string& text) { return hexText(NQMD5(text), "0123456789abcdef"); }

bool takeLeadingMd5(std::string& reply) {
    constexpr std::size_t digits = 32;
    if (reply.size() <= digits) return false;
    const std::string sum = reply.substr(0, digits);
    reply.erase(0, digits);
    return md5(reply) == sum;
}
