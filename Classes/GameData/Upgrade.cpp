/*
 * Copies the "upgrade" part of a catalogue item into plain fields, once, on construction. Skills
 * are looked up by id in a list, and costs become a map.
 */
#include "Classes/GameData/Upgrade.h"

#include "NQ/AMF/NQAmfCpp.h"

using NQ::NQAmfCpp;

static int neededSkill(const NQAmfCpp& skills, const char* skillId) {
    int value = 0;
    // Runs to the end, so the last entry of an id wins; without one the need is 0.
    for (int i = 0; i < skills.size(); ++i) {
        if (skills[i].at("skillId").toStr() == skillId) value = skills[i].at("value").intValue();
    }
    return value;
}

Upgrade::Upgrade(const NQAmfCpp& artikul) {
    const NQAmfCpp& upgrade = artikul.at("upgrade");
    level = upgrade.at("level").intValue();
    levelMax = upgrade.at("levelMax").intValue();
    nextArtikulId = upgrade.at("artikulId").intValue();
    achievementPoints = neededSkill(upgrade.at("skills"), "achievementPoints");
    houseLevel = neededSkill(upgrade.at("skills"), "houseLevel");
    productionTime = upgrade.at("productionTime").intValue();

    const NQAmfCpp& costs = upgrade.at("resources");
    for (int i = 0; i < costs.size(); ++i) {
        // Holes in the list must not become entries of the map. Two entries of one resource don't
        // add up: the later count replaces the earlier.
        if (costs[i].isUndef()) continue;
        resources[costs[i].at("resourceId").intValue()] = costs[i].at("count").intValue();
    }
}
