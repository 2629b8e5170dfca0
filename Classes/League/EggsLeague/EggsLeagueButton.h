#pragma once

#include "Classes/League/LeagueTimer.h"
#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "NQ/Listening.h"

class Batch;
class HtmlLabel;

// The golden egg on the heads-up interface, with the time that the season still has.
class EggsLeagueButton : public ScaleButton, public LeagueTimerProtocol {
public:
    static EggsLeagueButton* create(Batch* batch, int resourceId);

    void updateTime(int seconds, const RatingType& type) override;

private:
    EggsLeagueButton() : LeagueTimerProtocol(RatingType::Eggs) {}
    void initialize(Batch* batch, int resourceId);
    void hideTimeLabel();
    // The season goes on for a day after its countdown.
    void checkSeason(float);

    HtmlLabel* timeLabel_ = nullptr;
    engine::Sprite* timePlate_ = nullptr;
    Listening<LeagueTimerProtocol> listening_{this};
};
