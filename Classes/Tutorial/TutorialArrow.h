#pragma once

#include "engine/node/Node.h"

class AButton;
namespace engine {
class Sprite;
}

// Bounces over a cell or beside a button, which keeps it alive.
class TutorialArrow : public engine::Node {
public:
    static TutorialArrow* create() { return engine::autoreleased(new TutorialArrow); }
    TutorialArrow();

    void showAtCell(engine::Point cell);
    void showAtButton(AButton* button, bool fromTheRight);
    void hide();

private:
    // From its place by that much towards what it points at, and back.
    void bounce(engine::Point swing);

    engine::Sprite* const sprite_;
};
