#pragma once

#include "Classes/League/LeagueData.h"

namespace NQ {
class NQAmfCpp;
}

// The results of leagues that the player has not seen yet.

// Lets the last one wait until he is free for it.
void awaitLeagueResult(RatingType type);
// The same for what the device remembers of it.
void renewLeagueResult(const NQ::NQAmfCpp& remembered);
// At once, as he asks for it.
void showLeagueResult(RatingType type);
