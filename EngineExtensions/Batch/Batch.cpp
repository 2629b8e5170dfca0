/*
 * Gives out the pictures of one atlas and puts them where they are drawn. A group finds its
 * property list, texture and frames by its name, and groups of the same atlas share the frames
 * through framesCache. childParent settles where sprites go: under the batch node while batching_
 * is on, else straight under the group's own parent. The group therefore keeps no sprites as its
 * own children, and calls such as addChild, setColor or getChildByTag are passed on to that place.
 */
#include "EngineExtensions/Batch/Batch.h"

#include "EngineExtensions/Batch/SpriteBatchNodeWithCustomTextureAtlas.h"
#include "EngineExtensions/Batch/SpriteSeparateAlpha.h"
#include "EngineExtensions/Batch/TextureAtlasSeparateAlpha.h"
#include "EngineExtensions/ColoredChildren.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQFile/NQFile.h"
#include "engine/director/Director.h"
#include "engine/file/Missing.h"
#include "engine/graphics/ShaderCache.h"
#include "engine/graphics/TextureCache.h"

#include <filesystem>
#include <iostream>
#include <map>

using engine::Dictionary;
using engine::Node;
using engine::Sprite;
using engine::SpriteBatch;
using engine::Texture;

// By the path of the property list. They last as long as a group of that atlas.
static std::map<std::string, std::weak_ptr<const AtlasFrames>> framesCache;

// Each file is read once in a process.
static const Dictionary* readPropertyList(const std::string& path) {
    static std::map<std::string, engine::Ref<Dictionary>> propertyLists;
    // A path seen for the first time enters a null, which is filled right after. A list that stays
    // null is tried again at the next call. The lists are never removed, so the pointers given out
    // stay valid.
    engine::Ref<Dictionary>& list = propertyLists[path];
    if (!list) list = Dictionary::createFromFile(path);
    return list.get();
}

static Texture* loadTexture(const std::string& path) {
    engine::TextureCache& cache = engine::TextureCache::instance();
    if (Texture* const texture = cache.addImage(path)) return texture;
    // Perhaps there was no memory left for it.
    engine::Director::instance().purgeCachedData();
    return cache.addImage(path);
}

static void changePictures(Node& branch, const AtlasFrames& from, const AtlasFrames& to) {
    auto* const sprite = dynamic_cast<Sprite*>(&branch);
    // A sprite from another atlas has no name here, and one whose name the new atlas lacks keeps
    // its picture. Their children are gone through all the same.
    const std::string* const name = sprite ? from.nameOf(*sprite) : nullptr;
    if (engine::SpriteFrame* const frame = name ? to.find(*name) : nullptr) {
        // Read before the new frame replaces it. A bar that shows 50 of its picture's 100 in width
        // must still show 50 afterwards, so the new frame's corner is joined with the old size.
        const engine::Size shown = sprite->getTextureRect().size;
        const bool isCutOff = shown != from.find(*name)->getRect().size;
        sprite->setDisplayFrame(frame);
        if (isCutOff) sprite->setTextureRect({frame->getRect().origin, shown});
    }
    for (const auto& child : branch.getChildren()) changePictures(*child, from, to);
}

Batch* Batch::create(Node* parent, const std::string& groupName, int capacity) {
    Batch* const batch = engine::autoreleased(new Batch);
    return batch->initWithGroupName(parent, groupName, capacity) ? batch : nullptr;
}

bool Batch::initWithGroupName(Node* parent, const std::string& groupName, int capacity) {
    batchName_ = NQFile::fileName(groupName + ".plist");
    const Dictionary* const propertyList = batchName_.empty() ? nullptr : readPropertyList(batchName_);
    const Dictionary* const metadata = propertyList ? propertyList->dictionary("metadata") : nullptr;
    if (!metadata) {
        engine::reportMissing("atlas", groupName);
        return false;
    }

    // In its plainest form, so that groups which share a texture know it by the same name.
    const std::string directory = groupName.substr(0, groupName.rfind('/') + 1);
    // For the group "ui/Icons" the directory is "ui/", and a texture "../common/a.png" becomes
    // "common/a.png". A name without a slash has no directory, since npos + 1 is 0.
    const std::string imagePath =
        std::filesystem::path(directory + metadata->text("realTextureFileName")).lexically_normal();
    atlasImageName_ = NQFile::fileName(imagePath);
    if (atlasImageName_.empty()) {
        reportError("Batch::initWithGroupName:: batch atlas for plist '" + groupName + "' is not loaded");
        return false;
    }
    if (!parent) {
        reportError("Parent node is not set");
        return false;
    }
    Texture* const texture = loadTexture(atlasImageName_);
    if (!texture) return false;

    // Every failure returns before this line, so a group that could not be set up never hangs on
    // the parent and is left to the autorelease pool.
    parent->addChild(this);
    if (metadata->text("custom_batch_format") == "separate_alpha") {
        // A path that is not empty marks the group from now on: getSprite and initLazySprite go by
        // it to give their sprites the second texture.
        alphaAtlasPath_ = NQFile::fileName(metadata->text("alpha_atlas_name"));
        const auto node = engine::makeRef<SpriteBatchNodeWithCustomTextureAtlas>();
        // This node needs an atlas of its own kind, so it is made here at once and not left to the
        // lazy holder.
        node->initWithTexture<TextureAtlasSeparateAlpha>(texture, capacity);
        static_cast<TextureAtlasSeparateAlpha*>(node->getTextureAtlas())
            ->setAlphaTexture(engine::TextureCache::instance().addImage(alphaAtlasPath_));
        setBatchNode(node.get());
        setShaderProgram(engine::ShaderCache::instance().get(SpriteSeparateAlpha::kProgram));
    } else {
        // The holder gets the image's path. For the group "ui/Icons" a texture at "common/a.png"
        // lies outside "ui/", so it is drawn with its neighbours, while "ui/Icons.png" is not.
        batchNode_ = LazySpriteBatchNode::create(this, atlasImageName_, capacity);
        // A texture outside the group's folder serves many small groups.
        batchNode_->setDrawnWithNeighbours(!imagePath.starts_with(directory));
    }
    // The result does not depend on this. Without frames the group still exists, and getSprite
    // tries to fill them again.
    fillSpriteframes();
    return true;
}

Batch::~Batch() {
    // The batch node has its own place in the tree and would stay there after the group is gone.
    if (SpriteBatch* const node = madeBatchNode()) node->removeFromParent();
}

// Only between groups that have their opacity in the same texture as their colours.
void Batch::takePicturesOf(const Batch& other) {
    // The old frames are held until the end, as they alone can tell the names of the pictures
    // shown now. This pointer may be the last one to them.
    const std::shared_ptr<const AtlasFrames> old = std::exchange(frames_, other.frames_);
    batchName_ = other.batchName_;
    atlasImageName_ = other.atlasImageName_;
    batchNode_->changeImage(atlasImageName_);
    for (const auto& sprite : lazySprites_) {
        // A lazy sprite keeps a frame of its own, so it is changed apart from the sprites in the
        // tree. One without a frame, or with a name that the other atlas lacks, stays as it is.
        const std::string* const name = sprite->getFrame() ? old->nameOf(*sprite->getFrame()) : nullptr;
        if (engine::SpriteFrame* const frame = name ? frames_->find(*name) : nullptr) sprite->setFrame(frame);
    }
    // Without batching the sprites lie among the parent's other children, so its whole branch is
    // gone through. Pictures of other textures are left alone, because the old frames do not know
    // them.
    if (Node* const parent = batching_ ? madeBatchNode() : getParent())
        changePictures(*parent, *old, *frames_);
}

void Batch::fillSpriteframes() {
    // The cache holds weak pointers, so this succeeds only while some group still uses the atlas.
    // Otherwise the frames are made anew and entered below.
    frames_ = framesCache[batchName_].lock();
    if (frames_) return;
    std::cout << "Filling sprite frames for " << batchName_ << std::endl;
    const Dictionary* const propertyList = readPropertyList(batchName_);
    const Dictionary* const frames = propertyList->dictionary("frames");
    if (!frames) {
        reportError("framesDict must be not null");
        return;
    }
    // The metadata is there, as initWithGroupName fails without it and the list is kept for good.
    const int format = propertyList->dictionary("metadata")->integer("format");
    frames_ = std::make_shared<AtlasFrames>(*frames, format, loadTexture(atlasImageName_));
    framesCache[batchName_] = frames_;
}

// Groups that hold the same frames keep them. This one reads them anew at its next getSprite, and
// so does the next group of this atlas.
void Batch::clearSpriteFrames() {
    frames_.reset();
    framesCache.erase(batchName_);
}

engine::SpriteFrame* Batch::batchSpriteFrameByName(const std::string& name) const {
    return frames_ ? frames_->find(name) : nullptr;
}

engine::SpriteFrame* Batch::neededFrame(const std::string& name) const {
    engine::SpriteFrame* const frame = batchSpriteFrameByName(name);
    if (!frame) engine::reportMissing("picture", name);
    return frame;
}

Sprite* Batch::getSprite(const std::string& name) {
    if (!frames_) fillSpriteframes();
    engine::SpriteFrame* const frame = neededFrame(name);
    if (!frame) return nullptr;
    Sprite* const sprite = alphaAtlasPath_.empty() ? Sprite::createWithFrame(frame)
                                                   : SpriteSeparateAlpha::create(frame, alphaAtlasPath_);
    if (sprite) sprite->setSubpixelRender(subpixel_);
    return sprite;
}

Sprite* Batch::addSprite(const std::string& name, int z) { return placeSprite(getSprite(name), name, z); }

Sprite* Batch::placeSprite(Sprite* sprite, const std::string& name, int z) {
    if (!sprite) return nullptr;
    // A node can have only one parent, so a sprite that is placed already is refused and stays
    // where it is.
    if (sprite->getParent()) {
        reportError("Sprite " + name + " at batch " + batchName_ + " is already added on some parent");
        return nullptr;
    }
    // Without a parent the sprite is not added, and the caller gets null.
    Node* const parent = childParent();
    if (!parent) return nullptr;
    parent->addChild(sprite, z);
    return sprite;
}

// The caller's place is handed on so that the report names the code that asked and not this
// method.
Node* Batch::childParent(const Place& caller) {
    if (batching_) return getBatchNode();
    if (!getParent())
        reportError("Batching disabled, but batchNode->getParent() is null! Sprite don't addeded", caller);
    return getParent();
}

SpriteBatch* Batch::getBatchNode() { return batchNode_ ? batchNode_->getBatchNode() : nullptr; }

void Batch::setBatchNode(SpriteBatch* node) {
    // The old node must leave the tree here, because the holder knows only the new one afterwards.
    if (SpriteBatch* const old = madeBatchNode()) old->removeFromParent();
    // Placeholders know the holder.
    if (batchNode_)
        batchNode_->init(this, node);
    else
        batchNode_ = LazySpriteBatchNode::create(this, node);
}

// The children are gone through from the last one to the first, as they leave their list meanwhile.
void Batch::switchBatching(bool on) {
    if (on == batching_) return;
    // Set before any child moves, because addChild below asks childParent, which goes by this
    // flag. Without a parent the flag is all that changes.
    batching_ = on;
    Node* const parent = getParent();
    if (!parent) return;
    if (!on) {
        SpriteBatch* const node = madeBatchNode();
        for (int i = node ? node->getChildren().count() : 0; i-- > 0;)
            parent->addChild(node->getChildren().at(i));
        return;
    }
    for (int i = parent->getChildren().count(); i-- > 0;) {
        // The reference keeps the child alive between leaving its old parent and joining the batch
        // node. Children that are no sprites stay with the parent.
        const engine::Ref<Node> child = parent->getChildren().at(i);
        if (!dynamic_cast<Sprite*>(child.get())) continue;
        child->removeFromParent();
        addChild(child.get());
    }
}

// Gives a lazy sprite its frame, the group's present settings and its parent. It fails on an
// unknown picture, and without batching also when the group has no parent.
bool Batch::initLazySprite(LazySprite& sprite, const std::string& name, int z, const Place& caller) {
    engine::SpriteFrame* const frame = neededFrame(name);
    if (!frame) return false;
    sprite.setFrame(frame);
    sprite.setZOrder(z);
    sprite.setDestroyWhenHidden(allowToDestroyLazySprites_);
    sprite.setEnableSubpixelRender(subpixel_);
    if (!alphaAtlasPath_.empty())
        sprite.setAlphaTexture(engine::TextureCache::instance().addImage(alphaAtlasPath_));
    if (batching_) {
        // The sprite gets the holder and not the batch node itself, so nothing here has to ask for
        // the node.
        sprite.setSpriteParent(batchNode_.get());
        return true;
    }
    Node* const parent = childParent(caller);
    sprite.setSpriteParent(parent);
    return parent != nullptr;
}

// Reaches the sprites that exist already; later ones take the setting over in initLazySprite.
void Batch::setAllowToDestroyLazySpites(bool allow) {
    allowToDestroyLazySprites_ = allow;
    for (const auto& sprite : lazySprites_) sprite->setDestroyWhenHidden(allow);
}

// --- What the group hands on ---

void Batch::addChild(Node* child, int zOrder, int tag) {
    if (!child) return;
    if (Node* const parent = childParent()) parent->addChild(child, zOrder, tag);
}

Node* Batch::getChildByTag(int tag) {
    // Without batching this looks through all children of the parent, so it can also find a node
    // that the group did not add.
    Node* const parent = batching_ ? madeBatchNode() : getParent();
    return parent ? parent->getChildByTag(tag) : nullptr;
}

void Batch::removeAllChildrenWithCleanup(bool) {
    // Without batching the sprites are mixed with the parent's other children, and removing all
    // would take those too. The call then only reports.
    if (!batching_) {
        reportError("Not implemented!");
    } else if (SpriteBatch* const node = madeBatchNode()) {
        node->removeAllChildren();
    }
}

void Batch::setShaderProgram(engine::ShaderProgram* program) {
    ColorNode::setShaderProgram(program);
    if (SpriteBatch* const node = madeBatchNode()) node->setShaderProgram(program);
    if (batching_ || !getParent()) return;
    // Without batching the group's sprites are told by their texture. Sprites of another group
    // under the same parent that share this texture get the program too.
    const Texture* const texture = engine::TextureCache::instance().get(atlasImageName_);
    for (const auto& child : getParent()->getChildren()) {
        auto* const sprite = dynamic_cast<Sprite*>(child.get());
        if (sprite && sprite->getTexture() == texture) sprite->setShaderProgram(program);
    }
}

void Batch::setColor(engine::Color color) {
    // The group keeps the colour itself, and the sprites under the batch node get it one by one.
    // Sprites put straight on the parent are not reached. The opacity goes the same way.
    ColorNode::setColor(color);
    setChildrenColor(madeBatchNode(), color);
}

void Batch::setOpacity(std::uint8_t opacity) {
    ColorNode::setOpacity(opacity);
    setChildrenOpacity(madeBatchNode(), opacity);
}

std::string realSpriteNameForSprite(const Sprite* sprite) {
    if (!sprite) return "NULL";
    const std::string path = engine::TextureCache::instance().pathOf(sprite->getTexture());
    const auto* const node = dynamic_cast<const SpriteBatch*>(sprite->getParent());
    // True only for a sprite in a batch node that hangs on a group; its texture's path then
    // follows the mark "-; batch = ".
    const bool grouped = node && dynamic_cast<const Batch*>(node->getParent());
    return grouped ? "-; batch = " + path : path;
}

std::string pictureNameOf(const Sprite& sprite) {
    // Only atlases that some group still holds can be searched; the other entries have run out and
    // give null.
    for (const auto& [path, cached] : framesCache) {
        const auto frames = cached.lock();
        if (const std::string* const name = frames ? frames->nameOf(sprite) : nullptr) return *name;
    }
    const std::string path = engine::TextureCache::instance().pathOf(sprite.getTexture());
    // The file's own name serves for a picture from no known atlas: "ui/coin.png" gives
    // "coin.png", and a path without a slash stays whole.
    return path.substr(path.rfind('/') + 1);
}
