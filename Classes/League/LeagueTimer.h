#pragma once

#include "Classes/League/LeagueData.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/Accessors.h"

// Hears the timer of one rating.
class LeagueTimerProtocol {
public:
    explicit LeagueTimerProtocol(RatingType type = RatingType::Week) : ratingType_(type) {}
    ACCESSORS(RatingType, RatingType, ratingType_)
    virtual ~LeagueTimerProtocol() = default;

    // Once a second, and with 0 at the end.
    virtual void updateTime(int /*secondsLeft*/, const RatingType&) {}
    virtual void timerDidStop(int /*secondsLeft*/, const RatingType&) {}

private:
    friend class LeagueTimer;
    using Message = void (LeagueTimerProtocol::*)(int, const RatingType&);
    void hear(Message message, int secondsLeft, RatingType type) {
        if (type == getRatingType()) (this->*message)(secondsLeft, type);
    }

    RatingType ratingType_;
};

// Counts down to the moment when a rating's week is locked, and then stops its counting.
class LeagueTimer : public CallerProtocol {
public:
    // For the present week. Whatever the rating's timer was counting down to no longer holds.
    static void run(RatingType type);

private:
    explicit LeagueTimer(RatingType type) : type_(type) {}
    void updateTime();
    void stop();
    void callObservers(LeagueTimerProtocol::Message message, int secondsLeft) const;

    const RatingType type_;
    int lockTime_ = 0;
};
