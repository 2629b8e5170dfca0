/*
 * Computes when a round starts, stops counting and ends, from the settings and a time alone: weeks
 * follow the league's week, egg seasons repeat after a fixed period.
 */
#include "server/rules/RatingCalendar.h"

#include "Classes/League/RatingWeek.h"
#include "server/rules/Calendar.h"

namespace server {

static int lengthOfSeason(const Value& settings) {
    return settings.at("timeEnd").intValue() - settings.at("timeStart").intValue();
}

const char* settingsNameOf(Rating rating) {
    return rating == Rating::Week ? "ratingSettings" : "ratingEggSettings";
}

Round roundFrom(Rating rating, const Value& settings, int start) {
    if (rating == Rating::Eggs)
        return {start, start + lengthOfSeason(settings), start + lengthOfSeason(settings)};
    // For the client midnight itself still belongs to the old week.
    return {start, start + kRatingWeek - settings.at("ratingCountingStopBeforeEnd").intValue(),
            start + kRatingWeek + 1};
}

Round roundAt(Rating rating, const Value& settings, int time) {
    if (rating == Rating::Week) return roundFrom(rating, settings, ratingWeekStart(time));
    const int first = settings.at("timeStart").intValue();
    const int period = settings.at("repeatsAfter").intValue();
    const int sinceFirstIsOver = time - (first + lengthOfSeason(settings) + kDay);
    // Take a season of 10 days every 30, from day 0. With its day of showing it is over on day 11;
    // then past is 0 / 30 + 1 = 1, and the round from day 30 is given. Without a period the first
    // season stays for good.
    const int past = sinceFirstIsOver < 0 || period <= 0 ? 0 : sinceFirstIsOver / period + 1;
    return roundFrom(rating, settings, first + past * period);
}

}
