/*
 * Keeps a league's result until its reward window can open. The result and its pending flag live
 * in the variables of LeagueUtils, one set for each rating, and promiseOf builds the matching
 * promise from them.
 */
#include "Classes/League/LeagueResults.h"

#include "Classes/League/EggsLeague/EggsLeagueRewardWindow.h"
#include "Classes/League/LeagueRewardWindow.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/Occasions/Occasions.h"

using NQ::NQAmfCpp;

static LeagueVariablesData& leagueOf(RatingType type) { return LeagueUtils::instance()->getVariables(type); }

static Promise promiseOf(RatingType type) {
    return {Occasion::LeagueResult,
            NQAmfCpp::Members{{"type", static_cast<int>(type)}, {"result", leagueOf(type).result}}};
}

static void openRewardWindow(RatingType type) {
    // Cleared before the window opens, so that a waiting callback finds nothing left to show.
    leagueOf(type).resultPending = false;
    if (type == RatingType::Eggs) {
        EggsLeagueRewardWindow::show(leagueOf(type).result);
    } else {
        LeagueRewardWindow::show(leagueOf(type).result);
    }
}

void awaitLeagueResult(RatingType type) {
    Occasions::instance()->await(promiseOf(type), [type] {
        // The flag is read when the occasion comes and not when the wait begins, as the result may
        // have been shown meanwhile.
        if (leagueOf(type).resultPending) openRewardWindow(type);
    });
}

void renewLeagueResult(const NQAmfCpp& remembered) {
    const auto type = static_cast<RatingType>(remembered.at("type").intValue());
    // Must be stored before the wait starts, because promiseOf puts the result into the promise.
    leagueOf(type).result = remembered.at("result");
    leagueOf(type).resultPending = true;
    awaitLeagueResult(type);
}

void showLeagueResult(RatingType type) {
    promises::forget(promiseOf(type));
    openRewardWindow(type);
}
