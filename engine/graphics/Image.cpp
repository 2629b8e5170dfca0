/*
 * Decodes PNG, JPEG and PVR data into four bytes per pixel, choosing the decoder by the first
 * bytes. Each decoder checks the claimed size against maxSide and the length of the data before it
 * makes room for pixels, and gives an empty result on failure. A packed PVR is inflated first and
 * then takes the path of a plain one, where decodePvr copies the pixels that viewPvr only points
 * to.
 */
#include "engine/graphics/Image.h"

#include "engine/graphics/PvrFormat.h"

#include <csetjmp>
#include <cstddef>
#include <cstdio>
#include <cstring>
#include <jpeglib.h>
#include <png.h>
#include <span>
#include <zlib.h>

namespace engine {

using Bytes = std::span<const std::uint8_t>;

// What one byte of a file can stand for at the most. A file that claims more gets no memory for it.
static constexpr std::size_t kMaxBytesPerPackedByte = 1032;
// A PNG pixel can take a single bit, so each unpacked byte may hold 8 of them.
static constexpr std::size_t kMaxPixelsPerPngByte = kMaxBytesPerPackedByte * 8;
static constexpr std::size_t kMaxPixelsPerJpegByte = 64 * 8;

static bool isPossibleSize(unsigned width, unsigned height, unsigned maxSide, std::size_t maxPixels) {
    return width > 0 && height > 0 && width <= maxSide && height <= maxSide &&
           std::size_t(width) * height <= maxPixels;
}

static Image emptyImage(unsigned width, unsigned height) {
    return {static_cast<int>(width), static_cast<int>(height), true,
            std::vector<std::uint8_t>(std::size_t(width) * height * 4)};
}

// An opaque picture is told apart because its alpha can come from a second texture.
static void premultiply(Image& image) {
    bool opaque = true;
    for (std::size_t i = 0; i < image.pixels.size(); i += 4) {
        const unsigned alpha = image.pixels[i + 3];
        if (alpha == 255) continue;
        opaque = false;
        for (std::size_t channel = i; channel < i + 3; ++channel) {
            // Adding 127 rounds to the nearest value: 100 at alpha 201 gives 20227 / 255 = 79,
            // where plain division would give 78.
            image.pixels[channel] = static_cast<std::uint8_t>((image.pixels[channel] * alpha + 127) / 255);
        }
    }
    image.premultiplied = !opaque;
}

static std::optional<Image> decodePng(Bytes file, unsigned maxSide) {
    png_image png{};
    // libpng wants the version set and the rest zero before the first call.
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) return {};
    if (!isPossibleSize(png.width, png.height, maxSide, file.size() * kMaxPixelsPerPngByte)) {
        // Needed only on this path: libpng frees its own data when a call fails and when the read
        // finishes.
        png_image_free(&png);
        return {};
    }
    png.format = PNG_FORMAT_RGBA;
    Image image = emptyImage(png.width, png.height);
    // A row stride of 0 means rows without padding, which is how emptyImage lays them out.
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr)) return {};
    premultiply(image);
    return image;
}

namespace {

struct JpegErrors {
    // Has to stay first, because the error handler turns a pointer to it into one to the whole
    // struct.
    jpeg_error_mgr manager;
    std::jmp_buf escape;
};

}

// Leaves by a long jump on any error, so it makes nothing that a destructor would have to free.
static bool readJpeg(jpeg_decompress_struct& jpeg, JpegErrors& errors, Bytes file, unsigned maxSide,
                     Image& image) {
    // Gives 0 when set and 1 when the error handler jumps back. It must come before the first
    // libjpeg call that can fail.
    if (setjmp(errors.escape)) return false;
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, file.data(), file.size());
    jpeg_read_header(&jpeg, TRUE);
    if (!isPossibleSize(jpeg.image_width, jpeg.image_height, maxSide, file.size() * kMaxPixelsPerJpegByte)) {
        return false;
    }
    // An extension of libjpeg-turbo that writes 255 as alpha, so no second pass is needed.
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    // The image belongs to the caller, so its memory is freed in the normal way even after a jump.
    image = emptyImage(jpeg.output_width, jpeg.output_height);
    while (jpeg.output_scanline < jpeg.output_height) {
        // Each row is decoded straight into its place; output_scanline moves on with every row
        // read.
        JSAMPROW row = image.pixels.data() + std::size_t(jpeg.output_scanline) * jpeg.output_width * 4;
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_decompress(&jpeg);
    return true;
}

static std::optional<Image> decodeJpeg(Bytes file, unsigned maxSide) {
    JpegErrors errors;
    jpeg_decompress_struct jpeg{};
    jpeg.err = jpeg_std_error(&errors.manager);
    // The library's default handler ends the process; this one returns control to readJpeg.
    errors.manager.error_exit = [](j_common_ptr failed) {
        std::longjmp(reinterpret_cast<JpegErrors*>(failed->err)->escape, 1);
    };
    errors.manager.output_message = [](j_common_ptr) {};
    Image image;
    const bool read = readJpeg(jpeg, errors, file, maxSide, image);
    // Runs after success and failure alike, since a jump leaves libjpeg's memory allocated.
    jpeg_destroy_decompress(&jpeg);
    if (!read) return {};
    image.premultiplied = false;
    return image;
}

// The view points into the given bytes, so they have to outlive it.
std::optional<ImageView> viewPvr(Bytes file, unsigned maxSide) {
    pvr::Header header;
    if (file.size() < sizeof(header)) return {};
    std::memcpy(&header, file.data(), sizeof(header));
    // The default values of a header describe the one pixel layout that is accepted.
    const pvr::Header known;
    if (header.version != known.version) return {};
    if (header.channels != known.channels || header.channelBits != known.channelBits) return {};
    const std::size_t start = sizeof(header) + header.metadataSize;
    // Tested before the subtraction below, which would otherwise wrap round to a huge number.
    if (start > file.size()) return {};
    if (!isPossibleSize(header.width, header.height, maxSide, (file.size() - start) / 4)) return {};
    return ImageView{static_cast<int>(header.width), static_cast<int>(header.height),
                     (header.flags & pvr::kPremultiplied) != 0,
                     file.subspan(start, std::size_t(header.width) * header.height * 4)};
}

static std::optional<Image> decodePvr(Bytes file, unsigned maxSide) {
    const std::optional<ImageView> view = viewPvr(file, maxSide);
    if (!view) return {};
    return Image{view->width, view->height, view->premultiplied, {view->pixels.begin(), view->pixels.end()}};
}

static std::optional<Image> decodePackedPvr(Bytes file, unsigned maxSide) {
    pvr::PackedHeader header;
    if (file.size() < sizeof(header)) return {};
    std::memcpy(&header, file.data(), sizeof(header));
    uLongf size = 0;
    // The highest byte comes first: 0, 1, 0, 4 gives 65540.
    for (const std::uint8_t byte : header.unpackedSize) size = size << 8 | byte;
    // The claimed size may not exceed a header plus the largest picture allowed, nor what the
    // packed bytes could unpack to.
    if (header.compression != pvr::PackedHeader().compression ||
        size > sizeof(pvr::Header) + 4ul * maxSide * maxSide || size > file.size() * kMaxBytesPerPackedByte) {
        return {};
    }
    std::vector<std::uint8_t> unpacked(size);
    const Bytes packed = file.subspan(sizeof(header));
    if (uncompress(unpacked.data(), &size, packed.data(), packed.size()) != Z_OK) return {};
    // uncompress has replaced size by the count it wrote. Cutting to it keeps unused zeroes from
    // passing as pixels in the size check of viewPvr.
    unpacked.resize(size);
    return decodePvr(unpacked, maxSide);
}

std::optional<Image> decodeImage(const std::vector<std::uint8_t>& file, unsigned maxSide) {
    // The length is tested first, so that data shorter than a mark is not read past its end.
    const auto startsWith = [&](const char* mark, std::size_t length) {
        return file.size() >= length && std::memcmp(file.data(), mark, length) == 0;
    };
    if (startsWith("\x89PNG", 4)) return decodePng(file, maxSide);
    if (startsWith("\xFF\xD8\xFF", 3)) return decodeJpeg(file, maxSide);
    if (startsWith("PVR\x03", 4)) return decodePvr(file, maxSide);
    if (startsWith("CCZ!", 4)) return decodePackedPvr(file, maxSide);
    return {};
}

}
