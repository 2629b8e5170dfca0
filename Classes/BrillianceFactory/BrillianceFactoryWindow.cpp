/*
 * Opens the window on one map object, runs its once-a-second update and closes it.
 * initWithMapObject keeps the factory and its record, and initInterface then builds both pages,
 * fills the friends' groups and replays the stored filter. The order counts: the production page
 * is filled while there are no groups yet, and the filter needs groups to hide. clcClose winds up
 * the running parts: it stores the filter, pauses the animation, cancels the tick and ends the
 * waiting for an answer.
 */
#include "Classes/BrillianceFactory/BrillianceFactoryWindow.h"

#include "Classes/BrillianceFactory/Workers.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/BrillianceFactoryMapObject.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/UserController.h"
#include "NQ/NQSettings.h"

#include <utility>

// Has the bit of each group that is hidden.
static constexpr const char* kFilterKey = "brilliance_factory_filter";

BrillianceFactoryWindow::BrillianceFactoryWindow() = default;
BrillianceFactoryWindow::~BrillianceFactoryWindow() = default;

void BrillianceFactoryWindow::initWithMapObject(int objectId) {
    objectId_ = objectId;
    auto* const factory = MapController::instance()->getObject<BrillianceFactoryMapObject>(objectId);
    // Returning here leaves factory_ null, which rebuildLists and the production handlers test
    // before they touch nodes that were not built.
    if (!factory || !factory->getObjectData()) return;
    factory_ = factory;
    record_ = factory->getObjectData();
    initInterface();
}

void BrillianceFactoryWindow::initInterface() {
    initWithSize(1840, 1140);
    setTitle(phrase("brill_factory_title"));
    frameSkin->setVisible(false);
    initFriendsWindow();
    initProductionWindow();
    rebuildLists();

    tick_ = callEvery(1, this, &BrillianceFactoryWindow::updateTimerLabels);
    updateTimerLabels();
    UserController::instance()->requestFriends();

    const int hidden = NQ::NQSettings::instance()->intForKey(kFilterKey);
    for (const FilterCheckbox& box : filterBoxes_) {
        // onFriendsFilter toggles, and the groups start out shown, so calling it once for a set
        // bit hides that group.
        if (hidden & 1 << box.button->getTag()) onFriendsFilter(box.button);
    }
}

void BrillianceFactoryWindow::updateTimerLabels() {
    updateCountdown();
    updateCooldowns();
}

FriendIcon* BrillianceFactoryWindow::createFriendIcon(PersonalData* worker, bool active) {
    FriendIcon* const icon = makeFramedAvatar(worker, batch.get());
    if (worker) {
        const engine::Size frame = makePicture(batch, "friends_avatar_frame.png")->getContentSize();
        const Placement corner = at(0.8f * frame.width, 0.8f * frame.height);
        addPicture(icon, batch, "level_star.png", corner.z(20));
        addLabel(icon, std::to_string(worker->getLevel()), Font::Default, corner.z(30));
    }
    icon->setCascadeOpacityEnabled(true);
    if (!active) {
        // The limits keep it faint while the window fades in. A picture that comes later takes the icon's.
        icon->setOpacityLimit(128);
        (icon->getAvatar() ? icon->getAvatar() : icon->getSprite())->setOpacityLimit(128);
        icon->setOpacity(128);
    }
    icon->setScale(0.7f);
    return icon;
}

void BrillianceFactoryWindow::windowOpened() {
    HeaderWindow::windowOpened();
    if (animation_) animation_->isPaused = false;
}

void BrillianceFactoryWindow::clcClose(Node* sender) {
    // Several events can close the window; a second call must not store or cancel again.
    if (closed || getIsClosing()) return;
    // Starts with all bits set and clears those of the ticked groups: with groups 0 and 2 ticked
    // it stores -6, whose bit 1 is set and hides group 1 next time.
    int hidden = -1;
    for (const FilterCheckbox& box : filterBoxes_) {
        if (box.tick->isVisible()) hidden &= ~(1 << box.button->getTag());
    }
    NQ::NQSettings::instance()->setInt(hidden, kFilterKey);
    if (animation_) animation_->isPaused = true;
    cancelCall(std::exchange(tick_, nullptr));
    // Nobody else would end the waiting when an event closes the window.
    if (std::exchange(isWaitingForAnswer_, false)) LoadingCircle::hide();
    HeaderWindow::clcClose(sender);
}

void BrillianceFactoryWindow::productionFinished(int objectId) {
    if (objectId == objectId_) clcClose(this);
}

void BrillianceFactoryWindow::friendsBecameInactive(int, const std::set<int>&) { clcClose(this); }
