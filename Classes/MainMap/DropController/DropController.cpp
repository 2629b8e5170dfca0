#include "Classes/MainMap/DropController/DropController.h"

#include "Classes/SoundController/SoundController.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"

using engine::Point;
using engine::Sprite;

static constexpr float kFlightTime = 1.8f;

DropController::DropController() : icons_(BatchAgregator::create(this)) {
    constexpr int capacity = 50;
    for (const char* const group : {"Interface", "Icons", "ShopIcons", "Collections"}) {
        icons_->addBatch(Batch::create(this, group, capacity));
    }
    const auto dropLayer = engine::makeRef<engine::Node>();
    addChild(dropLayer.get());
    dropLayer_ = dropLayer.get();
}

static void addCountLabel(Sprite& icon, int count, int side) {
    HtmlLabel* const label = HtmlLabel::create(std::to_string(count), "font_default.fnt");
    if (!label) return;
    const engine::Size size = icon.getContentSize();
    const float rightward = static_cast<float>(side + 1) / 2;
    label->setAnchorPoint({1 - rightward, 0.5f});
    label->setPosition({rightward * size.width, size.height / 2});
    icon.addChild(label);
}

Sprite* DropController::getDropSprite(_DropType type, const std::string& iconName, int count, int labelSide,
                                      bool noLabel) {
    Sprite* const icon = iconName.empty() ? nullptr : icons_->getSprite(iconName);
    const bool isSingleThing = count == 1 && (type == DropArtikul || type == DropToPoint);
    if (icon && !noLabel && !isSingleThing) addCountLabel(*icon, count, labelSide);
    return icon;
}

// Where the heads-up interface shows such things.
static Point targetOf(_DropType type, Point given) {
    const Point corner = NQDefine::getScreenCenter(); // the upper right one
    switch (type) {
    case DropToPoint:
        return given;
    case DropGold:
    case DropBrilliants:
        return corner;
    case DropArtikul:
        return -corner;
    default:
        return {0, corner.y};
    }
}

void DropController::displayDropAnimation(_DropType type, Point from, const std::string& iconName, int count,
                                          float delay, int labelSide, Point target) {
    CallerManager& calls = *CallerManager::instance();
    if (type == DropGold || type == DropBrilliants) {
        const int moneyType = type == DropGold ? Money::Gold : Money::Brilliants;
        calls.addFunc(
            BoundCallCreator::create(this, &DropController::moneyDropAnimationFinishedCalc, moneyType, count),
            delay + kFlightTime);
    } else if (type == DropExp) {
        calls.addFunc(BoundCallCreator::create(this, &DropController::expDropAnimationFinishedCalc, count),
                      delay + kFlightTime);
    }

    Sprite* const icon = getDropSprite(type, iconName, count, labelSide, false);
    if (!icon) return;
    dropLayer_->addChild(icon);
    icon->setPosition(from);
    icon->setVisible(false);
    const Point end = targetOf(type, target);
    const Point below{end.x, from.y - NQDefine::height() / 2};
    auto* const flight = engine::EaseIn::create(engine::BezierTo::create(kFlightTime, below, end, end), 5);
    icon->runAction(engine::Sequence::create(
        {engine::Delay::create(delay), engine::Show::create(), flight, engine::RemoveSelf::create()}));
    SoundController::instance()->playSound("DropSound");
}

void DropController::displayCostAnimationMoney(const Money& cost, Point from, engine::Node* parent) {
    Sprite* const icon = icons_->getSprite(cost.isGold() ? "gold_coin.png" : "brill.png");
    if (!icon) return;
    constexpr int aboveAll = 7000;
    (parent ? parent : this)->addChild(icon, aboveAll);
    icon->setPosition(from);
    icon->setScale(NQDefine::isBigResolution() ? 1.8f : 0.9f);
    const engine::Size size = icon->getContentSize();
    if (HtmlLabel* const label = HtmlLabel::create("-" + cost.getCountStr(), "font_default.fnt")) {
        label->setPosition({size.width * 1.2f + label->getContentSize().width / 2, size.height / 2});
        icon->addChild(label);
    }
    icon->runAction(engine::Sequence::create(
        {engine::MoveTo::create(0.9f, from - Point{0, size.height * 2}), engine::RemoveSelf::create()}));
    icon->runAction(engine::FadeOut::create(1.7f));
}

void DropController::moneyDropAnimationFinishedCalc(int moneyType, int count) {
    UserController::instance()->addMoney({count, moneyType});
    SoundController::instance()->playSound(moneyType == Money::Gold ? "GlodArrival" : "BrilliantsArrival");
}

void DropController::expDropAnimationFinishedCalc(int count) {
    UserController& user = *UserController::instance();
    user.updateExp(user.getExp() + count);
}
