#pragma once

#include "engine/graphics/GlState.h"
#include "engine/node/Node.h"
#include "engine/sprite/TextureAtlas.h"

#include <string>
#include <vector>

namespace engine {

class Sprite;

// Draws all sprites below it in one call. They share its texture; children of batched sprites count
// too, each in its z order. A sprite with a program of its own splits the call, and so does anything
// else among the children: it draws itself.
class SpriteBatch : public Node {
public:
    // Capacity 0 means the default; it grows as needed. Null when the picture does not load.
    static SpriteBatch* create(const std::string& file, int capacity = 0);
    static SpriteBatch* createWithTexture(Texture* texture, int capacity = 0);
    ~SpriteBatch() override;
    virtual bool initWithTexture(Texture* texture, int capacity);

    TextureAtlas* getTextureAtlas() const { return atlas_.get(); }
    Texture* getTexture() const { return atlas_->getTexture(); }
    virtual void setTexture(Texture* texture);
    gl::Blend getBlend() const { return blend_; }
    void setBlend(gl::Blend blend) { blend_ = blend; }
    // While on, it shares a call with neighbours of the same texture, as single sprites do. That suits many
    // batches of few sprites.
    void setDrawnWithNeighbours(bool on) { drawnWithNeighbours_ = on; }

    // The engine's own program for sprites while none is set.
    ShaderProgram* getShaderProgram() const override;
    void drawBranch() override;
    void draw() override;

protected:
    // For subclasses that draw through an atlas class of their own.
    bool initWithAtlas(Ref<TextureAtlas> atlas);
    // A texture whose alpha is not multiplied in gets GL_SRC_ALPHA.
    void adjustBlendToTexture();

    void childrenChanged() override { layoutChanged(); }

private:
    friend class Sprite;

    // Quads in a row that are drawn with one program, or none of them and a node that draws itself.
    struct Part {
        int start = 0;
        int count = 0;
        // Null for the batch's own.
        Ref<ShaderProgram> program;
        WeakRef<Node> node;
    };

    // Which quads there are, or their order, has to be found out again.
    void layoutChanged();
    void spriteChanged(Sprite* sprite);
    bool shows(const Sprite* sprite) const;

    void layOut();
    void append(Node* node);
    void appendQuad(Sprite* sprite);
    Affine transformInBatch(const Node* node) const;
    void placeQuad(const Sprite* sprite);
    void placeBranch(Sprite* sprite);
    void drawAlone(const Part& part, ShaderProgram* program, bool upload);
    // For a call of the Renderer.
    void collect(const Part& part, ShaderProgram* program);

    Ref<TextureAtlas> atlas_;
    gl::Blend blend_;
    bool drawnWithNeighbours_ = false;
    bool layoutDirty_ = true;
    std::vector<Part> parts_;
    // In the order of their quads.
    std::vector<Sprite*> sprites_;
    // The sprites whose quads are out of date.
    std::vector<Sprite*> changed_;
};

}
