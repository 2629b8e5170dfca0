// The left page: the friends in their three groups, and the invitations.
#include "Classes/BrillianceFactory/BrillianceFactoryWindow.h"
#include "Classes/BrillianceFactory/Workers.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/MapObjects/BrillianceFactoryMapObject.h"
#include "Classes/UserController/FarmTitle.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/Layout/AtBig.h"
#include "EngineExtensions/ScrollView2/AddToList.h"
#include "NQ/ErrorReport.h"

#include <algorithm>
#include <set>
#include <string>
#include <utility>

namespace {

struct GroupLook {
    const char* title;
    const char* description;
    engine::Color color;
    const char* filterIcon;
    float filterX;
};

}

// The order must match FriendGroupType: createFriendsGroup picks an entry by type, and the
// position of an entry becomes the tag of its check box.
static const GroupLook kLooks[] = {
    {"brill_factory_active_friends",
     "brill_factory_invite_active_friends",
     {255, 174, 0},
     "icon_account.png",
     -856},
    {"brill_factory_inactive_friends",
     "brill_factory_invite_inactive_friends",
     {187, 187, 187},
     "filter_icon_2.png",
     -524},
    {"brill_factory_waiting_friends",
     "brill_factory_waiting_friends_descr",
     {140, 208, 229},
     "filter_icon_3.png",
     -222},
};
// Starts the set of skipped uids in updateFriendLists, so this one gets no row among the active or
// inactive friends.
static constexpr int kEverybodysFriendUid = 1;
static constexpr float kAnswerSeconds = 5;

// Only such a friend works for the player.
static bool isBelowPlayer(const PersonalData* worker) {
    // An equal level is not enough: at level 10 the player can use friends up to level 9. Without
    // a profile the answer is no.
    return worker && worker->getLevel() < user().getLevel();
}

static std::string restLeftOf(const FactoryUserInfo& worker) {
    // A cool-down that ended between two ticks would give a negative rest, so an end of 1000 seen
    // at 1003 counts as 0 and not as -3.
    return Utils::getTimeStr(std::max(0, worker.time - serverTime()), false);
}

// The limit keeps it faint while the window fades in.
static void setUsable(ScaleButton* button, bool usable) {
    const std::uint8_t opacity = usable ? 255 : 128;
    button->setIsEnabled(usable);
    button->getSprite()->setOpacityLimit(opacity);
    button->setOpacity(opacity);
}

void BrillianceFactoryWindow::initFriendsWindow() {
    // Puts the panel's left edge 16 inside the skin's, with x counted from the skin's middle: at
    // scale 1 and a width of 1840 that is 426 - 920 = -494.
    const float x = byDevice(16 + 820 / 2) - baseSkin->getContentSize().width / 2;
    Node* const panel =
        addSkin(baseSkin, Skin::Frame, byDevice(820), byDevice(860), at(x, byDevice(-18)).whole());
    friendsList_ =
        addTo(panel, ScrollView2::create({byDevice(820), byDevice(860 - 16)}, ScrollVertical), at(0, 0));
    friendsList_->setDelegate(this);
    addButtonStateObserver(friendsList_);

    for (const GroupLook& look : kLooks) {
        ScaleButton* const box = addButton(this, &BrillianceFactoryWindow::onFriendsFilter, batch,
                                           "chekbox_empty.png", atBig(look.filterX, -442));
        // The size before the push gives the tags 0, 1 and 2, which are the group types that
        // onFriendsFilter and the stored bits go by.
        box->setTag(static_cast<int>(filterBoxes_.size()));
        filterBoxes_.push_back({box, addPicture(box, batch, "tick.png", at(middleOf(box)))});
        addPicture(batch, look.filterIcon, atBig(look.filterX + 92, -442));
    }
}

void BrillianceFactoryWindow::onFriendsFilter(Node* box) {
    const int group = box->getTag();
    // Both must change together: updateScroll reads the group's flag, while isShown_ hands the
    // choice on to groups made later.
    isShown_[group] = groups_[group].isVisible = !isShown_[group];
    filterBoxes_[group].tick->setVisible(isShown_[group]);
    updateScroll();
}

// --- Who is in which group ---

void BrillianceFactoryWindow::rebuildLists() {
    // A window that was removed at once has lost its nodes.
    if (!factory_ || closed) return;
    updateFriendLists();
    updateFriendGroups();
    updateInterface();
}

FriendGroupType BrillianceFactoryWindow::groupByLogin(const PersonalData& worker) const {
    // An absence of just the maximum still counts as active: with a maximum of 100 at time 1000, a
    // login at 900 is active and one at 899 is not.
    const bool isAbsent = serverTime() - worker.getLoginTime() > factory_->getMaxAbsenceTime();
    return isAbsent ? InactiveFriends : ActiveFriends;
}

void BrillianceFactoryWindow::updateFriendLists() {
    lists_ = {};
    std::set<int> skipped{kEverybodysFriendUid};
    for (const auto& [uid, end] : record_->getFabricUsersCooldown()) {
        // Those whose cool-down is over stay out of the skipped set too, so the loop below can
        // list them by their login.
        if (end < serverTime()) continue;
        lists_[WaitingFriends].push_back({uid, end});
        skipped.insert(uid);
    }
    std::vector<PersonalData*> friends = user().getFriendsList();
    // Lowest level first, and equals keep their order; it sorts a copy, so the user's own list is
    // untouched.
    std::ranges::stable_sort(friends, {}, &PersonalData::getLevel);
    for (const PersonalData* const worker : friends) {
        if (!skipped.contains(worker->getUid()) && user().isMySocialFriend(worker->getSocial()))
            lists_[groupByLogin(*worker)].push_back({worker->getUid(), 0});
    }
}

void BrillianceFactoryWindow::updateFriendGroups() {
    for (FriendsGroup& group : groups_) group.removeFromParent();
    groups_.clear();
    uidsByButton_.clear();
    // groups_ is indexed by type elsewhere, so the groups must be made in the order 0, 1, 2.
    for (const FriendGroupType type : {ActiveFriends, InactiveFriends, WaitingFriends})
        groups_.push_back(createFriendsGroup(lists_[type], type));
    updateScroll();
}

void BrillianceFactoryWindow::addFriendToGroup(int group, int uid, int time) {
    groups_[group].rows.push_back(createFriendItemNode({uid, time}, groups_[group].type));
    groups_[group].updateCount();
}

void BrillianceFactoryWindow::removeFriendFromGroup(int group, int uid) {
    std::vector<FriendItemNode>& rows = groups_[group].rows;
    const auto row = std::ranges::find(rows, uid, [](const FriendItemNode& item) { return item.info.uid; });
    if (row == rows.end()) return;
    // Must come before removeFromParent, which sets the button to null. A waiting row has no
    // button, and erasing null finds nothing.
    uidsByButton_.erase(row->button);
    row->removeFromParent();
    rows.erase(row);
    groups_[group].updateCount();
}

void BrillianceFactoryWindow::updateCooldowns() {
    // While the waiting friends are hidden nobody is moved; those who are due go over at the first
    // tick after the group is shown.
    if (!isShown_[WaitingFriends]) return;
    // Collected first, since removeFriendFromGroup erases from the rows this loop walks over.
    std::vector<int> rested;
    for (const FriendItemNode& row : groups_[WaitingFriends].rows) {
        row.cooldown->setString(restLeftOf(row.info));
        if (row.info.time <= serverTime()) rested.push_back(row.info.uid);
    }
    // updateScroll stops a moving list and resets its offset, so it runs here only when somebody
    // leaves the group.
    if (rested.empty()) return;
    for (const int uid : rested) {
        removeFriendFromGroup(WaitingFriends, uid);
        if (const PersonalData* const worker = findWorker(uid))
            addFriendToGroup(groupByLogin(*worker), uid, 0);
    }
    updateScroll();
    // New invite buttons were set without a look at the factory's state; this disables them while
    // it runs.
    updateInterface();
}

// --- The list on the screen ---

FriendsGroup BrillianceFactoryWindow::createFriendsGroup(const std::vector<FactoryUserInfo>& list,
                                                         FriendGroupType type) {
    const GroupLook& look = kLooks[type];
    const float width = friendsList_->getViewSize().width - byDevice(16);
    auto* const plate = GroupSprite9x::createWithGroupName("white_shape", {width, byDevice(128)});
    plate->setColor(look.color);

    FriendsGroup group;
    group.type = type;
    group.isVisible = isShown_[type];
    group.header = addToList(friendsList_, plate, at(0, 0).anchor(0, 1));
    group.title = addLabel(plate, "", Font::Default, atBig(0, 28));
    group.titleFormat = phrase(look.title);
    shrinkToFit(addLabel(plate, phrase(look.description), Font::Description, atBig(0, -28)), 0.95f * width);

    // The crew can still be in lists_ and is left out here, so the title's count covers just the
    // rows that are made.
    const std::vector<int>& crew = record_->getFabricUsers();
    for (const FactoryUserInfo& entry : list) {
        if (findWorker(entry.uid) && std::ranges::find(crew, entry.uid) == crew.end())
            group.rows.push_back(createFriendItemNode(entry, type));
    }
    group.updateCount();
    return group;
}

// The friend must have a profile, as his name is read without a test; both callers check
// findWorker first.
FriendItemNode BrillianceFactoryWindow::createFriendItemNode(FactoryUserInfo entry, FriendGroupType type) {
    PersonalData* const worker = findWorker(entry.uid);
    const Placement leftAligned = at(0, 0).anchor(0, 0.5f);
    FriendItemNode row;
    row.info = entry;
    row.avatar = addToList(friendsList_, createFriendIcon(worker, isBelowPlayer(worker)), at(0, 0));
    row.avatar->setIsEnabled(isBelowPlayer(worker));
    row.name = addToList(friendsList_, makeLabel(farmTitle(worker->getName()), Font::Default), leftAligned);
    row.name->setMaxLinesCount(1);
    // The name starts at 116 and the button at 512, so a width of 384 ends it at 500.
    Utils::fitLabelContent(row.name, byDevice(384)); // up to the button
    if (type == WaitingFriends) {
        row.cooldown = addToList(friendsList_, makeLabel(restLeftOf(entry), Font::Description), leftAligned);
        return row;
    }
    const bool isActive = type == ActiveFriends;
    row.button = ScaleButton::create(makePicture(batch, isActive ? "btn_right.png" : "icon_rupor.png"), this,
                                     isActive ? &BrillianceFactoryWindow::onInviteFriend
                                              : &BrillianceFactoryWindow::onCallBadPlayer);
    setUsable(row.button, isActive ? isBelowPlayer(worker) : canBeCalledBack(*worker));
    uidsByButton_[addToList(friendsList_, row.button, leftAligned)] = entry.uid;
    return row;
}

void BrillianceFactoryWindow::updateInterface() {
    const bool hasRoom = factory_->getFactoryState() != FactoryRunning;
    for (const FriendItemNode& row : groups_[ActiveFriends].rows)
        setUsable(row.button, hasRoom && isBelowPlayer(findWorker(row.info.uid)));
}

void BrillianceFactoryWindow::updateScroll() {
    const engine::Size view = friendsList_->getViewSize();
    const float margin = byDevice(8);
    float height = 0;
    // Stacks the shown groups from the margin down. At scale 1 a group of two rows is 136 + 2 *
    // 240 = 616 high, so the next one starts at 8 + 616 = 624.
    for (FriendsGroup& group : groups_) {
        if (!group.isVisible) continue;
        group.setPosition({margin, margin + height});
        height += group.getHeight();
    }
    // A hidden group keeps its nodes and is parked two views below the content. That takes the
    // full height and so a second pass.
    for (FriendsGroup& group : groups_) {
        if (!group.isVisible) group.setPosition({margin, height + 2 * view.height});
    }
    friendsList_->cancelMoving();
    friendsList_->setContentOffset({});
    friendsList_->setContentSize({view.width, height});
    // The rows may have moved even if the offset is the same, so the avatars' visibility is worked
    // out anew.
    scrollViewDidScroll(friendsList_, friendsList_->getContentOffset());
}

void BrillianceFactoryWindow::scrollViewDidScroll(ScrollView2* view, engine::Point offset) {
    const float scrolled = offset.y + view->getContentSize().height;
    const float height = view->getViewSize().height;
    for (const FriendsGroup& group : groups_) {
        for (const FriendItemNode& row : group.rows) {
            const float depth = -row.getPosition().y - scrolled;
            // Keeps half a view of margin above and below: with a height of 800, avatars at depths
            // from -400 to 1200 stay visible.
            row.avatar->setVisible(depth >= -height / 2 && depth <= 1.5f * height);
        }
    }
}

// --- Invitations ---

PersonalData* BrillianceFactoryWindow::friendOf(Node* node) const {
    const auto* const button = dynamic_cast<ScaleButton*>(node);
    // A node of another class casts to null, which is no key in the map, so it ends in the error
    // as well.
    const auto found = uidsByButton_.find(button);
    PersonalData* const worker = found == uidsByButton_.end() ? nullptr : findWorker(found->second);
    if (!worker) reportError(button ? "Personal data for button can't find." : "Wrong node class.");
    return worker;
}

void BrillianceFactoryWindow::onInviteFriend(Node* button) {
    if (!factory_ || factory_->getFactoryState() != FactoryStopped) return;
    const PersonalData* const worker = friendOf(button);
    if (!worker) return;
    LoadingCircle::show();
    isWaitingForAnswer_ = true;
    GameLogic::instance()->inviteFriendToBrillFactory(objectId_, worker);
    answerTimeOut_ = callLater(kAnswerSeconds, this, &BrillianceFactoryWindow::cancelInviteResponseWaiting);
}

// Success fills a slot and takes the row away; a refusal rebuilds the lists. worker is read on
// success and must not be null then.
void BrillianceFactoryWindow::friendInvited(int, PersonalData* worker, bool success) {
    if (!factory_ || closed) return;
    // Also an answer that comes after its time-out has filled a place.
    success ? addFriendToProductionSlot(worker->getUid()) : rebuildLists();
    // After a time-out the circle has already been hidden, so a late answer stops here.
    if (!std::exchange(isWaitingForAnswer_, false)) return;
    cancelCall(std::exchange(answerTimeOut_, nullptr));
    LoadingCircle::hide();
}

void BrillianceFactoryWindow::cancelInviteResponseWaiting() {
    isWaitingForAnswer_ = false;
    rebuildLists();
    LoadingCircle::hide();
}

void BrillianceFactoryWindow::onCallBadPlayer(Node* button) {
    if (const PersonalData* const worker = friendOf(button)) callBack({worker->getUid()});
}
