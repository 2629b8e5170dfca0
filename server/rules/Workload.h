#pragma once

#include "server/Value.h"

namespace server {

class Farm;
class Tables;

// What is asked of a farm, as work for its mills, yards, beds and whatever else makes goods. Of each kind
// that it lacks, it is taken to have a small one.
class Workload {
public:
    // With all that its orders, its guests and its train ask for now.
    Workload(const Tables& tables, Farm& farm);

    // Also what goes into them. Returns how busy that makes the busiest who work for them: at 1, they need
    // all the time that customers wait.
    double add(int resourceId, double count);

private:
    struct Makers {
        int places = 0;
        int working = 0; // at the same time
        double runs = 0;
        double seconds = 0;
    };

    void equip(const Value& artikul, int places);
    double busyness(const Makers& makers) const;

    const Tables& tables_;
    const bool isNewcomers_;
    std::map<int, Makers> makers_; // by the first of their recipes
    std::map<int, int> makerOf_;   // by recipe
    std::map<int, int> recipeFor_; // by good
};

}
