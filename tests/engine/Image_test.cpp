/*
 * Feeds decodeImage with PNG, JPEG and PVR files built in memory and checks the pixels, the
 * premultiplied flag and the refusal of damaged input. encodePvr writes a header, some metadata
 * and the raw pixels; packed compresses such a file with zlib behind a second header. Damage is
 * done by cutting files short or overwriting header bytes at fixed offsets, which therefore depend
 * on the header layouts.
 */
#include "engine/graphics/Image.h"

#include "engine/graphics/PvrFormat.h"
#include "tests/support/ImageFiles.h"

#include <gmock/gmock.h>
#include <sys/resource.h>
#include <zlib.h>

#include <algorithm>

using namespace engine;
using ::testing::ElementsAre;

static Bytes encodePvr(const Image& image) {
    pvr::Header header;
    header.width = static_cast<std::uint32_t>(image.width);
    header.height = static_cast<std::uint32_t>(image.height);
    header.flags = image.premultiplied ? pvr::kPremultiplied : 0;
    // Others put notes of their own before the pixels.
    header.metadataSize = 3;
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(&header);
    Bytes file(bytes, bytes + sizeof(header));
    file.insert(file.end(), 3, 77);
    file.insert(file.end(), image.pixels.begin(), image.pixels.end());
    return file;
}

static Bytes packed(const Bytes& pvr) {
    pvr::PackedHeader header;
    // The field is big-endian and just its two low bytes are filled, so the input must stay below
    // 65536 bytes.
    header.unpackedSize = {0, 0, static_cast<std::uint8_t>(pvr.size() >> 8),
                           static_cast<std::uint8_t>(pvr.size())};
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(&header);
    Bytes file(bytes, bytes + sizeof(header));
    // compressBound gives the worst case to reserve; compress then stores the real length in size,
    // and the file is cut to it.
    uLongf size = compressBound(pvr.size());
    file.resize(sizeof(header) + size);
    compress(&file[sizeof(header)], &size, pvr.data(), pvr.size());
    file.resize(sizeof(header) + size);
    return file;
}

TEST(Image, PngColoursAreMultipliedByTheirAlpha) {
    const auto image = decodeImage(encodePng({2, 1, false, {255, 100, 0, 128, 9, 8, 7, 255}}));
    ASSERT_TRUE(image);
    EXPECT_TRUE(image->premultiplied);
    // 100 * 128 / 255 = 50.2 becomes 50, and the opaque second pixel stays as it is.
    EXPECT_THAT(image->pixels, ElementsAre(128, 50, 0, 128, 9, 8, 7, 255));
}

// Such a picture may get its alpha from a second one.
TEST(Image, OpaquePicturesDoNotCountAsMultiplied) {
    const Image blue{1, 2, false, {0, 0, 254, 255, 0, 0, 254, 255}};
    for (const Bytes& file : {encodePng(blue), encodeJpeg(blue)}) {
        const auto image = decodeImage(file);
        ASSERT_TRUE(image);
        EXPECT_FALSE(image->premultiplied);
        EXPECT_EQ(image->height, 2);
        EXPECT_EQ(image->pixels, blue.pixels);
    }
}

TEST(Image, PvrFilesHoldThePixelsAsTheyAre) {
    for (const bool premultiplied : {true, false}) {
        const Image original{1, 2, premultiplied, {10, 20, 30, 40, 50, 60, 70, 80}};
        for (const Bytes& file : {encodePvr(original), packed(encodePvr(original))}) {
            const auto image = decodeImage(file);
            ASSERT_TRUE(image);
            EXPECT_EQ(image->premultiplied, premultiplied);
            EXPECT_EQ(image->width, 1);
            EXPECT_EQ(image->pixels, original.pixels);
        }
    }
}

TEST(Image, BrokenFilesAreRefused) {
    Image noise{16, 16, false, {}};
    for (int i = 0; i < 16 * 16 * 4; ++i) noise.pixels.push_back(static_cast<std::uint8_t>(i * i));
    for (const Bytes& whole : {encodePng(noise), encodePvr(noise), packed(encodePvr(noise))}) {
        // The last 12 bytes of a PNG are its IEND chunk, which holds no pixels, so cuts inside it
        // are not tried.
        for (std::size_t length = 0; length < whole.size() - 12; length += 7) {
            EXPECT_FALSE(decodeImage({whole.begin(), whole.begin() + static_cast<std::ptrdiff_t>(length)}));
        }
    }
    // The decoder fills up what a cut JPEG lacks, but needs its beginning.
    const Bytes jpeg = encodeJpeg(noise);
    for (const std::ptrdiff_t length : {3, 20, 200})
        EXPECT_FALSE(decodeImage({jpeg.begin(), jpeg.begin() + length}));

    Bytes huge = encodePvr(noise);
    huge[28] = huge[27] = huge[26] = 255; // the width
    EXPECT_FALSE(decodeImage(huge));
}

static long mostMegabytesUsed() {
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    // Linux reports the peak in kilobytes. A peak never falls, so memory freed again before the
    // second reading still counts.
    return usage.ru_maxrss / 1024;
}

TEST(Image, AShortFileGetsNoMemoryForTheSizeThatItClaims) {
    const Image dot{1, 1, false, {1, 2, 3, 255}};
    Bytes pvr = encodePvr(dot);
    // With 31 in its second byte each side grows to 31 * 256 + 1 = 7937, a claim of about 252
    // million bytes of pixels.
    pvr[25] = pvr[29] = 31; // height and width
    Bytes packedPvr = packed(pvr);
    // The highest byte of the big-endian size: 15 * 16777216 is again about 252 million.
    packedPvr[12] = 15; // the unpacked size
    Bytes jpeg = encodeJpeg(dot);
    // FF C0 starts the JPEG frame header. After two bytes of length and one of precision come the
    // height at offset 5 and the width at 7, high byte first.
    const auto frame = std::ranges::search(jpeg, Bytes{0xFF, 0xC0});
    ASSERT_FALSE(frame.empty());
    frame.begin()[5] = frame.begin()[7] = 31;

    const long before = mostMegabytesUsed();
    for (const Bytes& file : {pvr, packedPvr, jpeg}) EXPECT_FALSE(decodeImage(file));
    EXPECT_LT(mostMegabytesUsed() - before, 50);
}
