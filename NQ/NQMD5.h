#pragma once

#include <array>
#include <memory>
#include <string>

struct evp_md_ctx_st;

// An MD5 digest, and its computation in steps: init(), update() as often as needed, final().
class NQMD5 {
public:
    enum Manipulator { Init = 0, Final = 1 };

    NQMD5() { init(); }
    NQMD5(const NQMD5& other) : digest_(other.digest_) { init(); }
    NQMD5(const void* bytes, int length) { data(bytes, length); }
    NQMD5(const std::string& text) { *this = text; }
    NQMD5(const char* text) { *this = text; }

    NQMD5& operator=(const NQMD5& other);
    NQMD5& operator=(const std::string& text);
    NQMD5& operator=(const char* text);

    void init();
    void update(const void* bytes, int length);
    void final();
    NQMD5& operator<<(const std::string& text);
    NQMD5& operator<<(const char* text);
    NQMD5& operator<<(Manipulator step);

    void data(const void* bytes, int length);
    bool file(const std::string& path);
    void unique(); // of the time and a random number

    const unsigned char* digest() const { return digest_.data(); }
    std::string str() const; // upper-case hexadecimal digits
    bool str(const std::string& hexDigits);

    bool operator==(const NQMD5& other) const { return digest_ == other.digest_; }

private:
    std::shared_ptr<evp_md_ctx_st> steps_;
    std::array<unsigned char, 16> digest_{};
};

// The MD5 digest in lower-case hexadecimal digits.
std::string md5(const std::string& text);

// Takes the sum from the front of a reply. False unless something follows it, whose sum it is.
bool takeLeadingMd5(std::string& reply);
