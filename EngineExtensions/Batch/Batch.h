#pragma once

#include "EngineExtensions/Batch/AtlasFrames.h"
#include "EngineExtensions/Batch/LazySprite.h"
#include "EngineExtensions/Batch/LazySpriteBatchNode.h"
#include "engine/node/ColorNode.h"
#include "engine/sprite/Sprite.h"
#include "engine/sprite/SpriteBatch.h"

#include <memory>
#include <source_location>
#include <string>
#include <vector>

// The pictures of one atlas. Screens make their sprites by frame name here, and all of them are drawn in
// one call: they stand in the group's batch node, or in the group's parent while batching is off. So do
// the children that are added to the group.
class Batch : public engine::ColorNode {
public:
    // Adds the group of "GraphicDump/rain/lib.plist" for "GraphicDump/rain/lib" to the parent. Null when
    // the atlas is missing. The capacity, in sprites, grows as needed.
    static Batch* create(engine::Node* parent, const std::string& groupName, int capacity = 0);
    bool initWithGroupName(engine::Node* parent, const std::string& groupName, int capacity);
    ~Batch() override;
    // Its sprites, those there are and those to come, change to the other group's pictures of the same names.
    void takePicturesOf(const Batch& other);

    // A new sprite of a frame, or of its alias, that stands nowhere yet. Null for an unknown name.
    engine::Sprite* getSprite(const std::string& name);
    // The same, placed at that z order.
    engine::Sprite* addSprite(const std::string& name, int z = 0);
    // For sprites without a parent. The name is used in reports only.
    engine::Sprite* placeSprite(engine::Sprite* sprite, const std::string& name, int z);
    // Null for an unknown name.
    engine::SpriteFrame* batchSpriteFrameByName(const std::string& name) const;

    // A placeholder, hidden at first, that lives as long as the group. Null for an unknown name.
    template <class T = LazySprite>
    T* addLazySprite(const std::string& name, int z) {
        std::unique_ptr<T> created = T::create();
        if (!initLazySprite(*created, name, z)) return nullptr;
        T* const sprite = created.get();
        lazySprites_.push_back(std::move(created));
        return sprite;
    }
    virtual const std::vector<std::unique_ptr<LazySprite>>& getLazySprites() const { return lazySprites_; }
    // Whether hidden placeholders give up their sprites; for those there are and those to come.
    void setAllowToDestroyLazySpites(bool allow);

    // Made on first use; null when the texture does not load.
    virtual engine::SpriteBatch* getBatchNode();
    virtual void setBatchNode(engine::SpriteBatch* node);

    // Decides for the sprites to come; switchBatching moves those there are as well.
    virtual void setEnableBatching(bool on) { batching_ = on; }
    virtual bool getEnableBatching() const { return batching_; }
    // Switching on takes all sprites of the parent: it must hold none of another atlas.
    void switchBatching(bool on);

    // For the sprites to come. While off, their corners are snapped to whole units.
    virtual void setEnableSubpixelRender(bool on) { subpixel_ = on; }
    virtual bool getEnableSubpixelRender() const { return subpixel_; }

    // The resolved paths of the property list and of the texture.
    virtual std::string getBatchName() const { return batchName_; }
    virtual std::string getAtlasImageName() const { return atlasImageName_; }
    virtual void setAtlasImageName(const std::string& name) { atlasImageName_ = name; }

    // The groups of one atlas share its frames. They are read once, and again after they were cleared.
    void fillSpriteframes();
    void clearSpriteFrames();

    std::string batchSpriteNameBySprite(const engine::Sprite*) const { return "-"; }

    using ColorNode::addChild;
    void addChild(Node* child, int zOrder, int tag) override;
    Node* getChildByTag(int tag) override;
    void removeAllChildrenWithCleanup(bool cleanup) override;
    void setShaderProgram(engine::ShaderProgram* program) override;
    // Reach the sprites in the batch node.
    void setColor(engine::Color color) override;
    void setOpacity(std::uint8_t opacity) override;

private:
    using Place = std::source_location;

    // Where sprites and children go. Null, and reported for the caller, when there is no such node.
    Node* childParent(const Place& caller = Place::current());
    // Null while there is none.
    engine::SpriteBatch* madeBatchNode() const { return batchNode_ ? batchNode_->getMadeNode() : nullptr; }
    // Null, and reported as missing, for an unknown name.
    engine::SpriteFrame* neededFrame(const std::string& name) const;
    bool initLazySprite(LazySprite& sprite, const std::string& name, int z,
                        const Place& caller = Place::current());

    std::string batchName_;
    std::string atlasImageName_;
    // Empty for an atlas of one texture.
    std::string alphaAtlasPath_;
    std::shared_ptr<const AtlasFrames> frames_;
    std::unique_ptr<LazySpriteBatchNode> batchNode_;
    std::vector<std::unique_ptr<LazySprite>> lazySprites_;
    bool allowToDestroyLazySprites_ = true;
    bool subpixel_ = false;
    bool batching_ = true;
};

// The path of the sprite's texture, for lists of what is on the screen.
std::string realSpriteNameForSprite(const engine::Sprite* sprite);
// The name of the frame that the sprite shows, or else that of its file.
std::string pictureNameOf(const engine::Sprite& sprite);
