/*
 * Encodes an image as JPEG in memory: stb_image_write, whose code is compiled into this file
 * alone, hands over its bytes piece by piece and append() collects them.
 */
#include "content/baker/Image.h"

#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb_image_write.h>

std::string encodeJpeg(const Image& image) {
    constexpr int quality = 92;
    std::string file;
    const auto append = [](void* context, void* bytes, int count) {
        static_cast<std::string*>(context)->append(static_cast<const char*>(bytes), count);
    };
    stbi_write_jpg_to_func(append, &file, image.width(), image.height(), sizeof(Pixel), image.pixels().data(),
                           quality);
    return file;
}
