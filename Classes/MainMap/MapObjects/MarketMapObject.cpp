/*
 * Runs the stall's animations, its basket sign and the way into the market window. Starting it
 * registers it as the current stall and sets the sign from the market of the farm on screen. A
 * click plays its animation, then either names the level that is needed or opens the market.
 */
#include "Classes/MainMap/MapObjects/MarketMapObject.h"

#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/PulsingSign.h"
#include "Classes/Market/Market.h"
#include "Classes/Market/MarketSettings.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Layout/Placement.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/Localization/Phrase.h"
#include "NQ/NQFile/NQFile.h"
#include "engine/sprite/Sprite.h"

#include <utility>

MarketMapObject::~MarketMapObject() {
    // A newer stall may have registered by now, and its pointer must outlive this one.
    if (_marketMapObjectInstance == this) _marketMapObjectInstance = nullptr;
}

void MarketMapObject::setMarketMapObject(MarketMapObject* stall) {
    _marketMapObjectInstance = stall;
    // This forgets the pointer but removes no child, so start() takes the basket down before it
    // registers.
    if (stall) stall->setSoldIcon(nullptr);
}

void MarketMapObject::start() {
    showSold(false);
    playDefaultAnimation();
    setMarketMapObject(this);
    updateSoldMarket();
    AnimatedMapObject::start();
}

void MarketMapObject::updateSoldMarket() {
    UserController& user = *UserController::instance();
    showSold(user.getIsUserFarm() ? user.getMarket().haveSoldItems() : user.getMarket().haveNotSoldItems());
}

void MarketMapObject::showSold(bool show) {
    if (soldIcon_) std::exchange(soldIcon_, nullptr)->removeFromParent();
    if (show) {
        const std::string file = NQFile::fileName("basket_notify.png");
        soldIcon_ = file.empty() ? nullptr : engine::Sprite::create(file);
        if (!soldIcon_) return;
        addChild(soldIcon_);
        pulse(soldIcon_, byDevice(0.5f, 1, 2));
    }
    isSoldIconShown_ = show;
}

void MarketMapObject::onClick(engine::Touch* touch) {
    AnimatedMapObject::onClick(touch);
    playAnimation("click", true, BoundCallCreator::create(this, &MarketMapObject::playDefaultAnimation));
    const int levelMin = marketSetting("levelMin");
    // A level equal to levelMin is enough.
    if (UserController::instance()->getLevel() < levelMin)
        return MapMessageController::instance()->showOneInTime(
            phrase("available_by_level", phrase("locked_stall"), levelMin), getCellPlaceholder(),
            MessageMarket, true);
    WindowManager::instance()->addWindow(Market::instance());
}

engine::Rect MarketMapObject::touchFrame() {
    const engine::Rect frame = AnimatedMapObject::touchFrame();
    // Origin and size shrink alike: a frame 100 wide at x 50 becomes 60 wide at x 30.
    return {frame.origin * 0.6f, frame.size * 0.6f};
}
