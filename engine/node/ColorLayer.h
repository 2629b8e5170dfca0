#pragma once

#include "engine/node/Layer.h"

namespace engine {

// A solid rectangle of the layer's colour, opacity and content size. A layer that was given no
// colour at its creation paints nothing, whatever is set later.
class ColorLayer : public Layer {
public:
    static ColorLayer* create();
    static ColorLayer* create(ColorAlpha color, Size size);
    ColorLayer() = default;

    // For subclasses; a size of zero means the whole window.
    virtual bool initWithColor(ColorAlpha color, Size size = {});

    void draw() override;

private:
    bool painted_ = false;
};

}
