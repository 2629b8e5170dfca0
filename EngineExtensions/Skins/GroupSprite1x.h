#pragma once

#include "EngineExtensions/Skins/ColorGroup.h"
#include "engine/sprite/Sprite.h"

#include <string>

// One picture repeated over an area, whose centre is the node's place.
class GroupSprite1x : public ColorGroup {
public:
    static GroupSprite1x* createWithGroupName(const std::string& file, engine::Size size);
    void initWithGroupName(const std::string& file, engine::Size size);

    // The area.
    engine::Size getMSize() const { return size_; }
    void setMSize(engine::Size size);

private:
    engine::Ref<engine::Sprite> picture_;
    engine::Size size_;
};
