#pragma once

#include "engine/base/Object.h"
#include "engine/geometry/Geometry.h"

#include <GLES2/gl2.h>

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace engine {

// Pixels as read from a file, rows from the top, four bytes each.
struct Image {
    int width = 0;
    int height = 0;
    bool premultiplied = true;
    std::vector<std::uint8_t> pixels;
};

// Recognises PNG, JPEG, .pvr and .pvr.ccz by their content, whatever the file's name says.
std::optional<Image> decodeImage(const std::vector<std::uint8_t>& file);

class Texture : public Object {
public:
    ~Texture() override;

    bool init(const Image& image);
    // Uploads again after the context was lost; parameters are kept.
    void restore(const Image& image);

    GLuint name() const { return name_; }
    int getPixelsWide() const { return width_; }
    int getPixelsHigh() const { return height_; }
    // In points.
    Size getContentSize() const;
    bool hasPremultipliedAlpha() const { return premultiplied_; }

    struct Parameters {
        GLint minFilter = GL_LINEAR;
        GLint magFilter = GL_LINEAR;
        GLint wrapS = GL_CLAMP_TO_EDGE;
        GLint wrapT = GL_CLAMP_TO_EDGE;
    };
    // GL repeats only pictures whose sides are powers of two.
    void setParameters(const Parameters& parameters);

private:
    void upload(const Image& image);

    GLuint name_ = 0;
    int width_ = 0;
    int height_ = 0;
    bool premultiplied_ = false;
    Parameters parameters_;
};

}
