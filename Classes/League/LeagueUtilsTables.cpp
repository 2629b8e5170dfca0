// The tables of the player's groups: their download, and his own row in them.
#include "Classes/League/LeagueUtils.h"

#include "Classes/UserController/User.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "NQ/Curl/NQCurl.h"
#include "NQ/Listening.h"
#include "NQ/Localization/Phrase.h"
#include "NQ/NQSettings.h"
#include "NQ/ThreadManager/ThreadManager.h"

#include <algorithm>
#include <iterator>
#include <optional>

using NQ::NQAmfCpp;

static constexpr LeagueType kLeagues[] = {LeagueType::Gold, LeagueType::Silver, LeagueType::Bronze};
static constexpr double kDownloadSeconds = 8;

// Gives the best of them, with its league and its position there.
static std::optional<LeagueUserData> takeRowsOf(int uid, LeagueTables& tables) {
    // The map runs from the best league to the worst, so the first hit is the best one. Every
    // table is searched and loses its row, or the player would stand twice once he is put in
    // again. The position is counted anew before the erase, since insertions may have moved the
    // row after its download.
    std::optional<LeagueUserData> best;
    for (auto& [league, rows] : tables) {
        const auto row = std::ranges::find(rows, uid, &LeagueUserData::id);
        if (row == rows.end()) continue;
        row->league = league;
        row->position = static_cast<int>(row - rows.begin()) + 1;
        if (!best) best = *row;
        rows.erase(row);
    }
    return best;
}

// Up to the last one that has at least so many points.
static int countRowsAhead(const LeagueRows& rows, int points) {
    // It relies on rows sorted best first. With 70 points against 90, 70, 70 and 40 it passes the
    // 40 and stops at 3, so a newcomer stands behind those with equal points.
    int count = static_cast<int>(rows.size());
    while (count > 0 && rows[count - 1].rating < points) --count;
    return count;
}

// The row's position counts from 1 and may be at most one more than the number of rows. In a full
// table the last row falls out. Those behind the new row are renumbered: one downloaded as 4 and
// now at 5 gets the change "-1".
static void insertRow(LeagueRows& rows, const LeagueUserData& row, int places) {
    rows.insert(rows.begin() + (row.position - 1), row);
    if (std::ssize(rows) > places) rows.pop_back();
    for (int i = row.position; i < std::ssize(rows); ++i) {
        rows[i].position = i + 1;
        rows[i].change = std::to_string(rows[i].loadedPosition - rows[i].position);
    }
}

// --- The download ---

std::string LeagueUtils::getLeaguesAmfUrl(LeagueType league, RatingType type) {
    return NQ::NQSettings::instance()->stringForKey("CONTENT_URL") +
           formatString(
               type == RatingType::Week ? "shr/a/rating/%d/%d_%d.amf" : "shr/a/rating_egg/%d/%d_%d.amf",
               getStartCurrentRatingWeek(type), static_cast<int>(league), getCurrentGroup(league, type));
}

void LeagueUtils::loadLeagueAmfs(RatingType type) {
    // The count starts over before a task is added, since loadingAmfsResponce takes the third
    // answer as the end of this download.
    getVariables(type).resetLoadedAmfCount();
    getVariables(type).loading = true;
    for (const LeagueType league : kLeagues) loadLeaguesAmfs(league, type);
}

void LeagueUtils::loadLeaguesAmfs(LeagueType league, RatingType type) {
    const LeagueLoaderParams params{getLeaguesAmfUrl(league, type), league, type};
    ThreadManager::instance()->addTask(
        TaskCreate::create(this, &LeagueUtils::getDataFromServer, nullptr, params));
}

void LeagueUtils::getDataFromServer(Task* task, LeagueLoaderParams params) {
    NQ::Curl request(params.url);
    request.setMaxConnectTime(kDownloadSeconds);
    request.setMaxRequestTime(kDownloadSeconds);
    std::string body;
    NQAmfCpp file;
    // A decoding error makes the file undefined again, so that half-read data doesn't become rows.
    // The tables are not touched here but in the completion callback.
    if (request.perform(body) && file.decode(body.data(), static_cast<int>(body.size())) < 0) file.undef();
    task->addCompleteCallback(
        BoundCallCreator::create(this, &LeagueUtils::loadingAmfsResponce, file, params));
}

void LeagueUtils::loadingAmfsResponce(NQAmfCpp file, LeagueLoaderParams params) {
    LeagueVariablesData& variables = getVariables(params.rating);
    // A file that failed still counts as an answer below, so loading ends anyway. The flag lets a
    // later updateLeagueAmfs try again.
    if (file.isUndef()) variables.needsReload = true;
    LeagueRows& rows = variables.getLeaguesMap()[params.league];
    rows.clear();
    for (int i = 0; i < file.size(); ++i) rows.emplace_back(file[i], i + 1);
    callLeagueObservers(params.league, rows);

    if (variables.incLoadedAmfCount() != std::ssize(kLeagues)) return;
    callLeaguesObservers(variables.getLeaguesMap());
    variables.loading = false;
}

void LeagueUtils::callLeagueObservers(LeagueType league, const LeagueRows& rows) {
    ObserversContainer<LeagueProtocol>::notify(&LeagueProtocol::leagueDidUpdate, league, rows);
}

void LeagueUtils::callLeaguesObservers(const LeagueTables& tables) {
    ObserversContainer<LeagueProtocol>::notify(&LeagueProtocol::leaguesDidUpdate, tables);
}

// --- Rows ---

LeagueUserData LeagueUtils::createLeagueUserData(int uid, int rating, LeagueType) {
    LeagueUserData row;
    row.id = uid;
    // The league passed in has no effect. Callers that need another one than Friends set it
    // afterwards.
    row.league = LeagueType::Friends;
    row.rating = rating;
    if (const PersonalData* const person = user().getFriendByUid(std::to_string(uid))) {
        row.level = person->getLevel();
        row.name = person->getName();
    }
    return row;
}

int LeagueUtils::getPlaceCount(LeagueType league, RatingType type) {
    const LeagueTables& tables = getVariables(type).getLeaguesMap();
    int rows = 0;
    // Sums the tables from the worst league up to the given one. With 50 rows in Silver and 40 in
    // Bronze, a newcomer to Bronze gets 42 and one to Silver 92.
    for (auto table = tables.rbegin(); table != tables.rend(); ++table) {
        rows += static_cast<int>(table->second.size());
        if (table->first <= league) return rows + 2;
    }
    return 0;
}

const LeagueTables& LeagueUtils::updateLeaguesData(RatingType type) {
    LeagueTables& tables = getVariables(type).getLeaguesMap();
    const LeagueType league = getCurrentLeague(type);
    if (league == LeagueType::None) return tables;

    LeagueData& standing = user().getLeagueData(type);
    LeagueUserData own = createLeagueUserData(user().getSelfUid(), standing.value, league);
    own.change = standing.change;
    own.league = league;
    own.position = standing.serverPlace - getStartRatingPosition(league, type);
    // Starting from the server's place again keeps repeated calls from building on the place that
    // an earlier call worked out.
    standing.place = standing.serverPlace;

    // His rows go before the points are looked at, so a player without points is left with none.
    const std::optional<LeagueUserData> former = takeRowsOf(own.id, tables);
    if (own.rating <= 0) return tables;
    // A loadedPosition of 0 marks a row that insertOwnRow made in an earlier call. Its place was
    // only worked out here, so it is worked out anew.
    if (former && former->loadedPosition > 0 && former->rating == own.rating) {
        // The server knows who of those with equal points stands ahead.
        own.league = former->league;
        own.position = former->position;
        own.loadedPosition = former->loadedPosition;
        putOwnRow(own, type);
        return tables;
    }
    if (own.id > 0 && insertOwnRow(own, type)) return tables;
    if (former) {
        LeagueRows& gold = tables[LeagueType::Gold];
        gold.insert(gold.begin(), own);
    }
    return tables;
}

bool LeagueUtils::insertOwnRow(LeagueUserData own, RatingType type) {
    LeagueTables& tables = getVariables(type).getLeaguesMap();
    // Starts with his own league and climbs until one has a row with at least his points. Worse
    // leagues are passed over.
    const auto found = std::find_if(tables.rbegin(), tables.rend(), [&own](const auto& table) {
        return table.first <= own.league && countRowsAhead(table.second, own.rating) > 0;
    });
    if (found == tables.rend()) return false;

    own.league = found->first;
    own.position = countRowsAhead(found->second, own.rating) + 1;
    // Behind a full group he opens the next league instead: with 100 places in Gold and 100 rows
    // ahead of him, position 101 becomes position 1 in Silver.
    if (own.position > getGroupUsersMax(own.league, type)) {
        if (own.league == LeagueType::Bronze) return true; // he has dropped out
        own.league = static_cast<LeagueType>(static_cast<int>(own.league) + 1);
        own.position = 1;
    }
    putOwnRow(own, type);
    return true;
}

void LeagueUtils::putOwnRow(LeagueUserData own, RatingType type) {
    LeagueData& standing = user().getLeagueData(type);
    const int start = getStartRatingPosition(own.league, type);
    // Both positions are counted from the start of the new league. With a start of 100, going from
    // place 205 to position 98 gives 105 - 98, a change of "7", and place 198. A positive change
    // is a rise.
    const int oldPosition = standing.place != 0 ? standing.place - start : getPlaceCount(own.league, type);
    own.change = standing.change = std::to_string(oldPosition - own.position);
    standing.place = start + own.position;
    insertRow(getVariables(type).getLeaguesMap()[own.league], own, getGroupUsersMax(own.league, type));
}
