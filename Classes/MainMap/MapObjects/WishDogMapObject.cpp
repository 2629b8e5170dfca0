/*
 * Runs the wish dog as a chain of animations in which the end of one chooses the next. Wish events
 * break into the chain with a happy or sorry animation, after which he idles again. The icon above
 * him and the choice of pastime both follow the user's wish data, and a call once a second lets
 * the user object check its wishes for timeouts. A tap goes through a row of refusals before it
 * opens one of the wish windows.
 */
#include "Classes/MainMap/MapObjects/WishDogMapObject.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/PulsingSign.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"
#include "Classes/Wishes/WishListWindow.h"
#include "Classes/Wishes/WishReqWindow.h"
#include "Classes/Wishes/WishSettings.h"
#include "Classes/Wishes/WishStatusWindow.h"

#include <cstdlib>

namespace {
struct Pastime {
    const char* animation;
    int playsBelow;
};
}

// The last is left out while there is news.
static constexpr Pastime kIdling[] = {{"stay_1", 10}, {"stay_2", 2}, {"stay_3", 10}};
// The count is drawn below the given number, and 0 plays once like 1. So "ask_1" runs one to four
// times, and "ask_2" once or twice.
static constexpr Pastime kBegging[] = {{"ask_1", 5}, {"ask_2", 3}};

static bool hasNews() {
    const WishData& wishes = user().getWishData();
    return user().getIsUserFarm() &&
           (wishes.getNewIncomingWishesNum() > 0 || wishes.getNewOutdoingWishesNum(serverTime()) > 0);
}

static Pastime choosePastime() {
    if (user().getIsUserFarm() && !user().getWishData().incoming.empty()) return kBegging[std::rand() % 2];
    return kIdling[std::rand() % (hasNews() ? 2 : 3)];
}

static bool isFriendsFarm() {
    const PersonalData* const owner = user().getCurrentPersData();
    return owner && (user().isMySocialFriend(owner->getSocial()) || owner->isFollowMe());
}

WishDogMapObject::~WishDogMapObject() { ObserverManager::removeObserver<WishProtocol>(this); }

void WishDogMapObject::start() {
    playsDue_ = 0;
    currentAnimation_.clear();
    // This must exist before the first animation starts, since that takes it along as its end
    // call.
    idleCall_ = BoundCallCreator::create(this, &WishDogMapObject::updateIdleAnimation);
    updateIdleAnimation();
    AnimatedMapObject::start();
    ObserverManager::addObserver<WishProtocol>(this);
    updateNotifyIcon();
    // If he is started again, the old timer goes first, so the check doesn't run twice a second.
    cancelCalls(this, &WishDogMapObject::updateOutdateWishes);
    callEvery(1, this, &WishDogMapObject::updateOutdateWishes);
}

void WishDogMapObject::updateOutdateWishes() {
    user().checkOutgoingWisesTimoutEnds();
    user().checkIngoingWishesCD();
}

void WishDogMapObject::updateWishStatus() {
    // An idle dog drops his remaining plays and reacts at once. A happy or sorry one finishes
    // first, and his end call then chooses by the new wishes.
    if (isIdle_) {
        playsDue_ = 0;
        updateIdleAnimation();
    }
    updateNotifyIcon();
}

// --- What he does ---

void WishDogMapObject::play(const std::string& name, int times) {
    currentAnimation_ = name;
    playsDue_ = times;
    playAnimation(name, true, idleCall_);
}

void WishDogMapObject::updateIdleAnimation() {
    // A count of 3 plays the animation at 3, 2 and 1, and then a new pastime is drawn.
    if (playsDue_ > 1) return play(currentAnimation_, playsDue_ - 1);
    const Pastime pastime = choosePastime();
    isIdle_ = true;
    play(pastime.animation, std::rand() % pastime.playsBelow);
}

void WishDogMapObject::playNotIdleAnimation(const std::string& name) {
    isIdle_ = false;
    // With no plays due, the end of this animation leads straight back to idling.
    play(name, 0);
}

void WishDogMapObject::updateNotifyIcon() {
    if (!hasNews()) {
        if (!notifyIcon_) return;
        notifyIcon_->setVisible(false);
        return notifyIcon_->stopAllActions();
    }
    // The icon is made at the first news and afterwards just hidden and shown.
    if (!notifyIcon_) {
        notifyIcon_ =
            addPicture(this, addBatch(this, "Interface"), "avatar_notify.png", at(0, 0).anchor(0.5f, 0));
    }
    notifyIcon_->setVisible(true);
    const bool isAsked = user().getWishData().getNewIncomingWishesNum() > 0;
    notifyIcon_->setPosition(isAsked ? engine::Point{-19, -8} : engine::Point{8, 90});
    // Updates come often while the icon is up. A second pulse on top of a running one would
    // disturb its scale.
    if (notifyIcon_->getRunningActionCount() == 0) pulse(notifyIcon_, byDevice(0.175f, 0.35f, 0.7f));
}

// --- Taps ---

void WishDogMapObject::say(const std::string& text) const {
    MapMessageController::instance()->showOneInTime(text, getCellPlaceholder(), MessageWishDog, true);
}

void WishDogMapObject::onClick(engine::Touch*) {
    if (!user().getIsUserFarm() && !isFriendsFarm()) return say(phrase("wish_dog_not_a_friend"));
    const int levelMin = wishesSetting("levelMin");
    // The player's own level is checked before that of the farm he is on, so on a friend's farm he
    // first hears of his own lack.
    if (user().getSelfLevel() < levelMin)
        return say(phrase("available_by_level", phrase("wish_list_caption"), levelMin));
    if (user().getLevel() < levelMin) return say(phrase("wish_dog_friend_low_level"));
    if (user().getIsUserFarm()) return WishListWindow::show();

    // From here on he is on a friend's farm. A wish already made to this neighbour, or a wait that
    // still runs, shows its status in place of a new request.
    int coolDownEnd = 0;
    WishReqData wish;
    user().getOutWishStatusForCurrentNeighbour(coolDownEnd, wish);
    if (coolDownEnd > 0 || wish.slot != 0) return WishStatusWindow::show();
    if (user().getNumFreeWishDogSlots() < 1) return say(phrase("wish_dog_is_full"));
    WishReqWindow::show();
}
