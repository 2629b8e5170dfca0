/*
 * Answers what a place earns and how far a score reaches, by plain calculation on the template's
 * own data.
 */
#include "Classes/GlobalEvent/GlobalEventDescription.h"

#include <iterator>

int GlobalEventDescription::getRewardPlace(int place) const {
    // With rewards at 1, 2 and 5, place 4 finds 5 and steps back to 2. Place 0, or an empty map,
    // has nothing to step back to.
    const auto worse = rewards.upper_bound(place);
    return worse == rewards.begin() ? -1 : std::prev(worse)->first;
}

GlobalEventBox GlobalEventDescription::rewardOf(int place) const {
    const auto reward = rewards.find(getRewardPlace(place));
    return reward == rewards.end() ? GlobalEventBox() : reward->second;
}

int GlobalEventDescription::countFullBoxes(int score) const {
    // The score is used up box by box: with boxes of 10, 20 and 30, a score of 35 leaves 25, then
    // 5, and fills 2.
    int full = 0;
    while (full < kBoxCount && score >= boxes[full].resourceCount) score -= boxes[full++].resourceCount;
    return full;
}

float GlobalEventDescription::shareOfGoal(int commonScore) const {
    return resourceGlobalGoal == 0 ? 0
                                   : static_cast<float>(commonScore) / static_cast<float>(resourceGlobalGoal);
}
