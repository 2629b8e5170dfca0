#include "Classes/MainMap/MapObjects/HouseMapObject.h"

#include "EngineExtensions/Batch/Batch.h"
#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"

using namespace engine;

static Sprite* addBadge(Node* house) {
    constexpr int capacity = 50;
    Batch* const pictures = Batch::create(house, "Interface", capacity);
    Sprite* const badge = pictures ? pictures->getSprite("achiv_notify_gold.png") : nullptr;
    if (!badge) return nullptr;
    house->addChild(badge);
    const float scale = NQDefine::choose(0.5f, 1.0f, 2.0f);
    badge->runAction(RepeatForever::create(
        Sequence::create({ScaleTo::create(0.4f, scale + 0.1f), ScaleTo::create(0.4f, scale - 0.1f)})));
    return badge;
}

void HouseMapObject::showSold(bool show) {
    isSoldIconShow_ = show;
    if (show && !achievementIcon_) achievementIcon_ = addBadge(this);
    if (achievementIcon_) achievementIcon_->setVisible(show);
}
