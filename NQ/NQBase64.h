#pragma once

#include <string>

// Both results are made with malloc, and the caller frees them. They are null when memory is lacking.
class NQBase64 {
public:
    static char* encode(const void* bytes, int length, int& outLength);
    // Null too when the length is not a multiple of 4. Foreign characters count as zero bits.
    static char* decode(const char* text, int length, int& outLength);
};

std::string base64_encode(const void* bytes, int length);
