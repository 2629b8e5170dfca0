/*
 * Builds a bar along the bottom edge with tabs and a scrolling row of people, and passes touches
 * above it on to the map. A tab handler leads to showTab, which replaces the list view, copies
 * that tab's people into list_ and has scrollViewDidScroll make icons for the places near the
 * view. A tapped icon ends in a visit, an invitation or a message about the level. Closing has two
 * stages: onClose gives up the instance and slides the bar out, then clcClose drops the batch and
 * lets Window finish. Once closeStarted is set, showTab refuses to rebuild the row.
 */
#include "Classes/Friends/Friends.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/ChoiceNetworkWindow.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/Friends/Invitation.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/SoundController/SoundController.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/FarmTitle.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "NQ/NQDefine.h"
#include "SocialSDK/KSSocial.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;
using kssocial::KSSocial;
using kssocial::SocialNetwork;

static constexpr int kLevelForVisits = 5;
// In seconds.
static constexpr float kSlideTime = 0.5f;
static constexpr float kPauseAfterSlide = 0.15f;

struct FriendsTab {
    const char* title;
    const char* activePicture;
    const char* inactivePicture;
    void (Friends::*handler)(Node*);
};

// By _PersonalType.
static constexpr FriendsTab kTabs[] = {
    {"tab_friends", "friends_tab2_active.png", "friends_tab2_inactive.png", &Friends::onFriends},
    {"tab_subscribers", "friends_tab1_active.png", "friends_tab1_inactive.png", &Friends::onSubscribers},
    {"tab_badplayers", "friends_tab2_active.png", "friends_tab2_inactive.png", &Friends::onBadPlayers},
};

// Makes a picture just to measure it; it is not added to the batch, so sizes are known before
// anything is laid out.
static Size sizeOf(Batch* batch, const char* picture) {
    return makePicture(batch, picture)->getContentSize();
}

static std::vector<PersonalData> peopleOn(_PersonalType tab) {
    UserController& user = *UserController::instance();
    std::vector<PersonalData> people;
    for (const PersonalData* const person : tab == PersonalTypeFriend     ? user.getFriendsList()
                                            : tab == PersonalTypeFollower ? user.getFollowersList()
                                                                          : user.getBadPlayersList()) {
        // A lost player without a Facebook id is left out, because a tap on his icon can do
        // nothing but send a Facebook invitation.
        const bool canBeCalledBack = person->getSocial().haveSocialId(SocialNetwork::Facebook);
        if (tab != PersonalTypeBadPlayer || canBeCalledBack) people.push_back(*person);
    }
    return people;
}

// Places may hold null instead of an icon, so the check belongs here rather than in each scrolling
// loop.
static void removeIcon(FriendIcon* icon) {
    if (icon) icon->removeFromParent();
}

Friends::Friends() : batch_(addBatch(this, "Interface")) {
    const Size leftEnd = sizeOf(batch_, "friends_base0.png");
    const Size strip = sizeOf(batch_, "friends_base1.png");
    const Size rightEnd = sizeOf(batch_, "friends_base3.png");
    const float width = std::trunc(leftEnd.width + strip.width);
    // The bar's own origin is its middle, so this is the top right corner and its negated x is the
    // left edge.
    const Point corner = truncated({width / 2, leftEnd.height / 2});
    // Stretches the bar to the width of the screen: a screen of 1500 and a bar of 1000 give 1.5.
    // The lower bound of 1 prevents a division by zero.
    screenScale_ = NQDefine::width() / std::max(width, 1.f);

    const float stripX = leftEnd.width - corner.x;
    addPicture(batch_, "friends_base0.png", at(-corner.x, 0).anchor(0, 0.5f));
    addPicture(batch_, "friends_base1.png", at(stripX, leftEnd.height / 2).anchor(0, 1));
    addPicture(batch_, "friends_base2.png", at(stripX, leftEnd.height / -2).anchor(0, 0));
    addPicture(batch_, "friends_base3.png", at(corner.x, 0).anchor(1, 0.5f));
    silent(::addButton(this, &Friends::onClose, batch_, "btn_hide_friends.png", at(corner).anchor(1, 0)));
    addTabs(-1.1f * leftEnd.width, corner.y);
    const float inset = std::trunc(sizeOf(batch_, "btn_add_friends.png").width / 10);
    ::addButton(this, &Friends::onAddFriends, batch_, "btn_add_friends.png",
                at(inset - corner.x, 0).anchor(0, 0.5f));

    // The right end lies over the strip, so its width is taken off what the list can use.
    listSize_ = {std::trunc(strip.width - rightEnd.width), std::trunc(rightEnd.height)};
    // The middle between the inner edges of both ends. With ends 200 and 100 wide it is 50 to the
    // right of the bar's middle.
    listX_ = std::trunc((leftEnd.width - rightEnd.width) / 2);
    // Kept at 1 or more because scrollViewDidScroll divides by it.
    itemStep_ = std::max(1.2f * sizeOf(batch_, "friends_avatar_frame.png").width, 1.f);
    addSkin(this, Skin::Frame, listSize_.width + byDevice(16), listSize_.height + byDevice(16),
            at(listX_, 0));

    // Needs the tabs and screenScale_, so it comes after both are set.
    slideIn(std::trunc(leftEnd.height));
    ObserverManager::addObserver<FriendsProtocol>(this);
}

Friends::~Friends() { ObserverManager::removeObserver<FriendsProtocol>(this); }

void Friends::addTabs(float left, float barTop) {
    const float tabHeight = sizeOf(batch_, kTabs[PersonalTypeFollower].inactivePicture).height;
    // Sinks the tabs a little into the bar: a tab 82 high overlaps its top edge by 8.
    const float bottom = barTop - std::trunc(tabHeight * 8 / 82);
    for (int tab = 0; tab < std::ssize(kTabs); ++tab) {
        ScaleButton* const button = ::addButton(this, kTabs[tab].handler, batch_, kTabs[tab].inactivePicture,
                                                at(left, bottom).anchor(0, 0));
        button->setTag(tab);
        button->pressedScale = 1.1f;
        tabButtons_[tab] = button;
        left += button->getContentSize().width;
    }
    // The tab for lost players is hidden rather than left out, so showTab can go through all the
    // entries of tabButtons_ without a null check.
    tabButtons_[PersonalTypeBadPlayer]->setVisible(KSSocial::isLoggedIn(SocialNetwork::Facebook) &&
                                                   UserController::instance()->getBadPlayerTime() != 0);
}

// --- Coming and going ---

void Friends::slideIn(float barHeight) {
    const float tabHeight = tabButtons_[PersonalTypeFollower]->getContentSize().height;
    // Measured in the bar's own units, while touchLimit_ is in screen units. With a bar of 100,
    // tabs of 80 and a scale of 1.5, the slide is 180 and the limit 270.
    slideDistance_ = std::trunc(barHeight + tabHeight);
    touchLimit_ = std::trunc((barHeight + tabHeight) * screenScale_);
    // Starts with the tops of the tabs at the lower screen edge. For a screen 900 high and the
    // numbers above, y is -300 - 50 - 80 = -430; the slide ends at -250, where the bar's bottom
    // meets the edge at -300.
    setPosition(truncated({0, -0.5f * NQDefine::height() / screenScale_ - barHeight / 2 - tabHeight}));
    runAction(EaseBackOut::create(MoveBy::create(kSlideTime, {0, slideDistance_})));
}

Node* Friends::getWindowNode() {
    proxyNode->setScale(screenScale_);
    return proxyNode.get();
}

void Friends::open() {
    Window::open();
    onFriends(nullptr);
}

void Friends::onClose(Node*) {
    // A second call, such as another tap during the slide, must not start the closing again.
    if (std::exchange(closeStarted, true)) return;
    resetInstance();
    disableButtons();
    if (MainMap* const map = MainMap::existing()) {
        map->clearLastTouch();
        map->setLockMapClicking(this, false);
        // A finger that began on the map and is still down is handed over, so that the map can
        // carry on with the gesture without this window.
        if (std::exchange(touchFromMap_, false)) map->adoptGesture();
    }
    // An unfinished slide-in would otherwise go on moving the bar against the slide-out.
    stopAllActions();
    // The window lives on for 0.5 s of sliding and 0.15 s of pause before clcClose ends it.
    runAction(
        Sequence::create({EaseBackIn::create(MoveBy::create(kSlideTime, {0, -slideDistance_})),
                          Delay::create(kPauseAfterSlide), Call::create([this](Node*) { clcClose(this); })}));
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->friendsPanelClosed();
    SoundController::instance()->playSound("ClosingWindow");
}

void Friends::clcClose(Node* sender) {
    // Repeated here because clcClose can also be called without onClose before it.
    resetInstance();
    // The null left in batch_ also makes addButton refuse to create further icons.
    if (Batch* const batch = std::exchange(batch_, nullptr)) batch->removeFromParent();
    Window::clcClose(sender);
}

void Friends::lock(bool locked) {
    // Remembered as well as applied, since makeList and addButton give the state to views and
    // icons created later.
    locked_ = locked;
    buttonsController->setButtonEnabled(0, !locked);
    if (listView_) listView_->setIsScrollEnabled(!locked);
    for (FriendIcon* const icon : shownIcons_) {
        if (icon) icon->setIsEnabled(!locked);
    }
}

// --- The row ---

void Friends::updateFriend(_PersonalType type) {
    // tab_ is cleared before the call, or showTab would take this for a tap on the open tab and
    // return without reloading.
    if (type == tab_) showTab(std::exchange(tab_, PersonalTypeNone));
}

void Friends::showTab(_PersonalType tab) {
    if (tab == tab_ || closeStarted || closed) return;
    tab_ = tab;
    for (int i = 0; i < std::ssize(kTabs); ++i) {
        tabButtons_[i]->setButtonSprite(
            makePicture(batch_, i == tab ? kTabs[i].activePicture : kTabs[i].inactivePicture));
    }
    makeTabLabels();
    // Comes before list_ changes, so that shownIcons_ and first_ start afresh for the new people.
    makeList();
    list_ = peopleOn(tab);
    // The full width is reserved although few icons exist: 10 people at a step of 120 make 1200.
    listView_->setContentSize({static_cast<float>(list_.size()) * itemStep_, listSize_.height});
    // Called by hand to fill the places in view at once, before any scrolling.
    scrollViewDidScroll(listView_, {});
    if (tab == PersonalTypeFriend && TutorialManager::isRunning())
        TutorialManager::instance()->selectSuperFriend();
}

void Friends::makeTabLabels() {
    for (int tab = 0; tab < std::ssize(kTabs); ++tab) {
        ScaleButton* const button = tabButtons_[tab];
        shrinkToFit(addLabel(button, phrase(kTabs[tab].title), Font::Default, at(middleOf(button)).whole()),
                    button->getContentSize().width * 0.9f);
    }
}

void Friends::makeList() {
    if (listView_) {
        // The old view is cut off from this object first, so it can't report scrolling while it is
        // being replaced.
        listView_->setDelegate(nullptr);
        removeButtonStateObserver(listView_);
        listView_->removeFromParent();
    }
    // These are bare pointers; the icons were added to the old view and leave the screen with it.
    shownIcons_.clear();
    first_ = 0;
    listView_ =
        ScrollView2::create({listSize_.width + byDevice(12, 6, 2), listSize_.height}, ScrollHorizontal);
    listView_->setPosition({listX_ + byDevice(1, 0, 1), 0});
    listView_->setDelegate(this);
    listView_->setIsScrollEnabled(!locked_);
    addChild(listView_);
}

// Keeps icons for the places in view, and for one to the left of them.
void Friends::scrollViewDidScroll(ScrollView2* view, Point) {
    if (!view) return;
    const float offset = view->getContentOffset().x;
    // The offset falls below zero as the row moves left. With a step of 100, a view of 450 and an
    // offset of -300, start is 2 and end is 8, so places 2 to 7 are wanted; place 3 is the first
    // in view.
    const float start = -1 - offset / itemStep_;
    const auto end = std::min(std::lround((view->getViewSize().width - offset) / itemStep_ + 0.5f),
                              static_cast<long>(list_.size()));
    // One past the last place held. Entry i of the deque stands for place first_ + i, so places
    // without an icon must be stored as null too.
    const auto last = [this] { return first_ + static_cast<int>(shownIcons_.size()); };

    while (last() < end) shownIcons_.push_back(addButton(&list_[last()], tab_, last()));
    // Fills in on the way back to the left: with start 2 and first_ 5, places 4 and 3 are added.
    while (first_ > 0 && first_ - start > 1) {
        --first_;
        shownIcons_.push_front(addButton(&list_[first_], tab_, first_));
    }
    // Runs after the row was extended to the right, so even a long jump leaves no gap between
    // places.
    for (; !shownIcons_.empty() && first_ < start; ++first_) {
        removeIcon(shownIcons_.front());
        shownIcons_.pop_front();
    }
    // Icons on the right are dropped only when the row has moved by more than one step; nearer its
    // beginning they are kept.
    while (start > 0 && !shownIcons_.empty() && last() > end) {
        removeIcon(shownIcons_.back());
        shownIcons_.pop_back();
    }
}

FriendIcon* Friends::getFriendWithUid(int uid, _PersonalType type) const {
    if (type == PersonalTypeBadPlayer) return nullptr;
    const auto found = std::find_if(shownIcons_.rbegin(), shownIcons_.rend(),
                                    [uid](const FriendIcon* icon) { return icon && icon->getUid() == uid; });
    return found == shownIcons_.rend() ? nullptr : *found;
}

FriendIcon* Friends::addButton(PersonalData* record, _PersonalType tab, int place) {
    // Someone whose icon is already shown gets no second one, and his place stays empty. Lost
    // players are exempt, as getFriendWithUid finds none of them.
    if (!record || !batch_ || getFriendWithUid(record->getUid(), tab)) return nullptr;
    FriendIcon* const icon = silent(FriendIcon::create(*record, batch_, nullptr));
    icon->setTarget(this);
    icon->setSelector(&Friends::friendClicked);
    icon->setIsEnabled(!locked_);
    decorate(icon, *record,
             tab == PersonalTypeFollower || (tab == PersonalTypeFriend && record->isFollowed()));
    // A little above the middle, or the row's edge would cut the names.
    listView_->addChildAtPos(icon,
                             truncated({(place + 0.5f) * itemStep_, listSize_.height / 2 - byDevice(16)}));
    return icon;
}

void Friends::decorate(FriendIcon* icon, const PersonalData& record, bool isFollowing) {
    const char* const framePicture =
        isFollowing ? "friends_avatar_frame_folower.png" : "friends_avatar_frame.png";
    const Point middle = truncated(middleOf(icon));
    const Size frame = addPicture(icon, batch_, framePicture, at(middle).z(10))->getContentSize();

    const Placement corner = at(0.8f * frame.width, 0.8f * frame.height);
    addPicture(icon, batch_, "level_star.png", corner.z(20));
    addLabel(icon, std::to_string(record.getLevel()), Font::Default, corner.z(30));

    HtmlLabel* const name = addLabel(icon, "A", Font::Default, at(0, 0).z(40));
    // The text is set before the position, which depends on the label's real height.
    name->setString(farmTitle(record.getName()));
    name->setPosition({middle.x, -0.9f * name->getRealLabelHeight()});
    // Leaves a gap between neighbours' names: a step of 100 allows 88.
    Utils::fitLabelContent(name, 0.88f * itemStep_);

    if (record.needsHelp) {
        addPicture(icon, batch_, "avatar_notify.png", at(byDevice(-10), byDevice(-20)).anchor(0, 0).z(30))
            ->setScale(0.6f);
    }
}

// --- Taps ---

void Friends::friendClicked(Node* sender) {
    const auto* const icon = dynamic_cast<FriendIcon*>(sender);
    if (!icon) return;
    if (const PersonalData* const person = icon->getPersonalData(); person && person->isBadPlayer()) {
        // For a lost player the tap ends here, with the bar still open and no visit.
        if (person->getSocial().haveSocialId(SocialNetwork::Facebook)) {
            inviteOnFacebook(phrase("return_friend_request_message"),
                             {person->getSocial().getSocialId(SocialNetwork::Facebook)});
        }
        return;
    }
    if (UserController::instance()->getSelfLevel() < kLevelForVisits) {
        return MapMessageController::instance()->showOneInTime(
            phrase("available_by_level", phrase("locked_visits"), kLevelForVisits),
            {listX_, -listSize_.height / 2}, MessageFriend, true);
    }
    // Read before the tutorial moves on, so that the visit no longer needs the icon.
    const int uid = icon->getUid();
    if (TutorialManager::isRunning()) TutorialManager::instance()->showNextStep();
    GameLogic::instance()->visitFriend(uid);
    onClose(nullptr);
}

void Friends::onAddFriends(Node*) {
    // The portal has no friends to call.
    if (SocialNetworkPlatform::getLoggedInNetworks().empty()) {
        WindowManager::instance()->addWindow(ChoiceNetworkWindow::instance());
        return;
    }
    FacebookShareController::instance()->share(ShareCalledNewFriends, "", ShareAsksPlayer);
    if (KSSocial::isLoggedIn(SocialNetwork::Facebook)) inviteOnFacebook("hahahah", {});
}

// --- Touches that belong to the map ---

bool Friends::isForMap(const TouchSet& touches) const {
    if (locked_ || !buttonsController->getIsActive() || !MainMap::existing()) return false;
    // Once a gesture has begun on the map it stays there, even when the finger strays over the
    // bar. Otherwise the first touch decides: with a limit of 270, y = 300 is the map's and y =
    // 200 the bar's.
    return touchFromMap_ || !covers(touches.first()->getLocation());
}

void Friends::touchesBegan(const TouchSet& touches) {
    // Clearing the flag first lets isForMap judge the new finger by its own position. The old
    // value tells whether the map already had a finger down, whose touch must not be cleared.
    const bool isFirstFinger = !std::exchange(touchFromMap_, false);
    touchFromMap_ = isForMap(touches);
    if (!touchFromMap_) return;
    if (isFirstFinger) MainMap::instance()->clearLastTouch();
    MainMap::instance()->touchesBeganRedirect(touches);
}

void Friends::touchesMoved(const TouchSet& touches) {
    if (isForMap(touches)) MainMap::instance()->touchesMovedRedirect(touches);
}

void Friends::touchesEnded(const TouchSet& touches) {
    if (!isForMap(touches)) return;
    // Must be cleared before onClose, which would otherwise make the map adopt a gesture that is
    // just ending.
    touchFromMap_ = false;
    MainMap& map = *MainMap::instance();
    // A plain tap on the map closes the bar, while a drag or pinch leaves it open. The map is
    // asked before it hears that the touch has ended.
    if (!map.getIsMapDraggingStarted() && !map.isMultitouch()) onClose(nullptr);
    map.touchesEndedRedirect(touches);
}
