#pragma once

#include "Classes/AchievementController/TAch.h"
#include "Classes/GameData/StatisticsManager.h"
#include "NQ/Accessors.h"

// The achievements, whose levels the player reaches as his statistics grow.
class AchievementController : public StatisticsProtocol, public NQSingleton<AchievementController> {
public:
    void addStatistics(const std::string& key, const std::string& subKey, int amount) override;
    void setStatistics(const std::string& key, const std::string& subKey, int value) override;
    // While the player's state is loading, no feat is news to tell his friends.
    ACCESSORS(bool, IsStartGame, isStartGame_)

    // Reads the catalogue.
    void initController();
    // How many rewards of each achievement the player has taken, by its id. Of the others he has taken none.
    void updateUserAch(const NQ::NQAmfCpp& takenCounts);
    // Compares every achievement with its counter and returns the sum of those.
    int checkAll();
    int getCurrentRaiting() { return checkAll(); }

    int getCount() const { return static_cast<int>(achievements_.size()); }
    TAch& getAch(int index) { return achievements_[index]; }
    TAch* getAchByID(int id); // null for none
    int getCategoriesCount() const { return static_cast<int>(categories_.size()); }
    const TAchCategory& getCategory(int index) const { return categories_[index]; }
    // Over all achievements.
    int getCountWithLevels() const;
    int getCountTaken() const;

    bool isRewardWaiting() const;
    // Marks the player's own house, where rewards are waiting.
    void showHint();

private:
    void check(const std::string& key, const std::string& subKey);
    void check(TAch& achievement, int counter);
    void offerWallPost(const TAch& achievement, std::size_t level);

    bool isStartGame_ = true;
    std::vector<TAch> achievements_;
    std::vector<TAchCategory> categories_;
    int minLevel_ = 0; // of the player, for marking the house
};
