#pragma once

#include "Classes/Minigames/MinigameDescription.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQSingleton.h"
#include "NQ/ObserversContainer.h"

// Cooldown is ready as well, but the free attempts are still to come back.
enum class MinigameStatus { None = 0, Unbuilt = 1, Building = 2, Ready = 3, Cooldown = 4 };

// The minigames by their type, the player's state in each, and all that the server is told of them.
class MinigameManager : public NQSingleton<MinigameManager>, public ObserverManager {
public:
    // After the table "minigames" was loaded. The player's state is forgotten.
    void init();
    void initMinigame(const std::string& type);
    void parseUserInfo(const NQ::NQAmfCpp& minigames);

    // Null for a minigame that is not known; the second one reports that.
    MinigameDescription* getMinigameDescription(const std::string& type) const;
    template <class Description>
    Description* getMinigameDescription() const {
        MinigameDescription* const any = getMinigameDescription(Description::getMinigameType());
        auto* const description = dynamic_cast<Description*>(any);
        if (!any)
            reportError("Minigame description is missing");
        else if (!description)
            reportError("Wrong minigame description type for type " + Description::getMinigameType());
        return description;
    }

    MinigameStatus getMinigameStatus(const std::string& type) const;
    void setMinigameStatus(const std::string& type, MinigameStatus status) { statuses_[type] = status; }
    virtual int getFreeAttempts() const { return 0; }
    virtual int getLifetime() const { return 0; }

    // The caller takes the price of these.
    void sendStartBuild(const std::string& type);
    void sendSpeedUpBuild(const std::string& type);
    void sendRentAttempt(const std::string& type, int bundleId);

    // Takes a free attempt, or the price in "money" or "resource". The server's answer opens the game.
    void sendStart(std::string type, int difficulty, const std::string& paymentType);
    void setCurrentGameParams(const NQ::NQAmfCpp& params, bool createGame);
    void sendFinish(int score, const std::vector<int>& events);

    void showRules(const std::string& type);
    // The chests of the last game, if there are any. What finds no room when they are taken becomes a drop.
    void showRewards(const std::string& type);
    void takeRewards(const std::string& type);
    void sendOpenChest(const std::string& type);
    // The caller has stored the first drop.
    void sendDropCollect(const std::string& type, int dropId);

private:
    std::string currentType_;
    std::map<std::string, std::unique_ptr<MinigameDescription>> descriptions_;
    std::map<std::string, MinigameStatus> statuses_;
};
