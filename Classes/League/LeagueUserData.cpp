/*
 * Fills a table row in one of two ways: from a downloaded entry, or as a caption that only names a
 * league.
 */
#include "Classes/League/LeagueUserData.h"

#include "NQ/Localization/Phrase.h"

LeagueUserData::LeagueUserData(const NQ::NQAmfCpp& entry, int index)
    : change(entry.at("change").toStr()), id(entry.at("id").intValue()),
      league(static_cast<LeagueType>(entry.at("league").intValue())), level(entry.at("level").intValue()),
      name(entry.at("name").toStr()), rating(entry.at("rating").intValue()), position(index),
      loadedPosition(index) {}

// A league other than these four leaves the caption empty. The id stays 0, as the row stands for
// no player.
LeagueUserData::LeagueUserData(LeagueType named) {
    if (named == LeagueType::Gold) caption = phrase("league_name_gold");
    if (named == LeagueType::Silver) caption = phrase("league_name_silver");
    if (named == LeagueType::Bronze) caption = phrase("league_name_bronze");
    if (named == LeagueType::Friends) caption = phrase("rating_friends");
}
