#pragma once

#include "engine/node/ColorNode.h"

#include <cstdint>
#include <string>

namespace engine {
class ColorLayer;
}

// One level of a building, around the node's origin. It lies under a veil until the level is reached.
class UpgradeCard : public engine::ColorNode {
public:
    const std::string& getHint() const { return hint; }
    // Whether the level is reached.
    virtual bool getIsActive() const { return isActive_; }
    virtual void setIsActive(bool reached);
    void setOpacity(std::uint8_t opacity) override;

protected:
    void addVeil(engine::Size size);

    std::string hint;

private:
    engine::ColorLayer* veil_ = nullptr; // null on an empty card
    bool isActive_ = true;
};
