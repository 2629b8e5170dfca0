#include "Classes/League/LeagueUtils.h"

#include "Classes/UserController/UserController.h"

LeagueUserData LeagueUtils::createLeagueUserData(int uid, int rating, LeagueType league) {
    LeagueUserData row{uid, league, 0, {}, rating};
    if (const PersonalData* const person = UserController::instance()->getFriendByUid(std::to_string(uid))) {
        row.level = person->getLevel();
        row.name = person->getName();
    }
    return row;
}
