#pragma once

#include "EngineExtensions/Skins/ColorGroup.h"
#include "engine/sprite/Sprite.h"

#include <array>
#include <string>

// A frame of the pictures NAME0.png to NAME8.png, column by column from the top left: four corners, four
// repeated edges and a repeated centre.
class GroupSprite9x : public ColorGroup {
public:
    static GroupSprite9x* createWithGroupName(const std::string& name, engine::Size size);
    void initWithGroupName(const std::string& name, engine::Size size);

    // Never smaller than the corners.
    void setContentSize(engine::Size size) override;
    // In parts of the frame, as for all nodes; it begins with the centre.
    void setAnchorPoint(engine::Point anchor) override;

    // The content size and the upper left corner's picture, in pixels.
    engine::Size getRealContentSize() const;
    // The size of the pictures as they are, in pixels.
    int getSkinWidth() const;
    int getSkinHeight() const;

private:
    std::array<engine::Ref<engine::Sprite>, 9> pieces_;
};
