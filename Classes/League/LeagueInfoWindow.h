#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/League/LeagueData.h"
#include "NQ/NQSingleton.h"

// The rules of a rating, and the prizes of the egg season.
class LeagueInfoWindow : public HeaderWindow, public NQSingleton<LeagueInfoWindow> {
public:
    void initialization(RatingType type);

private:
    engine::Sprite* makeFramedEgg();
};
