#include "Classes/SkeletAnimation/SkeletAnimation.h"

#include "NQ/NQDefine.h"
#include "tests/pictures/Picture.h"

// A row of moments for each animation of the hen; the last row is mirrored.
static const Picture hen("skeleton", [](Stage& stage) {
    // Skeletons have one size: the farm is drawn smaller on small devices.
    stage.root().setScale(NQDefine::isMediumDevice() ? 1 : 0.5f);
    const char* const names[] = {"stay", "walk", "hungry", "ready", "harvest", "walk"};
    for (int row = 0; row < 6; ++row) {
        for (int column = 0; column < 8; ++column) {
            SkeletAnimation* const animation = SkeletAnimation::create("hen");
            animation->setPosition({column * 115.0f - 400, 230 - row * 105.0f});
            stage.root().addChild(animation);
            animation->playAnimation(names[row], false);
            if (row == 5) animation->setFlipX(true);
            animation->seekToFrame(column * (animation->getLongestLayerFramesCount() - 1) / 7);
            animation->isPaused = true;
        }
    }
});
