/*
 * Shows the letterbox as shut or open by the player's level, and hangs an alert on it while there
 * are unread news. Starting it clears an old alert, then goes through updateLevel(), the same path
 * that later level changes take. A click on an open box shows the newspaper and drops the alert;
 * on a shut one it only names the level needed. Adding or removing the alert changes the touch
 * frame, so updateFrame() follows both.
 */
#include "Classes/MainMap/MapObjects/NewspaperMapObject.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/Market/MarketSettings.h"
#include "Classes/Network/AdminDataLoader.h"
#include "Classes/Newspaper/NewsHelper.h"
#include "Classes/Newspaper/Newspaper.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Layout/Placement.h"
#include "NQ/Localization/Phrase.h"

#include <utility>

using engine::Point;
using engine::Rect;
using engine::Size;

static int levelOfFarm() { return UserController::instance()->getLevel(); }

NewspaperMapObject* NewspaperMapObject::create(const std::string& name, int usersCount) {
    auto* const newspaper = createSingletonMapObject<NewspaperMapObject>(name);
    if (newspaper) newspaper->setNewspaperShowUserCount(usersCount);
    return newspaper;
}

int NewspaperMapObject::getMarketMinLevel() {
    const NQ::NQAmfCpp* const table = DataHolder::instance()->marketSettings;
    // The level may be asked for before the settings table is filled. Then the stored copy serves,
    // and without that 0, which lets any level from 0 up pass.
    if (table && !table->isUndef()) return marketSetting("levelMin");
    const auto stored = AdminDataLoader::getAmf("marketSettings");
    return stored ? stored->at("levelMin").intValue() : 0;
}

bool NewspaperMapObject::isMarketAvailable() { return levelOfFarm() >= getMarketMinLevel(); }

void NewspaperMapObject::start() {
    // One letterbox serves all farms, and news are announced on the player's own.
    hideNewsAlert();
    updateLevel(levelOfFarm());
    AnimatedMapObject::start();
}

void NewspaperMapObject::updateLevel(int level) {
    playDefaultAnimation(level);
    showNewsAlert();
}

void NewspaperMapObject::playDefaultAnimation(int level) {
    // Later calls must not register again, as this also runs after each click animation.
    if (!levelListening_) levelListening_.emplace(this);
    playAnimation(level < marketSetting("levelMin") ? "phase_1" : "phase_2");
}

void NewspaperMapObject::showNewsAlert() {
    // The first test keeps a second alert from being added over the first.
    const UserController& user = *UserController::instance();
    // The farm from the cache has no owner yet, under whom the news could keep their read marks.
    if (newsAlert_ || !user.getIsUserFarm() || user.getSelfUid() == 0) return;
    if (NewsHelper::instance()->getUnreadCount() < 1 || !isMarketAvailable()) return;
    newsAlert_ = SkeletAnimation::create("mailbox_alert", true, nullptr);
    if (!newsAlert_) return;
    newsAlert_->setPosition({30, 100});
    addChild(newsAlert_);
    newsAlert_->playAnimation("default", false);
    newsAlert_->setScale(0.5f);
    updateFrame();
}

void NewspaperMapObject::hideNewsAlert() {
    if (!newsAlert_) return;
    newsAlert_->hideAllAnimations();
    std::exchange(newsAlert_, nullptr)->removeFromParent();
    updateFrame();
}

// Frames count from their middles.

Rect NewspaperMapObject::alertArea() const {
    const Rect alert = newsAlert_->getScaledFrame();
    // Half the size is taken off to get from the middle to a corner: an alert of 40 by 40 with its
    // own origin at 0 covers x 10 to 50 and y 80 to 120.
    return {newsAlert_->getPosition() + alert.origin - middleOf(alert.size), alert.size};
}

Rect NewspaperMapObject::touchFrame() {
    const Rect letterbox = AnimatedMapObject::touchFrame();
    if (!newsAlert_) return letterbox;
    // Both are turned into corner form for the union, then back. A letterbox of 100 by 100 around
    // (0, 0) and an alert over x 10 to 50, y 80 to 120 give 100 by 170 around (0, 35).
    const Rect both = Rect(letterbox.origin - middleOf(letterbox.size), letterbox.size).united(alertArea());
    return {middleOf(both), both.size};
}

bool NewspaperMapObject::isAlertAt(Point point) const {
    return newsAlert_ && isHitAt(point) && alertArea().contains(toLocal(point));
}

void NewspaperMapObject::onClick(engine::Touch* touch) {
    AnimatedMapObject::onClick(touch);
    if (!isMarketAvailable())
        return MapMessageController::instance()->showOneInTime(
            phrase("available_by_level", phrase("locked_newspaper"), getMarketMinLevel()),
            getCellPlaceholder(), MessageLockedBuilding, true);
    playAnimation("click_2", true,
                  BoundCallCreator::create(this, &NewspaperMapObject::clickAnimationDidFinish));
    Newspaper::show(usersCount_);
    hideNewsAlert();
}

// The level is read afresh, as it may have risen while the click animation played.
void NewspaperMapObject::clickAnimationDidFinish() { playDefaultAnimation(levelOfFarm()); }
