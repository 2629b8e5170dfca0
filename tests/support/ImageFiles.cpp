/*
 * Encodes RGBA images as PNG or JPEG in memory with libpng and libjpeg, and writes bytes to a
 * file. Failures that it checks become exceptions.
 */
#include "tests/support/ImageFiles.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <jpeglib.h>
#include <png.h>
#include <stdexcept>

Bytes encodePng(const engine::Image& image) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(image.width);
    png.height = static_cast<png_uint_32>(image.height);
    png.format = PNG_FORMAT_RGBA;
    // An upper bound for the buffer; writing then sets the size to the bytes really used, and the
    // rest is cut off.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    Bytes file(size);
    if (!png_image_write_to_memory(&png, file.data(), &size, 0, image.pixels.data(), 0, nullptr)) {
        throw std::runtime_error(png.message);
    }
    file.resize(size);
    return file;
}

Bytes encodeJpeg(const engine::Image& image) {
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors;
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* file = nullptr;
    unsigned long size = 0;
    // The library allocates the buffer and may replace it while it grows. It is complete after
    // jpeg_finish_compress and has to be freed here.
    jpeg_mem_dest(&jpeg, &file, &size);
    jpeg.image_width = static_cast<JDIMENSION>(image.width);
    jpeg.image_height = static_cast<JDIMENSION>(image.height);
    jpeg.input_components = 4;
    jpeg.in_color_space = JCS_EXT_RGBA;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, 100, TRUE);
    jpeg_start_compress(&jpeg, TRUE);
    while (jpeg.next_scanline < jpeg.image_height) {
        // Rows follow each other without gaps: with a width of 10, row 2 starts at byte 80. The
        // library takes a non-const pointer but only reads.
        auto* row =
            const_cast<JSAMPROW>(&image.pixels[std::size_t(jpeg.next_scanline) * jpeg.image_width * 4]);
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    Bytes bytes(file, file + size);
    std::free(file);
    return bytes;
}

void saveFile(const Bytes& bytes, const std::string& path) {
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    if (!file) throw std::runtime_error("Can't write " + path);
}
