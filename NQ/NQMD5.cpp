/*
 * Computes MD5 digests through OpenSSL's EVP interface and turns them to and from hexadecimal
 * text. Bytes go through init(), update() and final() into digest_; data(), file() and unique()
 * run that whole sequence themselves. Both hexadecimal forms share hexText(), and takeLeadingMd5()
 * builds on md5() to check a reply against the sum in front of it.
 */
#include "NQ/NQMD5.h"

#include "NQ/ErrorReport.h"

#include <openssl/evp.h>

#include <algorithm>
#include <cctype>
#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <fstream>

template <typename Word>
static void writeLittleEndian(Word word, unsigned char* out) {
    // The cast keeps the lowest 8 bits of each shift, so a 16-bit 0x0102 becomes 02 01 on any
    // processor.
    for (unsigned i = 0; i < sizeof(Word); ++i) out[i] = static_cast<unsigned char>(word >> 8 * i);
}

// Copies the digest alone. steps_ is a shared pointer, and copying it would make both objects feed
// the same computation.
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
    // Whoever calls this library first decides whether it is taken down while threads still work.
    OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);
    // Replacing the pointer frees the earlier context, so a computation left half done has no
    // effect on the next.
    steps_.reset(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    EVP_DigestInit_ex(steps_.get(), EVP_md5(), nullptr);
}

void NQMD5::update(const void* bytes, int length) {
    if (length > 0) EVP_DigestUpdate(steps_.get(), bytes, static_cast<std::size_t>(length));
}

void NQMD5::final() {
    if (!EVP_DigestFinal_ex(steps_.get(), digest_.data(), nullptr)) reportError("Can't compute an MD5");
    init(); // what follows has a digest of its own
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
    // The last read is usually short and sets the fail flag, so the loop goes by gcount(): 2500
    // bytes come as 1024, 1024, 452 and then 0, which ends it.
    char bytes[1024];
    while (file.read(bytes, sizeof bytes), file.gcount() > 0) update(bytes, static_cast<int>(file.gcount()));
    // After a read error digest_ keeps its earlier value.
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
        // The high half comes first: 0x1F gives "1F".
        text += digits[md5.digest()[i] >> 4];
        text += digits[md5.digest()[i] & 15];
    }
    return text;
}

std::string NQMD5::str() const { return hexText(*this, "0123456789ABCDEF"); }

bool NQMD5::str(const std::string& hexDigits) {
    // The unsigned parameter matters, since isxdigit() is undefined for negative characters.
    const auto isHex = [](unsigned char digit) { return std::isxdigit(digit); };
    // Everything is checked before the first byte changes, so a refused text leaves the digest as
    // it was, and stoi() below cannot throw.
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
    // A reply longer than 32 characters loses its first 32 even when the sum turns out wrong; a
    // shorter one stays whole.
    reply.erase(0, digits);
    return md5(reply) == sum;
}
