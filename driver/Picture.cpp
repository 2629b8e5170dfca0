#include "driver/Picture.h"

#include "driver/Failure.h"
#include "engine/director/Director.h"

#include <GLES2/gl2.h>
#include <png.h>

#include <vector>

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

void savePicture(const std::string& file) {
    engine::Director& director = engine::Director::instance();
    isLookedAt = true;
    director.runFrame(0);
    isLookedAt = false;

    const int width = static_cast<int>(director.getWindowSizeInPixels().width);
    const int height = static_cast<int>(director.getWindowSizeInPixels().height);
    std::vector<png_byte> pixels(static_cast<std::size_t>(width) * height * 4);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    for (std::size_t alpha = 3; alpha < pixels.size(); alpha += 4) pixels[alpha] = 255;

    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = width;
    image.height = height;
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    const int bottomRowFirst = -width * 4;
    if (!png_image_write_to_file(&image, file.c_str(), 0, pixels.data(), bottomRowFirst, nullptr))
        throw Failure("can't write " + file + ": " + image.message);
}

}
