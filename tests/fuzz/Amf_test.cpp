#include "NQ/AMF/NQAmfCpp.h"
#include "tests/fuzz/Fuzz.h"

#include <gtest/gtest.h>

using NQ::NQAmfCpp;

// What can be decoded must stay the same when it is encoded and decoded again.
static void decode(const std::vector<char>& bytes) {
    NQAmfCpp value;
    if (value.decode(bytes.data(), static_cast<int>(bytes.size())) < 0) return;
    const std::string encoded = value.serializeAmf();
    NQAmfCpp again;
    ASSERT_EQ(again.decode(encoded.data(), static_cast<int>(encoded.size())), encoded.size());
    ASSERT_EQ(again.serializeAmf(), encoded);
}

TEST(Amf, DecodesAnyBytesSafely) { fuzz("amf", decode, 50000); }
