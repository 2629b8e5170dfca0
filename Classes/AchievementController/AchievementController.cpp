/*
 * Holds the catalogue of achievements and marks their levels as reached when the counters in
 * StatisticsManager grow. initController must build the catalogue first, then updateUserAch sets
 * the marks from the player's state. After that each change of a statistic leads to check, which
 * marks new levels, hints at waiting rewards on the house and may offer a post to share.
 */
#include "Classes/AchievementController/AchievementController.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/HouseMapObject.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using NQ::NQAmfCpp;

void AchievementController::initController() {
    achievements_.clear();
    categories_.clear();
    const DataHolder& data = *DataHolder::instance();
    minLevel_ = settingIn(&DataHolder::settings, "achievementsLevelMin");

    if (!data.achievementsCategories) {
        reportError("amfCategories is NULL");
        return;
    }
    for (const auto& [key, record] : *data.achievementsCategories) {
        categories_.push_back(
            {record.at("id").intValue(), record.at("code").toStr(), record.at("title").toStr()});
    }

    if (!data.achievements) {
        reportError("amfAchievements is NULL");
        return;
    }
    for (const auto& [key, record] : *data.achievements) {
        // Records without a condition have no counter to compare. They are passed over before
        // their category is looked up.
        if (!record.isSet("condition")) continue;
        const int categoryId = record.at("category").intValue();
        const auto category = std::ranges::find(categories_, categoryId, &TAchCategory::id);
        if (category == categories_.end()) {
            reportError("amfAchievementCategory donesn't exist, id = " + std::to_string(categoryId));
            return;
        }
        if (record.isSet("levels")) achievements_.emplace_back(record, *category);
    }
}

// Sets the marks directly, without check, so levels reached in earlier sessions are not taken for
// new ones later. The statistics must be loaded by then.
void AchievementController::updateUserAch(const NQAmfCpp& takenCounts) {
    for (TAch& achievement : achievements_) {
        const int counter =
            StatisticsManager::instance()->getStatistics(achievement.statisticsKey, achievement.subKey);
        const int taken = takenCounts.at(std::to_string(achievement.id)).intValue();
        int number = 0;
        for (TAchLevel& level : achievement.levels) {
            level.taken = ++number <= taken;
            // A taken level counts as reached even if the counter is below its value. With values
            // 10, 50 and 100, one reward taken and a counter of 60, the first level is taken and
            // reached, the second only reached, the third neither.
            level.reached = level.taken || counter >= level.value;
        }
    }
}

// The amount isn't used, as check reads the total from StatisticsManager. That total must
// therefore be up to date before this call.
void AchievementController::addStatistics(const std::string& key, const std::string& subKey, int) {
    check(key, subKey);
}

void AchievementController::setStatistics(const std::string& key, const std::string& subKey, int) {
    check(key, subKey);
}

int AchievementController::checkAll() {
    int sum = 0;
    for (TAch& achievement : achievements_) {
        const int counter =
            StatisticsManager::instance()->getStatistics(achievement.statisticsKey, achievement.subKey);
        check(achievement, counter);
        // A counter that two achievements share is added twice.
        sum += counter;
    }
    return sum;
}

void AchievementController::check(const std::string& key, const std::string& subKey) {
    const int counter = StatisticsManager::instance()->getStatistics(key, subKey);
    for (TAch& achievement : achievements_) {
        if (achievement.statisticsKey == key && achievement.subKey == subKey) check(achievement, counter);
    }
}

void AchievementController::check(TAch& achievement, int counter) {
    for (std::size_t i = 0; i < achievement.levels.size(); ++i) {
        TAchLevel& level = achievement.levels[i];
        // One jump may pass several levels: from 5 to 60 with values 10, 50 and 100, two are new,
        // and each gets its own offer. A level once reached stays so, even if the counter falls.
        const bool isNew = !level.reached && counter >= level.value;
        if (isNew) level.reached = true;
        // Asked for old levels as well as new ones, because levelUp takes the mark off the house
        // though other rewards may still wait.
        if (level.reached && !level.taken) showHint();
        if (isNew) offerWallPost(achievement, i);
    }
}

void AchievementController::offerWallPost(const TAch& achievement, std::size_t level) {
    constexpr FacebookShareAction actions[] = {ShareAchievement, ShareAchievementLevel2,
                                               ShareAchievementLevel3};
    // The level is an index from 0, so levels after the third have no action to share.
    if (isStartGame_ || level >= std::size(actions) || TutorialManager::instance()->isActive()) return;
    FacebookShareController::instance()->share(actions[level], achievement.title, ShareAsksPlayer);
}

// The pointer leads into achievements_ and holds only until initController fills the list anew.
TAch* AchievementController::getAchByID(int id) {
    const auto found = std::ranges::find(achievements_, id, &TAch::id);
    return found == achievements_.end() ? nullptr : &*found;
}

int AchievementController::getCountWithLevels() const {
    int count = 0;
    for (const TAch& achievement : achievements_) count += static_cast<int>(achievement.levels.size());
    return count;
}

int AchievementController::getCountTaken() const {
    int count = 0;
    for (const TAch& achievement : achievements_) {
        count += static_cast<int>(std::ranges::count(achievement.levels, true, &TAchLevel::taken));
    }
    return count;
}

bool AchievementController::isRewardWaiting() const {
    return std::ranges::any_of(achievements_, &TAch::canBeClaimed);
}

void AchievementController::showHint() {
    HouseMapObject* const house = MapController::instance()->getHouse();
    UserController& user = *UserController::instance();
    // On a friend's farm the house on the map isn't the player's own, so it gets no mark.
    if (house && user.getIsUserFarm() && user.getLevel() >= minLevel_) house->showSold(true);
}
