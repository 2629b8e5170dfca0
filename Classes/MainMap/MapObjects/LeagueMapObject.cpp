/*
 * Opens the weekly league on a tap, once two checks have passed: the counting must not have
 * stopped, and the player must have the level. Either refusal shows its message and returns before
 * the click animation.
 */
#include "Classes/MainMap/MapObjects/LeagueMapObject.h"

#include "Classes/League/LeagueWindow.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"
#include "NQ/Localization/Phrase.h"

#include <utility>

void LeagueMapObject::start() {
    playDefaultAnimation();
    AnimatedMapObject::start();
}

void LeagueMapObject::onClick(engine::Touch* touch) {
    AnimatedMapObject::onClick(touch);
    UserController& user = *UserController::instance();
    MapMessageController& messages = *MapMessageController::instance();
    if (LeagueUtils::instance()->getVariables(RatingType::Week).countingStopped)
        return messages.showOneInTime(phrase("league_lock_msg"), getCellPlaceholder(), MessageLeagueLocked,
                                      true);
    const int levelMin = LeagueUtils::getRatingSettings(RatingType::Week).at("levelMin").intValue();
    if (user.getLevel() < levelMin)
        return messages.showOneInTime(phrase("available_by_level", phrase("LegueWindowTitle"), levelMin),
                                      getCellPlaceholder(), MessageLeagueLevel, true);

    playAnimation("click", true, BoundCallCreator::create(this, &LeagueMapObject::clickAnimationDidFinish));
    LeagueData& standing = user.getLeagueData(RatingType::Week);
    // The seen flag is touched only for a player with a place. The exchange sets it and gives its
    // old value, so the server is told once and not at each tap.
    if (standing.place > 0 && !std::exchange(standing.seen, true))
        ServerConnection::instance()->markRatingChangeSeen();
    LeagueWindow::show(RatingType::Week);
}
