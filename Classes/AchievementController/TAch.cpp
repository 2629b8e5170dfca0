/*
 * Reads an achievement and its levels from the server's records, and works out how far the player
 * has come from the marks on the levels. AchievementController sets these marks; levelUp here sets
 * only the one for a taken reward.
 */
#include "Classes/AchievementController/TAch.h"

#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/HouseMapObject.h"
#include "NQ/Localization/Phrase.h"

#include <algorithm>
#include <functional>

using NQ::NQAmfCpp;

TAchLevel::TAchLevel(const NQAmfCpp& record)
    : achievementId(record.at("achievementId").toStr()),
      descriptionPhraseId(record.at("descriptionPhraseId").toStr()), time(record.at("time").intValue()),
      value(record.at("value").intValue()), rewardExp(record.at("reward").at("exp").intValue()),
      rewardMoney(record.at("reward"), "money") {}

std::string TAchLevel::getDecription() const {
    return descriptionPhraseId.empty() ? "" : phrase(descriptionPhraseId);
}

// The first parameter names the counter, by text or by number.
static std::string readSubKey(const NQAmfCpp& condition) {
    const NQAmfCpp& parameter = condition.at("paramList")[0];
    const std::string text = parameter.type() == NQAmfCpp::StringType ? parameter.toStr() : "";
    // A text is used as it stands, and the number 42 becomes "42". An empty text falls back to the
    // number too.
    return text.empty() ? std::to_string(parameter.intValue()) : text;
}

TAch::TAch(const NQAmfCpp& record, const TAchCategory& itsCategory)
    : statisticsKey(record.at("condition").at("choice").toStr()), subKey(readSubKey(record.at("condition"))),
      title(record.at("title").toStr()), id(record.at("id").intValue()), category(itsCategory) {
    const NQAmfCpp& list = record.at("levels");
    // Reading stops at the first undefined entry, and those after it are left out.
    for (int i = 0; i < list.size() && !list[i].isUndef(); ++i) levels.emplace_back(list[i]);
}

static int lastWith(bool TAchLevel::* mark, const std::vector<TAchLevel>& levels) {
    const auto last = std::find_if(levels.rbegin(), levels.rend(), std::mem_fn(mark));
    // Searching from the end gives the position of the last marked level, counted from 1. With
    // marks true, true, false the search stops at the second, and the distance to rend is 2. With
    // none marked it is 0.
    return static_cast<int>(levels.rend() - last);
}

int TAch::getLevel() const { return lastWith(&TAchLevel::reached, levels); }

int TAch::getTaken() const { return lastWith(&TAchLevel::taken, levels); }

void TAch::levelUp() {
    // The lowest waiting level comes first, so rewards are taken in order. When none waits, no
    // level changes, but the house still loses its mark.
    const auto next =
        std::ranges::find_if(levels, [](const TAchLevel& level) { return level.reached && !level.taken; });
    if (next != levels.end()) next->taken = true;
    if (HouseMapObject* const house = MapController::instance()->getHouse()) house->showSold(false);
}
