/*
 * Looks up the picture names of rewards in the game data; whatever is missing, be it the record,
 * the table or the name, is reported through noIcon and gives an empty string, which callers must
 * expect.
 */
#include "Classes/GlobalEvent/RewardIcons.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Icons.h"
#include "NQ/ErrorReport.h"

static std::string noIcon(const char* reason) {
    reportError(reason);
    return "";
}

std::string artikulRewardIcon(int artikulId) {
    if (!DataHolder::instance()->getArtikulById(artikulId)) return noIcon("artikul == nullptr");
    const std::string icon = artikulIcon(artikulId);
    return icon.empty() ? noIcon("iconName.empty()") : icon;
}

std::string resourceRewardIcon(int resourceId) {
    if (!DataHolder::instance()->resources) return noIcon("resources is NULL");
    const std::string icon = resourceIcon(resourceId);
    return icon.empty() ? noIcon("iconName.empty()") : icon;
}
