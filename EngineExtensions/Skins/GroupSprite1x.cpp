/*
 * Covers an area with one picture: the sprite's texture rectangle grows to the size of the area,
 * and since the texture wraps in both directions, the picture repeats instead of stretching.
 */
#include "EngineExtensions/Skins/GroupSprite1x.h"

#include "EngineExtensions/Skins/SkinPicture.h"

GroupSprite1x* GroupSprite1x::createWithGroupName(const std::string& file, engine::Size size) {
    auto* const group = engine::autoreleased(new GroupSprite1x);
    group->initWithGroupName(file, size);
    return group;
}

void GroupSprite1x::initWithGroupName(const std::string& file, engine::Size size) {
    picture_ = skinPicture(file, Tiling::Both);
    addChild(picture_.get());
    setMSize(size);
}

void GroupSprite1x::setMSize(engine::Size size) {
    size_ = size;
    picture_->setTextureRect({{}, size});
}
