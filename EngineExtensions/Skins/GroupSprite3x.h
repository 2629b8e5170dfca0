#pragma once

#include "EngineExtensions/Skins/ColorGroup.h"
#include "engine/sprite/Sprite.h"

#include <string>

// A strip of the pictures NAME0.png to NAME2.png: two end caps with a repeated middle between them. It
// begins at the left edge of its content size, which has the longest length, and stands on its lower edge.
class GroupSprite3x : public ColorGroup {
public:
    // The length is also the longest that the strip can have.
    static GroupSprite3x* create(const std::string& name, float length);
    void initWithGroupName(const std::string& name, float length);

    float getLength() const { return length_; }
    // No shorter than both caps.
    void setLenght(float length);

private:
    engine::Ref<engine::Sprite> leftCap_;
    engine::Ref<engine::Sprite> middle_;
    engine::Ref<engine::Sprite> rightCap_;
    float maxLength_ = 0;
    float length_ = 0;
};
