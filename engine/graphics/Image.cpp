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

// Larger ones fit into no texture.
static constexpr unsigned kMaxSide = 8192;

static bool fitsTexture(unsigned width, unsigned height) {
    return width > 0 && height > 0 && width <= kMaxSide && height <= kMaxSide;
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
            image.pixels[channel] = static_cast<std::uint8_t>((image.pixels[channel] * alpha + 127) / 255);
        }
    }
    image.premultiplied = !opaque;
}

static std::optional<Image> decodePng(Bytes file) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) return {};
    if (!fitsTexture(png.width, png.height)) {
        png_image_free(&png);
        return {};
    }
    png.format = PNG_FORMAT_RGBA;
    Image image = emptyImage(png.width, png.height);
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr)) return {};
    premultiply(image);
    return image;
}

namespace {

struct JpegErrors {
    jpeg_error_mgr manager;
    std::jmp_buf escape;
};

}

// Leaves by a long jump on any error, so it makes nothing that a destructor would have to free.
static bool readJpeg(jpeg_decompress_struct& jpeg, JpegErrors& errors, Bytes file, Image& image) {
    if (setjmp(errors.escape)) return false;
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, file.data(), file.size());
    jpeg_read_header(&jpeg, TRUE);
    if (!fitsTexture(jpeg.image_width, jpeg.image_height)) return false;
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    image = emptyImage(jpeg.output_width, jpeg.output_height);
    while (jpeg.output_scanline < jpeg.output_height) {
        JSAMPROW row = image.pixels.data() + std::size_t(jpeg.output_scanline) * jpeg.output_width * 4;
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_decompress(&jpeg);
    return true;
}

static std::optional<Image> decodeJpeg(Bytes file) {
    JpegErrors errors;
    jpeg_decompress_struct jpeg{};
    jpeg.err = jpeg_std_error(&errors.manager);
    errors.manager.error_exit = [](j_common_ptr failed) {
        std::longjmp(reinterpret_cast<JpegErrors*>(failed->err)->escape, 1);
    };
    errors.manager.output_message = [](j_common_ptr) {};
    Image image;
    const bool read = readJpeg(jpeg, errors, file, image);
    jpeg_destroy_decompress(&jpeg);
    if (!read) return {};
    image.premultiplied = false;
    return image;
}

static std::optional<Image> decodePvr(Bytes file) {
    pvr::Header header;
    if (file.size() < sizeof(header)) return {};
    std::memcpy(&header, file.data(), sizeof(header));
    const pvr::Header known;
    if (header.channels != known.channels || header.channelBits != known.channelBits) return {};
    if (!fitsTexture(header.width, header.height)) return {};
    Image image = emptyImage(header.width, header.height);
    const std::size_t start = sizeof(header) + header.metadataSize;
    if (file.size() < start + image.pixels.size()) return {};
    std::memcpy(image.pixels.data(), file.data() + start, image.pixels.size());
    image.premultiplied = header.flags & pvr::kPremultiplied;
    return image;
}

static std::optional<Image> decodePackedPvr(Bytes file) {
    pvr::PackedHeader header;
    if (file.size() < sizeof(header)) return {};
    std::memcpy(&header, file.data(), sizeof(header));
    uLongf size = 0;
    for (const std::uint8_t byte : header.unpackedSize) size = size << 8 | byte;
    if (header.compression != pvr::PackedHeader().compression ||
        size > sizeof(pvr::Header) + kMaxSide * kMaxSide * 4ul) {
        return {};
    }
    std::vector<std::uint8_t> unpacked(size);
    const Bytes packed = file.subspan(sizeof(header));
    if (uncompress(unpacked.data(), &size, packed.data(), packed.size()) != Z_OK) return {};
    unpacked.resize(size);
    return decodePvr(unpacked);
}

std::optional<Image> decodeImage(const std::vector<std::uint8_t>& file) {
    const auto startsWith = [&](const char* mark, std::size_t length) {
        return file.size() >= length && std::memcmp(file.data(), mark, length) == 0;
    };
    if (startsWith("\x89PNG", 4)) return decodePng(file);
    if (startsWith("\xFF\xD8\xFF", 3)) return decodeJpeg(file);
    if (startsWith("PVR\x03", 4)) return decodePvr(file);
    if (startsWith("CCZ!", 4)) return decodePackedPvr(file);
    return {};
}

}
