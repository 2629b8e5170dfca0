#include "Classes/Upgrade/BuildingPicture.h"

#include "Classes/GameData/DataHolder.h"
#include "EngineExtensions/Layout/Placement.h"

// Buildings are drawn for the map, and would be lost in a window at that size.
static constexpr float kEnlargement = 1.5f;

SkeletAnimation* makeBuildingPicture(const NQ::NQAmfCpp& artikul, const char* animation, float scale) {
    const std::string name = DataHolder::instance()->getGraphicNameById(artikul.at("model").intValue());
    SkeletAnimation* const picture = name.empty() ? nullptr : SkeletAnimation::create(name);
    if (!picture) return nullptr;
    picture->playAnimation(animation, false);
    picture->isPaused = true;
    picture->setScale(byDevice(scale * kEnlargement));
    engine::Node& parts = *picture->getContainer();
    parts.setPosition(parts.getPosition() - picture->frame().origin);
    return picture;
}
