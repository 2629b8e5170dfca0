#include "Classes/MainMap/MapObjects/HouseMapObject.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/HouseUpgrade/HouseUpgradeWindow.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Batch/Batch.h"
#include "NQ/Localization/Phrase.h"
#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"

#include <utility>

using namespace engine;

static Sprite* addBadge(Node* house, Batch* pictures) {
    Sprite* const badge = pictures ? pictures->getSprite("achiv_notify_gold.png") : nullptr;
    if (!badge) return nullptr;
    house->addChild(badge);
    const float scale = NQDefine::choose(0.5f, 1.0f, 2.0f);
    badge->runAction(RepeatForever::create(
        Sequence::create({ScaleTo::create(0.4f, scale + 0.1f), ScaleTo::create(0.4f, scale - 0.1f)})));
    return badge;
}

void HouseMapObject::start() {
    showSold(false);
    playDefaultAnimation();
    AnimatedMapObject::start();
}

void HouseMapObject::onClick(Touch* touch) {
    if (TutorialManager::instance()->isActive()) return;
    AnimatedMapObject::onClick(touch);
    playAnimation("click_1", true, BoundCallCreator::create(this, &HouseMapObject::playDefaultAnimation));

    const int levelMin = settingIn(&DataHolder::settings, "achievementsLevelMin");
    if (UserController::instance()->getLevel() >= levelMin) return HouseUpgradeWindow::openFor(getObjectId());
    MapMessageController::instance()->showOneInTime(phrase("available_by_level", levelMin),
                                                    getCellPlaceholder(), MessageLockedBuilding, true);
}

Rect HouseMapObject::touchFrame() {
    constexpr float share = 0.6f;
    const Rect whole = AnimatedMapObject::touchFrame();
    return {whole.origin * share, whole.size * share};
}

void HouseMapObject::showSold(bool show) {
    if (std::exchange(isSoldIconShow_, show) == show) return;
    if (achievementIcon_) std::exchange(achievementIcon_, nullptr)->removeFromParent();
    if (!show) return;
    constexpr int capacity = 50;
    if (!pictures_) pictures_ = Batch::create(this, "Interface", capacity);
    achievementIcon_ = addBadge(this, pictures_);
}
