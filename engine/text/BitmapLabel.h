#pragma once

#include "engine/node/ColorNode.h"

#include <string>

namespace engine {

// Whatever shows a text.
class Label {
public:
    virtual ~Label() = default;
    virtual void setString(const char* text) = 0;
    virtual const char* getString() const = 0;
};

// A plain label in a bitmap font. The game tells such nodes apart by their type.
class BitmapLabel : public ColorNode, public Label {
public:
    void setString(const char* text) override { text_ = text; }
    const char* getString() const override { return text_.c_str(); }

private:
    std::string text_;
};

}
