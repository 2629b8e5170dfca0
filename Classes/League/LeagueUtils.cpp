/*
 * Answers questions about the weekly and the egg rating from their settings and the player's
 * standing. Leagues are numbered from 1, the best first, and the same number finds a league's
 * entry in the settings. In each rating the player has one overall place that runs on through the
 * leagues: splitPlace cuts it into a league and a position there, and getStartRatingPosition gives
 * the offset that leads back. Nothing is kept between calls, so the answers follow the settings,
 * the user's data and the server time.
 */
#include "Classes/League/LeagueUtils.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Icons.h"
#include "Classes/League/EggsLeague/EggsLeagueIcon.h"
#include "Classes/League/RatingWeek.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/ErrorReport.h"
#include "NQ/Localization/Phrase.h"

#include <algorithm>
#include <utility>

using NQ::NQAmfCpp;

static NQAmfCpp settingsOf(LeagueType league, RatingType type) {
    const NQAmfCpp leagues = LeagueUtils::getRatingSettings(type).at("leagueSettings");
    const int number = static_cast<int>(league);
    // A number outside the list gives an undefined value, which callers such as getCurrentGroup
    // test for.
    return number >= 1 && number <= leagues.size() ? leagues[number - 1] : NQAmfCpp();
}

// The player's league and his place in it.
static std::pair<LeagueType, int> splitPlace(RatingType type) {
    const NQAmfCpp leagues = LeagueUtils::getRatingSettings(type).at("leagueSettings");
    int place = user().getLeagueData(type).place;
    // With 100 places in each league, place 130 is too big for the first, so 30 is left and the
    // second league takes it. Place 0, or one behind the last league, ends as None.
    for (int i = 0; place > 0 && i < leagues.size(); ++i) {
        const int places = leagues[i].at("groupUsersMax").intValue();
        if (place <= places) return {static_cast<LeagueType>(i + 1), place};
        place -= places;
    }
    return {LeagueType::None, 0};
}

static std::vector<int> artikulsOf(const NQAmfCpp& rewardEntry) {
    const NQAmfCpp& unlocked = rewardEntry.at("reward").at("artikulsUnlock");
    std::vector<int> ids;
    for (int i = 0; i < unlocked.size(); ++i) ids.push_back(unlocked[i].intValue());
    return ids;
}

NQAmfCpp LeagueUtils::getRatingSettings(RatingType type) {
    const DataHolder& data = *DataHolder::instance();
    if (type == RatingType::Week && data.ratingSettings) return *data.ratingSettings;
    if (type == RatingType::Eggs && data.ratingEggSettings) return *data.ratingEggSettings;
    return {};
}

// --- The calendar ---

int LeagueUtils::getStartCurrentRatingWeek(RatingType type) {
    if (type == RatingType::Eggs) return getRatingSettings(type).at("timeStart").intValue();
    return ratingWeekStart(serverTime(), user().getServerTimeZone());
}

int LeagueUtils::getStartNextRatingWeek(RatingType type) {
    return getStartCurrentRatingWeek(type) + kRatingWeek;
}

int LeagueUtils::getLockTimeRatingWeek(RatingType type) {
    const NQAmfCpp settings = getRatingSettings(type);
    if (settings.isUndef()) return 0;
    if (type == RatingType::Eggs) return settings.at("timeEnd").intValue();
    // Counting stops before the week is over: a setting of 3600 locks the table 3600 seconds ahead
    // of the next start.
    return getStartNextRatingWeek(type) - settings.at("ratingCountingStopBeforeEnd").intValue();
}

int LeagueUtils::getEggLeagueRemainTime() { return getLockTimeRatingWeek(RatingType::Eggs) - serverTime(); }

// --- Groups and places ---

int LeagueUtils::getCurrentGroup(LeagueType league, RatingType type) {
    const NQAmfCpp settings = settingsOf(league, type);
    if (settings.isUndef()) return 0;
    const int groups = settings.at("groupsMax").intValue();
    // Groups count from 1, so the remainder is raised by one: uid 1234567 with 100 groups is in
    // group 68.
    if (groups != 0) return user().getSelfUid() % groups + 1;
    reportErrorAt("LeagueUtils", 205, "getCurrentGroup", "groupMax == 0");
    return 0;
}

LeagueType LeagueUtils::getCurrentLeague(RatingType type) { return splitPlace(type).first; }

int LeagueUtils::getUserPlaceInLeague(RatingType type) {
    // Without settings the overall place can't be split, so it is given as it is.
    return getRatingSettings(type).isUndef() ? user().getLeagueData(type).place : splitPlace(type).second;
}

int LeagueUtils::getGroupUsersMax(LeagueType league, RatingType type) {
    return settingsOf(league, type).at("groupUsersMax").intValue();
}

int LeagueUtils::getStartRatingPosition(LeagueType league, RatingType type) {
    int places = 0;
    // With 100 places in each league this is 0 for the first, 100 for the second and 200 for the
    // third, so position 30 in the second is overall place 130.
    for (int better = 1; better < static_cast<int>(league); ++better)
        places += getGroupUsersMax(static_cast<LeagueType>(better), type);
    return places;
}

// --- Rewards ---

NQAmfCpp LeagueUtils::findLockedArtikulInRewards(int artikulId, RatingType type) {
    if (type != RatingType::Eggs) return {};
    const NQAmfCpp rewards = getRatingSettings(type).at("rewards");
    // The search runs backwards, so of several entries that unlock the item the last one in the
    // list is given.
    for (int i = rewards.size(); i-- > 0;) {
        if (std::ranges::count(artikulsOf(rewards[i]), artikulId) > 0) return rewards[i];
    }
    return {};
}

std::vector<int> LeagueUtils::getLockedArtikulsForPlace(int place, LeagueType league, RatingType type) {
    std::vector<int> ids;
    if (league == LeagueType::None || place < 1 || type != RatingType::Eggs) return ids;
    const NQAmfCpp rewards = getRatingSettings(type).at("rewards");
    for (int i = rewards.size(); i-- > 0;) {
        // Pairs compare by league first and by place only within the same league. An entry for
        // league 2, place 10 is won by (2, 10) and by (1, 50), but not by (2, 11).
        const std::pair worstToWin(rewards[i].at("league").intValue(), rewards[i].at("place").intValue());
        if (std::pair(static_cast<int>(league), place) > worstToWin) continue;
        for (const int id : artikulsOf(rewards[i])) ids.push_back(id);
    }
    return ids;
}

std::string LeagueUtils::getLastEggLeagueRewardKey() {
    return "LastEggLeagueRewardKey_" + std::to_string(user().getSelfUid());
}

// --- For the windows ---

std::string LeagueUtils::getLeagueLocalizeName(LeagueType league) {
    if (league == LeagueType::Gold) return phrase("league_gold");
    if (league == LeagueType::Silver) return phrase("league_silver");
    return league == LeagueType::Bronze ? phrase("league_bronze") : "";
}

engine::Sprite* LeagueUtils::getEggResourceSprite(engine::Node* parent) {
    const NQAmfCpp season = getRatingSettings(RatingType::Eggs);
    if (season.isUndef()) return nullptr;
    if (!DataHolder::instance()->resources) {
        reportErrorAt("LeagueUtils", 634, "getEggResourceSprite", "resources is NULL");
        return nullptr;
    }
    const int resourceId = season.at("resourceId").intValue();
    engine::Sprite* const egg = EggsLeagueIcon::create(addBatch(parent, "Icons"), resourceId);
    // Only this picture is shifted; the others stay where create put them.
    if (egg && resourceIcon(resourceId) == EggsLeagueIcon::kLyingEgg)
        placed(egg, at(byDevice(-8), byDevice(20)).anchor(0.5f, 0.5f));
    return egg;
}
