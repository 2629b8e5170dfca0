/*
 * Drives the controls that lie over the farm map: it shows money, level and experience, opens the
 * windows behind the buttons, answers the device keys and decides when the buttons are off.
 * updateUser swaps the elements of one farm for those of the next and then fills them with
 * numbers. Whether the buttons work hangs on a set of locks, fed by covering windows, the trip
 * home and outside callers; they come back when the last lock goes. Elements that the present farm
 * lacks are null, so the setters test for them first.
 */
#include "Classes/MainMap/MainMapInterface.h"

#include "Classes/Alerts/Alerts.h"
#include "Classes/Alerts/SilenceAlert.h"
#include "Classes/Bank/Bank.h"
#include "Classes/ConfirmClosingGame/ConfirmClosingGame.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/Friends.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/HintButton/PhraseHint.h"
#include "Classes/LevelUp/LevelUp.h"
#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/MainMap/DayNightTimer.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/Minigames/Fortune/FortuneWindow.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/NewSettings/NewSettings.h"
#include "Classes/Orders/OrdersBoard.h"
#include "Classes/Shop/Shop.h"
#include "Classes/SocialNetwork/AuthorizationWindow.h"
#include "Classes/SocialNetwork/AuthorizationWindowChoice.h"
#include "Classes/SocialNetwork/KestroAuthViewController.h"
#include "Classes/Tutorial/LessonWindows.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/User.h"
#include "Classes/UserInfo/UserInfo.h"
#include "EngineExtensions/ProgressBar/ProgressBar.h"
#include "EngineExtensions/Windows/WindowManager/IsOpen.h"
#include "NQ/ErrorReport.h"
#include "NQ/Text.h"

#include <algorithm>

// Lets the touch or the frame that is under way end first.
static constexpr float kMoment = 0.1f;

static WindowManager& windows() { return *WindowManager::instance(); }

// Builds only what stands on every farm. Until the first updateUser the pointers to the farm's own
// elements are null, and setExp, setLevel and updateBadge return without doing anything.
MainMapInterface::MainMapInterface() {
    addFixedElements();
    callLater(kMoment, this, &MainMapInterface::changeBCPriority);
    Observer<NQGSProtocol>::add(this);
    windows().addDelegate(this);
}

void MainMapInterface::updateUser(int /*uid*/) {
    // Has to come before the new elements are added: both kinds of farm use the same list and the
    // same levelLabel_, so a later removal would take the new ones down as well.
    removeFarmElements();
    resourceBars_.forgetFlyingGoods();
    if (user().getIsUserFarm()) {
        addExpBar();
        addShopButton();
        setExp(user().getExp());
        updateShopBadge();
    } else {
        addOwnerPlate();
        addGoHomeButton();
    }
    // Serves both branches, since each has just pointed levelLabel_ at a label of its own: on the
    // star at home, on the owner's plate during a visit.
    setLevel(user().getLevel());
    // Cancelling first keeps a single check per second running, however many farms are loaded one
    // after another.
    stopDayNightTimer();
    startDayNightTimer();
    // Releases the lock that goHome took. If there is none, nothing is erased, but the buttons are
    // still switched on when no other lock is left.
    setLockMapInteface(friendsButton_, false);
}

// --- Counters ---

void MainMapInterface::updateMoney(int gold, int brilliants) {
    gold_.show(gold);
    brilliants_.show(brilliants);
}

void MainMapInterface::updateExp(int exp) {
    if (user().getIsUserFarm()) setExp(exp);
}

void MainMapInterface::updateLevel(int level) {
    // On a visit levelLabel_ belongs to the owner's plate, so a level reported meanwhile must not
    // be written into it.
    if (user().getIsUserFarm()) setLevel(level);
}

// Shows progress within the level, with both numbers counted from base. With a base of 100 and the
// next threshold at 250, 160 points give the text 60/150 and a bar filled to 0.4. On a visit there
// is no bar and nothing happens.
void MainMapInterface::setExp(int exp) {
    if (!expBar_) return;
    const DataHolder& data = *DataHolder::instance();
    const int base = data.getExpForPrevLevel(-1);
    const int earned = exp - base;
    const int needed = data.getExpForNextLevel(exp) - base;
    // At the top level nothing is left to reach, and it shows all that he has earned.
    const bool isTopLevel = needed <= 0;
    // The casts prevent a division in whole numbers, which would leave the bar at 0 until the
    // level is complete. A needed of 0 never gets as far as the division.
    expBar_->setValue(isTopLevel ? 1 : static_cast<float>(earned) / static_cast<float>(needed));
    expLabel_->setString(isTopLevel ? formatHugeNumber(exp)
                                    : std::to_string(earned) + "/" + std::to_string(needed));
}

void MainMapInterface::setLevel(int level) {
    if (levelLabel_) levelLabel_->setString(std::to_string(level));
}

// Adds up what is new in all five tabs. On a visit the label and the badge are null, and the sum
// is shown nowhere.
void MainMapInterface::updateShopBadge() {
    int count = 0;
    for (const char* const tab : {"beds", "animals", "manufactures", "trees", "decorations"})
        count += Shop::countNew(tab);
    updateBadge(count, shopBadgeLabel_, shopBadge_);
}

// Does nothing unless both nodes are there. At 0 it hides them and empties the text too, so no old
// number is left behind.
void MainMapInterface::updateBadge(int count, HtmlLabel* label, Node* badge) {
    if (!label || !badge) return;
    badge->setVisible(count > 0);
    label->setVisible(count > 0);
    label->setString(count > 0 ? std::to_string(count) : "");
}

void MainMapInterface::onLevelUp(int level, const std::map<int, int>& money,
                                 const std::map<int, int>& goods) {
    auto* const window = new LevelUp;
    window->initLevelUp(level, money, goods);
    windows().addWindow(window);
    updateShopBadge();
    // The egg league button needs a minimum level, so a new level may be what it was waiting for.
    // Once it is there, the question is not asked again.
    if (!eggLeagueButton_) GameLogic::instance()->checkLeaguesOnLevelUp();
}

// --- Day and night ---

void MainMapInterface::startDayNightTimer() { callEvery(1, dayNightTimer_, &DayNightTimer::checkTime); }

void MainMapInterface::stopDayNightTimer() { cancelCalls(dayNightTimer_, &DayNightTimer::checkTime); }

// The hint names what comes next: at night it speaks of the day, by day of the night.
void MainMapInterface::checkDayNightHint() {
    dayNightHint_->changeText(user().getIsNight() ? "day_is_close" : "night_is_close", false);
}

// --- The lock and the windows above ---

void MainMapInterface::setLockMapInteface(const Node* node, bool lock) {
    // A lock is known by its node: locking twice with the same node counts once, and one release
    // undoes it. If A and B both lock, releasing A leaves the buttons off, and only releasing B,
    // which empties the set, switches them on.
    if (lock) {
        if (locks_.insert(node).second) Window::disableButtons();
        return;
    }
    locks_.erase(node);
    if (locks_.empty()) Window::enableButtons();
}

bool MainMapInterface::isPanelOpen() { return Shop::existing() || Friends::existing(); }

// A window with buttons in use may have a panel over part of it, so each panel is asked about the
// point. With no panel present, every point is free.
bool MainMapInterface::showsButtonsAt(engine::Point point) const {
    if (Friends::existing() && Friends::existing()->covers(point)) return false;
    return !Shop::existing() || !Shop::existing()->covers(point);
}

// Ends what was going on at the map before another window covers it. A panel is compared with the
// new window so that the shop or the friends do not close themselves while they are being added.
bool MainMapInterface::addingNewWindow(Window* window) {
    if (SowingFan* const fan = SowingFan::existing()) fan->hideSowingFan();
    if (MainMap* const map = MainMap::existing()) map->clearLastTouch();
    if (Shop* const shop = Shop::existing(); shop && shop != window) shop->onClose(nullptr);
    if (Friends* const friends = Friends::existing(); friends && friends != window) friends->onClose(nullptr);
    return true;
}

void MainMapInterface::disableButtons() {
    // The shop and the friends leave the farm's buttons in use, so no lock is taken while one of
    // them exists. The lock goes under this window's own pointer and leaves those of other nodes
    // alone.
    if (!isPanelOpen()) setLockMapInteface(this, true);
}

void MainMapInterface::enableButtons() {
    // One that has left the stack may exist a little longer.
    if (!isOpen<Shop>() && !isOpen<Friends>()) setLockMapInteface(this, false);
    // Returning here during a lesson releases the lock, but does not count towards the
    // advertisement.
    if (isLessonOpen()) return;
    ++activations_;
    tryToShowBanner();
}

// --- Keys ---

// What lies above it can be left, such as the list of promo codes that it opens.
static bool isLevelUpInFront() { return dynamic_cast<LevelUp*>(windows().lastStackWindow()) != nullptr; }

// While one of these is open, the back key is swallowed. The wheel of fortune matters only when it
// is not idle, and isOpen is asked first, before its pointer is used.
static bool isUnclosableWindowOpen() {
    return isOpen<AuthorizationWindow>() || isOpen<Alerts>() || isOpen<SilenceAlert>() ||
           isLevelUpInFront() || (isOpen<FortuneWindow>() && !FortuneWindow::existing()->isIdleState()) ||
           isOpen<LoadingScreen>();
}

// The windows of a login lie over the loading screen, which would keep the key from them. Null without one,
// and below an alert.
static Window* topLoginWindow() {
    // Either login window is enough, but what comes back is the topmost active window, which need
    // not be one of the two. That is why the caller compares it with itself.
    const bool isLogin = KestroAuthViewController::existing() || AuthorizationWindowChoice::existing();
    return isLogin && !isOpen<Alerts>() ? windows().lastActiveWindow() : nullptr;
}

// A lifted object has lost its fan to a window that has come and gone, or comes out of the shop in the
// player's hand, where it stays. Gives whether there is one.
static bool putDownLiftedObject() {
    // An object still being carried stays in hand, any other is settled on the map. Both give
    // true, so the key press has been used up and does not lead to the question about leaving.
    MainMap* const map = MainMap::existing();
    if (!map || !map->getCurSessionMovingObject()) return false;
    if (!map->isCarrying()) map->settleMovingObject();
    return true;
}

// It hears the key before all windows above it.
bool MainMapInterface::onBackKey() {
    // Must stand before the test for unclosable windows, which the loading screen under a login
    // would meet, so that the key would be swallowed. Without the comparison with this, the method
    // could call itself endlessly.
    if (Window* const login = topLoginWindow(); login && login != this) {
        login->onBackKey();
        return true;
    }
    if (isUnclosableWindowOpen()) return true;
    const bool isFarmAlone = !isPanelOpen() && !SowingFan::existing() && !GrowProgress::existing();
    // putDownLiftedObject acts on the map, so it is asked last, when the farm is alone and its
    // buttons are active. With an object lifted, the key deals with that and no question appears.
    if (isFarmAlone && buttonsController->getIsActive() && !putDownLiftedObject())
        windows().addWindow(ConfirmClosingGame::instance());
    return false;
}

void MainMapInterface::onMenuKey() {
    if (ServerConnection::instance()->getIsConnectedToTovan() && !TutorialManager::isRunning())
        openSettings(nullptr);
}

// --- Buttons ---

void MainMapInterface::openSettings(Node*) { windows().addWindow(NewSettings::instance()); }

void MainMapInterface::onBankGold(Node*) { Bank::showBankGold(); }

void MainMapInterface::onBankBrill(Node*) { Bank::showBankBrill(); }

void MainMapInterface::openUserInfo(Node*) { windows().addWindow(UserInfo::instance()); }

void MainMapInterface::openFriends(Node*) {
    // friendsPanelClosed undoes both changes. If the panel went away without that call, the hint
    // would stay hidden and the discounts button dead.
    dayNightHint_->setVisible(false);
    discountsButton_->setIsEnabled(false);
    windows().addWindow(Friends::instance());
}

void MainMapInterface::friendsPanelClosed() {
    // The hint follows the countdown that it explains, instead of being shown in any case.
    dayNightHint_->setVisible(dayNightTimer_->isVisible());
    discountsButton_->setIsEnabled(true);
}

void MainMapInterface::openShop(Node*) {
    // If the player was quicker, a second one would come up under the next thing that he drags out.
    cancelCalls(this, &MainMapInterface::shopGuard);
    windows().addWindow(Shop::instance());
}

// Asks again every tenth of a second: shopGuard does nothing while a shop exists or any lock is
// held, and openShop ends the calls once it gets through. Cancelling first avoids two sets of
// calls.
void MainMapInterface::forceShop() {
    cancelCalls(this, &MainMapInterface::shopGuard);
    callEvery(kMoment, this, &MainMapInterface::shopGuard);
}

void MainMapInterface::shopGuard() {
    // Nor above a question: what he takes out of it could not be put on the map.
    if (!Shop::existing() && !getLockMapInterface()) openShop(nullptr);
}

void MainMapInterface::openOrdersBoard(Node*) { OrdersBoard::show(); }

// --- On a visit ---

void MainMapInterface::followNeighbour(Node*) {
    PersonalData* const owner = user().getCurrentPersData();
    if (!owner) return reportError("Fail following neighbour: persData is NULL");
    // tell places its text by the plate, so without one not even a refusal could be shown.
    if (!ownerPlate_) return reportError("Fail following neighbour: xpButton is NULL");

    const auto tell = [this](const std::string& text) {
        const float plateY = DropController::coordFromWindowNode(ownerPlate_).y;
        // The text stands 1.1 plate heights under the plate's own position: with the plate at 300
        // and 100 high, at 190.
        const engine::Point below{0, plateY - 1.1f * static_cast<float>(ownerPlate_->getHeight())};
        MapMessageController::instance()->showOneInTime(text, below, MessageNeighbour, false);
    };
    const int limit = settingIn(&DataHolder::settings, "maxFollows");
    const bool follow = !owner->isFollowed();
    // The limit holds back only new follows. With a limit of 50 and 50 farms followed, another is
    // refused before anything is sent, while unfollowing still works.
    if (follow && user().getFollowedCount() >= limit) return tell(phrase("follow_limit", limit));

    const int uid = user().getUid();
    ServerConnection& server = *ServerConnection::instance();
    follow ? server.followUser(uid) : server.unfollowUser(uid);
    // Must be set before updateUser below, which builds the plate anew and picks its picture by
    // this flag.
    owner->setFollowed(follow);
    tell(phrase(follow ? "follow_farm" : "unfollow_farm"));
    updateUser(uid);
}

void MainMapInterface::goHome(Node*) {
    // The friends button is only the key of this lock. updateUser has to name the same node, or
    // the lock would stay in the set and the buttons off.
    setLockMapInteface(friendsButton_, true); // until updateUser
    if (TutorialManager::isRunning()) TutorialManager::instance()->onReturnToFarm();
    callLater(kMoment, this, &MainMapInterface::loadSelfFarm);
}

void MainMapInterface::loadSelfFarm() { GameLogic::instance()->reloadUserFarm(); }
