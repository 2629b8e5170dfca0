#pragma once

#include "Classes/GameData/Resource.h"
#include "Classes/GameLogic/Money.h"
#include "NQ/Accessors.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

// What a chest can hold.
struct RewardDescr {
    int resourceId = 0;
    int minCount = 0;
    int maxCount = 0;
    int weight = 0;
};

struct RewardTier {
    int scoreMin = 0;
    int scoreMax = 0;
    int chests = 0;
};

struct AttemptResourcePrice {
    int count = 0;
    int mod = 0; // more for each attempt that was paid before
    int resourceId = 0;
};

struct AttemptBundle {
    int count = 0;
    int duration = 0; // days of an offer, or the seconds that are left of a rented one
    Money price{0, Money::Gold};
};

struct MinigameDifficulty {
    explicit MinigameDifficulty(const NQ::NQAmfCpp& record);
    virtual ~MinigameDifficulty() = default;

    int levelMin = 0;
    std::vector<RewardDescr> rewards;
};

// What the game data say of a minigame, and how far the player is with it.
class MinigameDescription {
public:
    // Null for an unknown type.
    static std::unique_ptr<MinigameDescription> minigameDescriptionWithType(const std::string& type);
    virtual ~MinigameDescription() = default;

    virtual void initWithAmf(const NQ::NQAmfCpp& record);
    // These two leave alone what the record doesn't name.
    virtual void parseUserInfo(const NQ::NQAmfCpp& record);
    virtual void setGameParams(const NQ::NQAmfCpp& record);

    // The building.
    virtual int getUnbuiltArtikul() const { return unbuiltArtikul_; }
    virtual int getBuildingArtikul() const { return buildingArtikul_; }
    virtual int getReadyArtikul() const { return readyArtikul_; }
    virtual int getBuildTime() const { return buildTime_; }
    ACCESSORS(int, BuildFinishTime, buildFinishTime_) // server time, 0 for none
    virtual Money getBuildPrice() const { return buildPrice_; }
    virtual Money getSpeedUpPrice() const { return speedUpPrice_; }
    virtual int getMinLevel() const { return minLevel_; }

    // Attempts. Each one that is paid counts below 0, and makes the next one dearer.
    static inline int freeAttemptNumber = 0;
    static inline int freeAttemptCooldown = 0;
    int getCurrentAttemptsCount(); // takes the free ones if they have come back
    void useAttempt();
    ACCESSORS(int, FreeAttemptTime, freeAttemptTime_)
    int getTimeForFreeAttempt() const;
    Money getAttemptMoneyPrice() const;
    std::map<int, int> getAttemptResourcePrice() const;
    int getRentMaxCount() const { return rentMaxCount_; }
    const std::vector<AttemptBundle>& getRentBundles() const { return rentBundles_; } // fewest first
    const std::vector<AttemptBundle>& getRentedAttempts() const {
        return rentedAttempts_;
    } // first to end first

    // The current game. Levels of difficulty count from 1.
    ACCESSORS(int, Difficulty, difficulty_)
    const MinigameDifficulty* getDifficultyByLevel(int level) const; // null for none
    virtual int getRSeed() const { return rseed_; }
    virtual int getRewardCount() const { return rewardCount_; }
    void setRewardCount(int score);
    void resetRewardCount() { rewardCount_ = 0; }
    // Appends the same chests each time, which are those that the server draws.
    void getRewardChests(std::vector<Resource>& chests) const;

    // Rewards that wait for room in the storage.
    int getDropsCount() const { return static_cast<int>(drops_.size()); }
    Resource getDropByIndex(int index) const; // {0, 0} for none
    void addDrop(const Resource& drop) { drops_.push_back(drop); }
    void takeDrop();

protected:
    std::vector<std::unique_ptr<MinigameDifficulty>> difficulties;

private:
    std::vector<RewardTier> rewardTiers_;
    int moneyPriceBase_ = 0;
    int moneyPriceMod_ = 0;
    int moneyPriceType_ = 0;
    std::vector<AttemptResourcePrice> resourcePrice_;
    int attempts_ = 0;
    std::vector<Resource> drops_;
    int unbuiltArtikul_ = 0;
    int buildingArtikul_ = 0;
    int readyArtikul_ = 0;
    int buildTime_ = 0;
    int buildFinishTime_ = 0;
    Money buildPrice_{0, Money::Gold};
    Money speedUpPrice_{0, Money::Gold};
    int minLevel_ = 0;
    int difficulty_ = 0;
    int rseed_ = 0;
    int rewardCount_ = 0;
    int freeAttemptTime_ = 0;
    int rentMaxCount_ = 0;
    std::vector<AttemptBundle> rentBundles_;
    std::vector<AttemptBundle> rentedAttempts_;
};
