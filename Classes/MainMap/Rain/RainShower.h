#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "engine/node/Node.h"

#include <vector>

class Batch;
class SkeletAnimation;
namespace engine {
class Sprite;
}

// The drops that fall from the cloud onto the 2 x 2 cells at its origin, and their splashes.
class RainShower : public engine::Node, public CallerProtocol {
public:
    // From which they fall.
    static constexpr float kHeight = 240;

    RainShower();

    // One burst, of so many drops along each side of a cell. They lean by the tilt, in degrees.
    void createRain(int dropsACell, float tilt);
    void stopDrops();

private:
    void letFall(engine::Point from, float tilt);
    engine::Sprite* getFreeRainDrop();
    void onRainDropComplete(Node* drop);
    void onDropAnimationComplete(SkeletAnimation* splash);

    Batch* const dropBatch_;
    // Both are used again and again. The hidden ones are free.
    std::vector<engine::Sprite*> dropSprites_;
    std::vector<SkeletAnimation*> splashAnimations_;
};
