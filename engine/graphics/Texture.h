#pragma once

#include "engine/base/Object.h"
#include "engine/geometry/Geometry.h"
#include "engine/graphics/AlphaMask.h"
#include "engine/graphics/GlState.h"
#include "engine/graphics/Image.h"

namespace engine {

class Texture : public Object {
public:
    ~Texture() override;

    bool init(const ImageView& image);
    // Uploads again, also after the context was lost; parameters are kept.
    void restore(const ImageView& image);

    // 0 while the texture is lost.
    GLuint name() const { return name_; }
    // Went with its context, and was not restored yet.
    bool isLost() const { return name_.isLost(); }
    int getPixelsWide() const { return width_; }
    int getPixelsHigh() const { return height_; }
    // In points.
    Size getContentSize() const;
    bool hasPremultipliedAlpha() const { return premultiplied_; }
    // Where the picture is opaque. Only GL has its pixels; the mask outlasts a lost context.
    const AlphaMask& getAlphaMask() const { return alphaMask_; }

    struct Parameters {
        GLint minFilter = GL_LINEAR;
        GLint magFilter = GL_LINEAR;
        GLint wrapS = GL_CLAMP_TO_EDGE;
        GLint wrapT = GL_CLAMP_TO_EDGE;
    };
    // GL repeats only pictures whose sides are powers of two.
    void setParameters(const Parameters& parameters);

private:
    void applyParameters();

    gl::Name name_;
    int width_ = 0;
    int height_ = 0;
    bool premultiplied_ = false;
    AlphaMask alphaMask_;
    Parameters parameters_;
};

}
