/*
 * Copies the player's standing out of records, where the last change of place is optional and the
 * other fields are read on each update.
 */
#include "Classes/League/LeagueData.h"

#include <cstdint>

LeagueLastUpdate::LeagueLastUpdate(const NQ::NQAmfCpp& record)
    : place(record.at("place").intValue()), serverPlace(place), seen(record.at("seen").intValue() != 0),
      change(record.at("change").toStr()) {}

void LeagueData::update(const NQ::NQAmfCpp& record) {
    // The qualified assignment replaces just the base part.
    if (record.isSet("lastUpdate")) LeagueLastUpdate::operator=(LeagueLastUpdate(record.at("lastUpdate")));
    startTime = record.at("startTime").intValue();
    nextNotify = record.at("nextNotify").intValue();
    value = record.at("value").intValue();
}

// Adding in 64 bits keeps the sum itself from overflowing an int.
void LeagueData::addValue(int points) { value = static_cast<int>(std::int64_t{value} + points); }
