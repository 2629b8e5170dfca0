/*
 * Runs one countdown for each rating and tells the observers of that rating the seconds left. run
 * restarts the countdown from the present lock time; updateTime then recomputes what is left on
 * each call, so a late call does not make it drift.
 */
#include "Classes/League/LeagueTimer.h"

#include "Classes/League/LeagueUtils.h"
#include "Classes/UserController/ServerTime.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/Listening.h"

void LeagueTimer::run(RatingType type) {
    // They live as long as the process, like the manager of their calls.
    static LeagueTimer* const timers[] = {new LeagueTimer(RatingType::Week),
                                          new LeagueTimer(RatingType::Eggs)};
    // The enum's value is the index, so the order above must follow RatingType.
    LeagueTimer* const timer = timers[static_cast<int>(type)];
    // Without this a second run would add another call each second.
    timer->stop();
    timer->lockTime_ = LeagueUtils::getLockTimeRatingWeek(type);
    callEvery(1, timer, &LeagueTimer::updateTime);
    // Observers get a first value at once.
    timer->updateTime();
}

void LeagueTimer::updateTime() {
    const int left = secondsUntil(lockTime_);
    LeagueUtils::instance()->getVariables(type_).countingStopped = left <= 0;
    if (left > 0) return callObservers(&LeagueTimerProtocol::updateTime, left);
    // Comes before the observers are told, so that one of them can call run again without its new
    // countdown being cancelled here.
    stop();
    callObservers(&LeagueTimerProtocol::updateTime, 0);
    callObservers(&LeagueTimerProtocol::timerDidStop, 0);
}

void LeagueTimer::stop() { cancelCalls(this); }

void LeagueTimer::callObservers(LeagueTimerProtocol::Message message, int secondsLeft) const {
    ObserversContainer<LeagueTimerProtocol>::notify(&LeagueTimerProtocol::hear, message, secondsLeft, type_);
}
