/*
 * Plays the animations of a storage building, reads how full its storage is and opens the storage
 * window on a tap. A start and a resource notice both end in updateFilled, where the subclass
 * redraws its gauge. On a tap the window is first set up for the storage, then presentTo lets the
 * subclass hand itself over.
 */
#include "Classes/MainMap/MapObjects/StorageMapObject.h"

#include "Classes/Barn/BarnSilo.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"

void StorageMapObject::start() {
    playDefaultAnimation();
    AnimatedMapObject::start();
    // The building may have stood on another farm, or on the cached one.
    updateFilled();
}

void StorageMapObject::onClick(engine::Touch* touch) {
    AnimatedMapObject::onClick(touch);
    playWithGauge("click", true, BoundCallCreator::create(this, &StorageMapObject::playDefaultAnimation));
    BarnSilo* const window = BarnSilo::instance();
    window->init(articulId_, storage_);
    presentTo(*window);
    WindowManager::instance()->addWindow(window);
}

float StorageMapObject::getFill() const {
    return UserController::instance()->getStorageFilledPercent(storage_);
}

// Null comes back when the animation has no such layer, the layer has no picture, or showing the
// picture made no sprite.
engine::Node* StorageMapObject::getGaugeParent(const std::string& animationName) const {
    const SkeletAnimationLayer* const layer = getAnimation()->getLayer(animationName, "progress_bar");
    LazySprite* const picture = layer ? layer->getSprite() : nullptr;
    if (!picture) return nullptr;
    // Showing makes its sprite. Whether that is seen is the animation's business.
    if (!picture->getSprite()) {
        picture->setVisible(true);
        picture->setVisible(false);
    }
    return picture->getSprite();
}
