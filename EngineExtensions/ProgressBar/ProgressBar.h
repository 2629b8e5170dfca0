#pragma once

#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/Skins/ColorGroup.h"

#include <string>

// A bar on a background picture, shown from its left end as far as the value goes.
class ProgressBar : public ColorGroup {
public:
    // The pictures are frames of the group. The bar's left end lies x of its own widths from the
    // background's left edge, its middle y points above the background's.
    static ProgressBar* create(Batch* batch, const std::string& background, const std::string& bar, float x,
                               int y);
    using Node::init;
    void init(Batch* batch, const std::string& background, const std::string& bar, float x, int y);

    // From 0 to 1.
    void setValue(float value);

    // The filled part.
    engine::Sprite* getBarSprite() const { return bar_.get(); }

    // Puts a picture over the bar, in the middle of what is shown of it now.
    void setGlass(engine::Sprite* sprite);
    virtual engine::Sprite* getGlassSprite() const { return glass_.get(); }
    // Only stores it.
    virtual void setGlassSprite(engine::Sprite* sprite) { glass_ = sprite; }

    // Shows or hides the pictures; the node itself stays visible.
    void setVisible(bool visible) override;

private:
    engine::Ref<engine::Sprite> background_;
    engine::Ref<engine::Sprite> bar_;
    engine::Ref<engine::Sprite> glass_;
    engine::Size fullSize_;
};
