#pragma once

#include "engine/base/Ref.h"
#include "engine/graphics/GlState.h"
#include "engine/graphics/Vertex.h"
#include "engine/node/ColorNode.h"
#include "engine/sprite/SpriteFrame.h"

#include <string>

namespace engine {

class SpriteBatch;

// A picture. Its anchor is its centre. It may move between a batch and a plain parent while it lives.
class Sprite : public ColorNode {
public:
    // Null when the picture does not load or the frame is null.
    static Sprite* create();
    static Sprite* create(const std::string& file);
    static Sprite* create(const std::string& file, const Rect& rect);
    static Sprite* createWithFrame(SpriteFrame* frame);
    static Sprite* createWithTexture(Texture* texture);
    static Sprite* createWithTexture(Texture* texture, const Rect& rect);
    Sprite();
    ~Sprite() override;

    bool init() override;
    // Every other form ends here.
    virtual bool initWithTexture(Texture* texture, const Rect& rect, bool rotated);

    Texture* getTexture() const { return texture_.get(); }
    // Chooses the blend that fits the texture.
    virtual void setTexture(Texture* texture);
    virtual void setDisplayFrame(SpriteFrame* frame);
    SpriteFrame* getDisplayFrame() const;

    // In points of the texture, also larger than it (it repeats) or empty. The content size follows.
    const Rect& getTextureRect() const { return rect_; }
    bool isTextureRectRotated() const { return rotated_; }
    void setTextureRect(const Rect& rect);
    virtual void setTextureRect(const Rect& rect, bool rotated, Size untrimmedSize);

    bool isFlipX() const { return flipX_; }
    void setFlipX(bool flip);
    bool isFlipY() const { return flipY_; }
    void setFlipY(bool flip);

    // In a batch the batch's blend holds.
    gl::Blend getBlend() const { return blend_; }
    void setBlend(gl::Blend blend) { blend_ = blend; }

    // While off, the corners are snapped to whole units.
    bool isSubpixelRender() const { return subpixel_; }
    void setSubpixelRender(bool on);

    // Whether it hides most of what is behind it at that point of the scene.
    bool hidesAt(Point point) const;

    // The batch that draws this sprite, or null.
    SpriteBatch* getBatch() const { return batch_; }

    void setVisible(bool visible) override;
    // The engine's own program for sprites while none is set.
    ShaderProgram* getShaderProgram() const override;
    void setShaderProgram(ShaderProgram* program) override;
    void draw() override;

protected:
    // The corners in this sprite's own coordinates.
    const Quad& getQuad() const;
    // The corners after the transform, snapped if that is wanted.
    void writeQuad(const Affine& transform, Quad& quad) const;

    void transformChanged() override;
    void displayedColorChanged() override;
    void parentChanged() override;
    void childrenChanged() override;

private:
    friend class RadialTimer;
    friend class SpriteBatch;

    void updateQuad() const;
    void pictureChanged();
    void quadMoved();
    void layoutChanged();

    SpriteBatch* batch_ = nullptr;
    // Kept by the batch: the place of its quad there, and whether that is to be written again.
    std::size_t batchIndex_ = 0;
    bool waitsInBatch_ = false;

    Ref<Texture> texture_;
    Rect rect_;
    bool rotated_ = false;
    bool flipX_ = false;
    bool flipY_ = false;
    bool subpixel_ = true;
    gl::Blend blend_;
    // Where the trimmed picture lies in the untrimmed one.
    Point offset_;
    Size untrimmedSize_;
    mutable bool quadDirty_ = true;
    mutable Quad quad_;
};

}
