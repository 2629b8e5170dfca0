/*
 * Uploads a picture to a GL texture and keeps its size and alpha mask in memory. Both init and
 * restore take one path, which makes a new name whenever the old one reads 0.
 */
#include "engine/graphics/Texture.h"

#include "engine/base/Living.h"
#include "engine/director/Director.h"
#include "engine/graphics/Renderer.h"

namespace engine {

Texture::~Texture() {
    living::remove(this);
    gl::deleteTexture(name_);
}

bool Texture::init(const ImageView& image) {
    restore(image);
    return true;
}

void Texture::restore(const ImageView& image) {
    // Quads collected so far must be drawn with the old picture.
    Renderer::instance().flush();
    if (!name_) {
        GLuint name = 0;
        glGenTextures(1, &name);
        name_ = name;
        living::add(this);
    }
    width_ = image.width;
    height_ = image.height;
    premultiplied_ = image.premultiplied;
    alphaMask_ = AlphaMask(image);
    gl::bindTexture(name_);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 image.pixels.data());
    // A new name starts with GL's defaults, whose minifying filter needs mipmaps, and none are
    // uploaded here.
    applyParameters();
}

// 200 pixels at a scale factor of 2 are 100 points.
Size Texture::getContentSize() const {
    return Size{static_cast<float>(width_), static_cast<float>(height_)} /
           Director::instance().getContentScaleFactor();
}

void Texture::setParameters(const Parameters& parameters) {
    // Parameters belong to the GL texture, so quads collected earlier would change too.
    Renderer::instance().flush();
    parameters_ = parameters;
    gl::bindTexture(name_);
    applyParameters();
}

void Texture::applyParameters() {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, parameters_.minFilter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, parameters_.magFilter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, parameters_.wrapS);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, parameters_.wrapT);
}

}
