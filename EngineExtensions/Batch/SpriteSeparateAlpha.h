#pragma once

#include "engine/sprite/Sprite.h"

#include <string>

// A picture that takes its opacity from a second texture.
class SpriteSeparateAlpha : public engine::Sprite {
public:
    // The key of the program that draws it while it has none of its own, and of its groups' batch nodes.
    static constexpr const char* kProgram = "SpriteSeparateAlpha";

    // Null without a frame. An alpha texture that does not load is no error.
    static SpriteSeparateAlpha* create(engine::SpriteFrame* frame, const std::string& alphaTexturePath);
    static SpriteSeparateAlpha* createWithSpriteFrame(engine::SpriteFrame* frame);

    virtual engine::Texture* getAlphaTexture() const { return alphaTexture_.get(); }
    virtual void setAlphaTexture(engine::Texture* texture) { alphaTexture_ = texture; }

    void draw() override;

private:
    engine::Ref<engine::Texture> alphaTexture_;
};
