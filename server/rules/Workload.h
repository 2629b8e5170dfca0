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

    // With all that goes into them.
    void add(int resourceId, int count) { addTo(makers_, resourceId, count); }
    // How busy those would then be who work for them. At 1, the busiest need all the time that customers
    // wait.
    double busynessWith(int resourceId, int count) const;

private:
    struct Makers {
        int places = 0;
        int working = 0; // at the same time
        double runs = 0;
        double seconds = 0;
    };

    using MakersByKind = std::map<int, Makers>; // by the first of their recipes

    void equip(const Value& artikul, int places);
    double addTo(MakersByKind& makers, int resourceId, double count) const;
    double busyness(const Makers& makers) const;

    const Tables& tables_;
    const bool isNewcomers_;
    MakersByKind makers_;
    std::map<int, int> kindFor_;   // by recipe
    std::map<int, int> recipeFor_; // by good
};

}
