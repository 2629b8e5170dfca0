/*
 * Lets things that come by themselves, such as rewards, offers or the change of day, appear one at
 * a time when the player is free. await puts them into waiting_, sorted by their place in kTable,
 * and letNextCome looks through that list again and again until it is empty. A window opened by
 * the one that comes is noted through the WindowManager's delegate calls and holds back the rest
 * while it is open. A promise is remembered until its window is closed by the player, and is
 * renewed if the window was swept away.
 */
#include "Classes/Occasions/Occasions.h"

#include "Classes/Alerts/Alerts.h"
#include "Classes/Alerts/SilenceAlert.h"
#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/Minigames/Fortune/FortuneWindow.h"
#include "Classes/Minigames/MinigameBase.h"
#include "Classes/Occasions/DayNightHold.h"
#include "Classes/Tutorial/LessonWindows.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Windows/WindowManager/IsOpen.h"

#include <algorithm>
#include <utility>

// How often those that wait look whether they may come.
static constexpr float kMoment = 0.1f;

// What the player may be busy with.
enum Business : unsigned {
    // One bit each, so that presentBusiness can join what is going on and compare it with waitsFor
    // in a single step.
    Lesson = 1 << 0,
    NextLesson = 1 << 1, // it begins as soon as its guest or car arrives, and closes all windows
    Minigame = 1 << 2,
    Visit = 1 << 3,
    OtherWindow = 1 << 4,
    Thimbles = 1 << 5, // also between two games
    HeldDay = 1 << 6,
    TutorsArrow = 1 << 7, // also after its lesson
    Tools = 1 << 8,       // the ring of them around what he has tapped
};

// Who stands further up goes first. All of them wait for a farm that loads, for an alert, for an answer of
// the server that the player waits for, for the window of the last one, and for a finger that holds
// something.
static constexpr struct {
    Occasion occasion;
    // Gift waits for a minigame alone, so it may come during a visit or above another window.
    unsigned waitsFor;
    // He must have been free for so many moments. Between two windows he may be in the middle of something.
    int patience = 1;
} kTable[] = {
    {Occasion::LevelUp, Minigame | Visit | OtherWindow},
    {Occasion::HelpLesson, Lesson | Minigame | Visit | OtherWindow | Thimbles},
    {Occasion::Gift, Minigame},
    {Occasion::LeagueResult, Lesson | NextLesson | Minigame | Visit | OtherWindow | Thimbles},
    {Occasion::TrainReward, Lesson | NextLesson | Minigame | Visit | OtherWindow | Thimbles},
    {Occasion::FactoryStop, Lesson | NextLesson | Minigame | Visit | OtherWindow | Thimbles},
    {Occasion::WallPost, Lesson | NextLesson | Minigame | OtherWindow | Thimbles | TutorsArrow | Tools, 30},
    {Occasion::Rating, Lesson | NextLesson | Minigame | Visit | OtherWindow | Thimbles},
    {Occasion::Sale, Lesson | NextLesson | Minigame | OtherWindow | Thimbles},
    {Occasion::Advertisement, Lesson | NextLesson | Minigame | OtherWindow | Thimbles},
    {Occasion::NightLesson, Lesson | Minigame | Visit | OtherWindow | Thimbles | HeldDay},
    {Occasion::DayChange, Lesson | Minigame | OtherWindow | Thimbles | HeldDay},
};

// Gives a pointer into kTable, and comparing two such pointers compares their ranks. An occasion
// must have a row there, since callers use the result unchecked.
static const auto* rowOf(Occasion occasion) {
    return std::ranges::find(kTable, occasion, [](const auto& row) { return row.occasion; });
}

static bool isFarmAway() {
    const MapController* const map = MapController::existing();
    return (map && map->getIsGameLoading()) || isOpen<LoadingScreen>() || isOpen<Alerts>() ||
           isOpen<SilenceAlert>();
}

// A lesson is due before it runs, while its guest or car is still to be presented.
static bool isLessonDue() {
    const TutorialManager* const tutorial = TutorialManager::existing();
    return tutorial && (tutorial->needPresentGuest() || tutorial->needPresentCar());
}

// What the player has opened, be it above a lesson.
static bool isOtherWindowOpen() {
    const Window* const top = WindowManager::instance()->lastStackWindow();
    // The map's interface, the thimbles and the lessons' windows do not count here; the last two
    // have bits of their own.
    return top && top != MainMapInterface::existing() && top != FortuneWindow::existing() &&
           !isLessonWindow(*top);
}

// A tool over the beds, or what is carried over the farm.
static bool isFingerBusy() {
    return SowingFan::isToolDragged() || (MainMap::existing() && MainMap::existing()->isCarrying());
}

static unsigned presentBusiness() {
    const FortuneWindow* const thimbles = FortuneWindow::existing();
    // Thimbles count as a minigame while a try is under way. Between tries their window sets the
    // Thimbles bit alone.
    const bool isPlaying = MinigameBase::isAnyOpen() || (thimbles && thimbles->isTryUnderWay());
    const std::pair<Business, bool> all[] = {
        {Lesson, TutorialManager::isRunning() || isLessonOpen()},
        {NextLesson, isLessonDue()},
        {Minigame, isPlaying},
        {Visit, !user().getIsUserFarm()},
        {OtherWindow, isOtherWindowOpen()},
        {Thimbles, thimbles != nullptr},
        {HeldDay, DayNightHold::isAny()},
        {TutorsArrow, TutorialManager::isPointing()},
        {Tools, SowingFan::existing() != nullptr},
    };
    unsigned business = 0;
    // On a visit with the tools open this gives 8 + 256 = 264. Sale has neither bit in its row and
    // may come; WallPost has Tools and must wait.
    for (const auto& [kind, isPresent] : all)
        if (isPresent) business |= kind;
    return business;
}

Occasions::Occasions() { WindowManager::instance()->addDelegate(this); }

bool Occasions::isWindowOpen() const {
    return WindowManager::instance()->containsWindow(latestWindow_.get());
}

bool Occasions::mayCome(Occasion occasion) const {
    // These hold back every occasion; the row decides about the rest.
    if (isFarmAway() || LoadingCircle::existing() || isWindowOpen() || isFingerBusy()) return false;
    return (presentBusiness() & rowOf(occasion)->waitsFor) == 0;
}

// --- Waiting ---

void Occasions::await(Occasion occasion, std::function<void()> come) {
    // The player's id is kept because another one may be playing when the turn comes.
    add({occasion, std::move(come), user().getSelfUid(), std::nullopt});
}

void Occasions::await(const Promise& promise, std::function<void()> come) {
    // Remembered before it waits, so the promise is still known if the waiting is cut short by
    // suspendPromises.
    promises::remember(promise);
    add({promise.occasion, std::move(come), user().getSelfUid(), promise});
}

void Occasions::add(Waiting waiting) {
    // Finds the place behind all entries of the same or a higher rank, so equal occasions come in
    // the order in which they were added. LevelUp goes before a waiting Gift, and a second Sale
    // behind the first.
    const auto place = std::ranges::upper_bound(waiting_, rowOf(waiting.occasion), {},
                                                [](const Waiting& other) { return rowOf(other.occasion); });
    waiting_.insert(place, std::move(waiting));
    letCome();
}

bool Occasions::isAwaited(Occasion occasion) const {
    return std::ranges::find(waiting_, occasion, &Waiting::occasion) != waiting_.end();
}

// --- Coming ---

void Occasions::letCome() { lookAfter(0); }

void Occasions::lookAfter(float seconds) {
    // Leaves one pending look at most: a new arrival replaces the planned look with an immediate
    // one.
    cancelCalls(this);
    callLater(seconds, this, &Occasions::letNextCome);
}

void Occasions::letNextCome() {
    const auto isOfAnotherPlayer = [](const Waiting& waiting) {
        return waiting.playerUid != user().getSelfUid();
    };
    std::erase_if(waiting_, isOfAnotherPlayer);
    for (Waiting& waiting : waiting_)
        waiting.freeMoments = mayCome(waiting.occasion) ? waiting.freeMoments + 1 : 0;
    // Takes the first that is free, not the first that has waited long enough. A WallPost at 5 of
    // its 30 moments thus holds back a Sale that could come now.
    const auto next =
        std::ranges::find_if(waiting_, [](const Waiting& waiting) { return waiting.freeMoments > 0; });
    if (next != waiting_.end() && next->freeMoments >= rowOf(next->occasion)->patience) {
        // Taken out of the list before it is called, since it may await something else, and the
        // insertion would invalidate the iterator.
        const Waiting coming = std::move(*next);
        waiting_.erase(next);
        // Cleared so that, if nothing opens, no earlier window is mistaken for this one's.
        latestWindow_ = nullptr;
        latestPromise_ = coming.promise;
        // While this is set, addingNewWindow ties new windows to what is coming.
        isComing_ = true;
        coming.come();
        isComing_ = false;
        // If no window came, or it is closed already, the promise is fulfilled now. Otherwise
        // removingWindow settles it.
        if (!isWindowOpen()) endWith(latestWindow_.get());
    }
    if (!waiting_.empty()) lookAfter(kMoment);
}

bool Occasions::addingNewWindow(Window* window) {
    if (!isComing_) return true;
    // If several windows open in one go, the last is the one to wait for.
    latestWindow_ = window;
    if (auto* const farmWindow = dynamic_cast<FarmWindow*>(window)) farmWindow->comesByItself = true;
    return true;
}

// --- Promises ---

void Occasions::suspendPromises() {
    // Takes them out of the waiting list but leaves them remembered, for renewPromises to bring
    // back.
    std::erase_if(waiting_, [](const Waiting& waiting) { return waiting.promise.has_value(); });
}

void Occasions::renewPromises() {
    for (const Promise& promise : promises::remembered()) {
        // Its window is open at this moment, and renewing it would bring the same thing twice.
        if (isWindowOpen() && latestPromise_ == promise) continue;
        // Forgotten first, so that this cannot wipe out what the renewal may remember.
        promises::forget(promise);
        promises::renew(promise);
    }
}

void Occasions::endWith(const Window* window) {
    if (window != latestWindow_.get() || !latestPromise_) return;
    // Cleared in the same step, so a second call for the same window does nothing.
    promises::forget(*std::exchange(latestPromise_, std::nullopt));
}

// And not swept away.
static bool isClosedByPlayer(const Window* window) {
    const auto* const farmWindow = dynamic_cast<const FarmWindow*>(window);
    // A window of another class cannot tell how it was closed and counts as closed by the player.
    return !farmWindow || farmWindow->getIsClosing() || farmWindow->getIsClosed();
}

bool Occasions::removingWindow(Window* window) {
    // Other windows, and those that came without a promise, need nothing here.
    if (window != latestWindow_.get() || !latestPromise_) return true;
    if (isClosedByPlayer(window)) {
        endWith(window);
    } else {
        // The window was swept away before the player had done with it, so what was promised has
        // to come again.
        promises::renew(*std::exchange(latestPromise_, std::nullopt));
    }
    return true;
}
