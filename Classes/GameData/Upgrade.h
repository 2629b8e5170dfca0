#pragma once

#include <map>

namespace NQ {
class NQAmfCpp;
}

// Where an item of the catalogue stands in its line, and what the step to the next one needs.
struct Upgrade {
    explicit Upgrade(const NQ::NQAmfCpp& artikul);

    int level = 0;
    int levelMax = 0;
    int nextArtikulId = 0; // 0 at the end of the line

    std::map<int, int> resources; // counts by id
    int achievementPoints = 0;    // for the house
    int houseLevel = 0;           // for a factory
    int productionTime = 0;       // seconds that a factory must have worked
};
