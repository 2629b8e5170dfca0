/*
 * Reads the mine's tables and the player's state, and turns them into a status for the manager.
 * initWithAmf fills the speeds and difficulties that the board takes up when a game begins, and
 * parseUserInfo works out the status from a player's record before it refreshes the map. In both
 * the base class reads its share first.
 */
#include "Classes/Minigames/Mine/MinigameMineDescription.h"

#include "Classes/MainMap/MapController.h"
#include "Classes/Minigames/Mine/MineMapObject.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/UserController/ServerTime.h"

using NQ::NQAmfCpp;

static void setStatus(MinigameStatus status) {
    MinigameManager::instance()->setMinigameStatus(MinigameMineDescription::getMinigameType(), status);
}

MineDifficulty::MineDifficulty(const NQAmfCpp& record)
    : MinigameDifficulty(record), speed(record.at("speed").intValue()), rpm(record.at("rpm").intValue()) {
    const NQAmfCpp& list = record.at("rocks");
    for (int i = 0; i < list.size(); ++i)
        rocks.push_back({list[i].at("id").intValue(), list[i].at("weight").intValue()});
}

MinigameMineDescription* MinigameMineDescription::current() {
    return MinigameManager::instance()->getMinigameDescription<MinigameMineDescription>();
}

MinigameMineDescription::MinigameMineDescription() { setStatus(MinigameStatus::Unbuilt); }

void MinigameMineDescription::initWithAmf(const NQAmfCpp& record) {
    MinigameDescription::initWithAmf(record);
    tramSpeed_ = record.at("params").at("cartSpeed").intValue();
    tramCapacity_ = record.at("params").at("capacity").intValue();
    const NQAmfCpp& list = record.at("difficulties");
    // Emptied so that a second load does not double the levels. Their order matters, as
    // getDifficultyByLevel finds them by position.
    difficulties.clear();
    for (int i = 0; i < list.size(); ++i) difficulties.push_back(std::make_unique<MineDifficulty>(list[i]));
}

void MinigameMineDescription::parseUserInfo(const NQAmfCpp& record) {
    MinigameDescription::parseUserInfo(record);
    if (record.empty()) {
        setBuildFinishTime(0);
        setStatus(MinigameStatus::Unbuilt);
    }
    if (getBuildFinishTime() != 0) {
        // With a finish time of 500 the mine is still building at 500 and ready from 501.
        const bool isBuilt = serverTime() > getBuildFinishTime();
        setStatus(isBuilt ? MinigameStatus::Ready : MinigameStatus::Building);
    }
    if (record.isSet("current")) setGameParams(record.at("current"));
    // Overrides the status set above when the record has no build time.
    if (!record.empty() && !record.isSet("buildTime"))
        setStatus(getTimeForFreeAttempt() != 0 ? MinigameStatus::Cooldown : MinigameStatus::Ready);

    // The object shows the manager's status, so this must follow the last setStatus.
    if (MineMapObject* const mine = MineMapObject::existing()) mine->updateStatus();
    MapController::instance()->updateMine();
}

void MinigameMineDescription::setGameParams(const NQAmfCpp& record) {
    if (record.isSet("seed")) seed_ = record.at("seed").intValue();
    MinigameDescription::setGameParams(record);
}
