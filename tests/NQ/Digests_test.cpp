/*
 * Checks MD5 digests and Base64 texts against fixed results. An NQMD5 takes a text at once, a
 * file, or pieces streamed between Init and Final, and the three ways must agree. Base64 is
 * checked in both directions, including input that cannot be decoded.
 */
#include "NQ/NQBase64.h"
#include "NQ/NQMD5.h"

#include "tests/support/TestFolders.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <memory>

TEST(Digests, GivesTheMd5OfTextsOfEveryLengthAroundABlock) {
    EXPECT_EQ(md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(md5("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
    // MD5 adds one byte and an 8-byte length to the text: 55 + 1 + 8 fills a block of 64 exactly,
    // while 56 characters already need a second block.
    EXPECT_EQ(md5(std::string(55, 'a')), "ef1772b6dff9a122358552954ad0df65");
    EXPECT_EQ(md5(std::string(56, 'a')), "3b0c8ac703f828b04c6c197006d17218");
    EXPECT_EQ(md5(std::string(64, 'a')), "014842d480b571495a4a0363793f7367");
}

TEST(Digests, GivesTheSameMd5InSteps) {
    const std::string text(3000, 'x');
    const TestFolders folders;
    const std::string path = folders.writable + "digested";
    TestFolders::write(path, text);
    NQMD5 ofFile;
    ASSERT_TRUE(ofFile.file(path));
    EXPECT_FALSE(NQMD5().file(path + ".missing"));

    NQMD5 inSteps("something else");
    // Init discards the text given to the constructor.
    inSteps << NQMD5::Init << text.substr(0, 100) << text.substr(100) << NQMD5::Final;
    EXPECT_EQ(inSteps, NQMD5(text));
    EXPECT_EQ(inSteps, ofFile);

    NQMD5 another = inSteps;
    EXPECT_EQ(another, inSteps);
    // After Final the next piece starts a new digest, without Init and for a copy too, so the
    // result is that of "abc" alone.
    another << "abc" << NQMD5::Final;
    inSteps << "abc" << NQMD5::Final;
    EXPECT_EQ(another, NQMD5("abc"));
    EXPECT_EQ(inSteps, another) << "after the end of one digest";
}

TEST(Digests, ReadsAndWritesTheMd5AsHexadecimalDigits) {
    const std::string digits = "D41D8CD98F00B204E9800998ECF8427E";
    NQMD5 digest;
    EXPECT_TRUE(digest.str("d41d8cd98f00b204e9800998ecf8427e"));
    EXPECT_EQ(digest.str(), digits);
    // 31 digits, 33 digits and letters beyond F are refused, and the digest read before stays as
    // it was.
    EXPECT_FALSE(digest.str(digits.substr(1)));
    EXPECT_FALSE(digest.str(digits + "0"));
    EXPECT_FALSE(digest.str(std::string(32, 'g')));
    EXPECT_EQ(digest.str(), digits);
}

static std::string decoded(const std::string& text) {
    int length = -1;
    // The buffer belongs to the caller and is released with free, not delete. A null result means
    // refused input, whereas an empty text gives a buffer of length 0.
    const std::unique_ptr<char, decltype(&std::free)> bytes(
        NQBase64::decode(text.data(), static_cast<int>(text.size()), length), std::free);
    return bytes ? std::string(bytes.get(), length) : "null";
}

TEST(Digests, EncodesAndDecodesBase64) {
    const std::pair<std::string, std::string> texts[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xFF\xEF\xBF!", "/++/IQ=="}};
    for (const auto& [plain, encoded] : texts) {
        EXPECT_EQ(base64_encode(plain.data(), static_cast<int>(plain.size())), encoded);
        EXPECT_EQ(decoded(encoded), plain);
    }
    // Three characters are no full group of four and are refused, but a character outside the
    // alphabet is read as "A".
    EXPECT_EQ(decoded("Zm9"), "null");
    EXPECT_EQ(decoded("Z*9v"), decoded("ZA9v"));
}
