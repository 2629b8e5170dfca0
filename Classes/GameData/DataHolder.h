#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <map>

// The game-design tables, by the names under which the game data has them. A table that was not loaded
// is null; one that was replaced stays valid.
class DataHolder : public NQSingleton<DataHolder> {
public:
    std::map<int, int> levels; // the experience at which each begins

    NQ::NQAmfCpp* resources = nullptr;
    NQ::NQAmfCpp* artikuls = nullptr;
    NQ::NQAmfCpp* ordersSettings = nullptr;
    NQ::NQAmfCpp* superFriendSettings = nullptr;
    NQ::NQAmfCpp* trainSettings = nullptr;
    NQ::NQAmfCpp* expansions = nullptr;

    void createLevels(const NQ::NQAmfCpp* table);
    // 99999 from the last level's experience on.
    int getLevelForExp(int exp) const;

    // Null when there is none.
    const NQ::NQAmfCpp* getArtikulById(int id) const;
    // Undefined when there is none.
    const NQ::NQAmfCpp* getResourceById(int id) const;
};
