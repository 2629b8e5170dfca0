#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

// The game-design tables, each under the name that the game data has for it. A table is null until it is
// loaded. One that was replaced stays valid, as others point into it.
class DataHolder : public NQSingleton<DataHolder> {
public:
    using Table = NQ::NQAmfCpp* DataHolder::*;

    // What the look-ups by experience answer when no level begins above it.
    static constexpr int BeyondLastLevel = 99999;

    std::map<int, int> levels; // the experience at which each begins

    NQ::NQAmfCpp* mobileBank = nullptr;
    NQ::NQAmfCpp* moneyTypes = nullptr;
    NQ::NQAmfCpp* resources = nullptr;
    NQ::NQAmfCpp* skills = nullptr;
    NQ::NQAmfCpp* settings = nullptr;
    NQ::NQAmfCpp* artikuls = nullptr; // whatever can be placed on a farm
    NQ::NQAmfCpp* clientResources = nullptr;
    NQ::NQAmfCpp* ordersSettings = nullptr;
    NQ::NQAmfCpp* orderCustomers = nullptr;
    NQ::NQAmfCpp* guests = nullptr;
    NQ::NQAmfCpp* guestsConfig = nullptr;
    NQ::NQAmfCpp* courierSettings = nullptr;
    NQ::NQAmfCpp* statistics = nullptr;
    NQ::NQAmfCpp* achievements = nullptr;
    NQ::NQAmfCpp* superFriendSettings = nullptr;
    NQ::NQAmfCpp* beastSettings = nullptr;
    NQ::NQAmfCpp* trainSettings = nullptr;
    NQ::NQAmfCpp* tiles = nullptr;
    NQ::NQAmfCpp* interfaces = nullptr;
    NQ::NQAmfCpp* expansions = nullptr;
    NQ::NQAmfCpp* marketSettings = nullptr;
    NQ::NQAmfCpp* promoCodes = nullptr;
    NQ::NQAmfCpp* faq = nullptr;
    NQ::NQAmfCpp* chestSettings = nullptr;
    NQ::NQAmfCpp* environmentSettings = nullptr;
    NQ::NQAmfCpp* firstPaymentAction = nullptr;
    NQ::NQAmfCpp* news = nullptr;
    NQ::NQAmfCpp* facebookOpenGraph = nullptr;
    NQ::NQAmfCpp* achievementsCategories = nullptr;
    NQ::NQAmfCpp* socNet = nullptr;
    NQ::NQAmfCpp* ratingSettings = nullptr;
    NQ::NQAmfCpp* ratingEggSettings = nullptr;
    NQ::NQAmfCpp* minigames = nullptr;
    NQ::NQAmfCpp* mineRocks = nullptr;
    NQ::NQAmfCpp* guestEventSettings = nullptr;
    NQ::NQAmfCpp* wishesSettings = nullptr;
    NQ::NQAmfCpp* artikulUpgrades = nullptr;

    // Takes over a table, or null for none.
    void setTable(Table table, std::unique_ptr<NQ::NQAmfCpp> content);

    void createLevels(const NQ::NQAmfCpp* table);
    // Both answer BeyondLastLevel from the last level's experience on.
    int getLevelForExp(int exp) const;
    int getExpForNextLevel(int exp) const;
    // The experience at which the level begins. -1 stands for the level of the farm on screen.
    int getExpForPrevLevel(int level) const;

    // Null when there is none.
    const NQ::NQAmfCpp* getArtikulById(const std::string& id) const;
    const NQ::NQAmfCpp* getArtikulById(int id) const { return getArtikulById(std::to_string(id)); }

    // Undefined when there is none. The table then has an undefined member of that id.
    const NQ::NQAmfCpp* getResourceById(const std::string& id) const;
    const NQ::NQAmfCpp* getResourceById(int id) const { return getResourceById(std::to_string(id)); }
    const NQ::NQAmfCpp* getGuestById(int id) const;
    const NQ::NQAmfCpp* getTileById(int id) const;

    // The picture or skeleton of that client resource. Empty when there is none.
    std::string getGraphicNameById(const std::string& id) const;
    std::string getGraphicNameById(int id) const { return getGraphicNameById(std::to_string(id)); }
    std::string getSoundNameById(const std::string& id) const;

private:
    std::vector<std::unique_ptr<NQ::NQAmfCpp>> contents_; // of the tables, replaced ones too
};

// A number in a table of settings; 0 while the table is not loaded.
int settingIn(DataHolder::Table table, const std::string& key);
