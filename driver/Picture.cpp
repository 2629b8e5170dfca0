/*
 * Takes pictures of what is drawn, and spares the other frames the cost of drawing. The wrapped GL
 * calls look at one flag, which takePicture raises only while it draws; afterwards it reads the
 * pixels back, turns them upright and makes them opaque. The GL context must be current in the
 * calling thread. savePicture writes such an image out.
 */
#include "driver/Picture.h"

#include "driver/Failure.h"
#include "engine/director/Director.h"

#include <GLES2/gl2.h>
#include <png.h>

#include <algorithm>

namespace driver {

static bool isLookedAt = false;

// The linker puts these in the place of the real ones.
extern "C" {

decltype(glBufferData) __real_glBufferData;
decltype(glClear) __real_glClear;
decltype(glDrawArrays) __real_glDrawArrays;
decltype(glDrawElements) __real_glDrawElements;

// Buffers that stream are for one frame only.
void __wrap_glBufferData(GLenum target, GLsizeiptr size, const void* data, GLenum usage) {
    // Lasting buffers are filled even when nobody looks, since a later picture may draw from them
    // without their being filled again.
    if (isLookedAt || usage != GL_STREAM_DRAW) __real_glBufferData(target, size, data, usage);
}

void __wrap_glClear(GLbitfield buffers) {
    if (isLookedAt) __real_glClear(buffers);
}

void __wrap_glDrawArrays(GLenum mode, GLint first, GLsizei count) {
    if (isLookedAt) __real_glDrawArrays(mode, first, count);
}

void __wrap_glDrawElements(GLenum mode, GLsizei count, GLenum type, const void* indices) {
    if (isLookedAt) __real_glDrawElements(mode, count, type, indices);
}
}

engine::Image takePicture(const std::function<void()>& draw) {
    isLookedAt = true;
    draw();
    isLookedAt = false;

    const engine::Size size = engine::Director::instance().getWindowSizeInPixels();
    engine::Image picture{static_cast<int>(size.width), static_cast<int>(size.height), true, {}};
    // Four bytes for a pixel make each row a multiple of four, so GL's default alignment puts no
    // padding between rows.
    const std::size_t row = static_cast<std::size_t>(picture.width) * 4;
    picture.pixels.resize(row * picture.height);
    glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    // They come with the lowest row first.
    for (auto top = picture.pixels.begin(), bottom = picture.pixels.end() - row; top < bottom;
         top += row, bottom -= row)
        std::swap_ranges(top, top + row, bottom);
    // Blending leaves odd alpha values in the frame buffer, which would make parts of the saved
    // picture see-through.
    for (std::size_t alpha = 3; alpha < picture.pixels.size(); alpha += 4) picture.pixels[alpha] = 255;
    return picture;
}

engine::Image takePictureOfScreen() {
    return takePicture([] { engine::Director::instance().runFrame(0); });
}

void savePicture(const engine::Image& picture, const std::string& file) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(picture.width);
    image.height = static_cast<png_uint_32>(picture.height);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    // The zeros mean no conversion to 8 bits and rows packed without gaps; the format needs no
    // colour map.
    if (!png_image_write_to_file(&image, file.c_str(), 0, picture.pixels.data(), 0, nullptr))
        throw Failure("can't write " + file + ": " + image.message);
}

}
