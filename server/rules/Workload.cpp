/*
 * Turns demand for goods into runs and seconds of work for each kind of maker, and measures how
 * near the busiest of them is to its limit. The constructor first counts the makers, then maps
 * goods to recipes and recipes to kinds, and only then adds the open demand, because addTo looks
 * all of these up. addTo follows a good down through its ingredients, and busynessWith does the
 * same on a copy.
 */
#include "server/rules/Workload.h"

#include "server/rules/Calendar.h"
#include "server/rules/Tables.h"
#include "server/rules/Train.h"

#include <algorithm>

namespace server {

// A newcomer stays with his farm, and wants to see an order filled. Later he looks in from time to time.
static constexpr int kLevelOfRegulars = 12;
static constexpr double kNewcomersTime = 0.5 * kHour;
static constexpr double kRegularsTime = 12 * kHour;
static constexpr double kTimeBetweenVisits = 3 * kHour;

// Where an artikul has stages, they count in place of its recipes.
static std::span<const Value> recipesOf(const Value& artikul) {
    const Value& info = artikul.at("typeInfo");
    return elementsOf(info.at(info.isSet("stages") ? "stages" : "recipes"));
}

double Workload::busyness(const Makers& makers) const {
    // A newcomer's maker with 15 minutes of work is at 0.5, measured against half an hour.
    const double atWork = makers.seconds / makers.working;
    if (isNewcomers_) return atWork / kNewcomersTime;
    // Regulars also have to come by to start each run, one per place and visit. For 8 runs on 2
    // places that is 4 visits 3 hours apart, thus 12 hours and a busyness of 1, however short the
    // runs are.
    return std::max(atWork, makers.runs / makers.places * kTimeBetweenVisits) / kRegularsTime;
}

Workload::Workload(const Tables& tables, Farm& farm)
    : tables_(tables), isNewcomers_(farm.level() < kLevelOfRegulars) {
    // The farm's own objects go first, so that the loop below adds a single place just for kinds
    // that still have none.
    for (const FarmObject& object : farm.objects()) equip(object.artikul, object.slotsCount());
    for (const auto& [key, artikul] : tables["artikuls"]) {
        const auto recipes = recipesOf(artikul);
        for (const Value& recipe : recipes) kindFor_[recipe.intValue()] = recipes.front().intValue();
        if (!recipes.empty() && makers_[recipes.front().intValue()].places == 0) equip(artikul, 1);
    }
    for (const auto& [key, recipe] : tables["recipes"])
        for (const Value& made : elementsOf(recipe.at("production").at("resources")))
            recipeFor_.emplace(made.at("id").intValue(), recipe.at("id").intValue());

    for (const auto& [slot, order] : farm.record.at("orders"))
        for (const auto& [id, count] : goodsOf(order.at("resources"))) add(id, count);
    for (const auto& [slot, guest] : farm.record.at("guests").at("slots"))
        add(guest.at("order").at("resourceId").intValue(), guest.at("order").at("count").intValue());
    for (const auto& [id, box] : farm.record.at("train").at("boxes"))
        if (!isFilled(box)) add(box.at("resourceId").intValue(), box.at("count").intValue());
}

// What a factory has in its queue is made one after the other.
void Workload::equip(const Value& artikul, int places) {
    const auto recipes = recipesOf(artikul);
    if (recipes.empty() || places == 0) return;
    Makers& makers = makers_[recipes.front().intValue()];
    makers.places += places;
    // A manufacture with 4 places can queue 4 runs but works on one, while another artikul with 4
    // places works on all 4 at once.
    makers.working += artikul.at("typeInfo").at("choice").toStr() == "manufacture" ? 1 : places;
}

double Workload::busynessWith(int resourceId, int count) const {
    // A copy, so that asking leaves the recorded load as it was.
    MakersByKind makers = makers_;
    return addTo(makers, resourceId, count);
}

double Workload::addTo(MakersByKind& makers, int resourceId, double count) const {
    const auto found = recipeFor_.find(resourceId);
    if (found == recipeFor_.end()) return 0;
    const Value& recipe = tables_.recipe(found->second);
    const Goods costs = goodsOf(recipe.at("costs"));
    const auto seed = costs.find(resourceId);
    // What the recipe takes of its own product is no gain. If 3 come out and 1 went in, the yield
    // is 2, and a demand of 10 needs 5 runs.
    const int yield = elementsOf(recipe.at("production").at("resources"))[0].at("count").intValue() -
                      (seed == costs.end() ? 0 : seed->second);
    const double runs = count / yield;
    Makers& those = makers.at(kindFor_.at(found->second));
    those.runs += runs;
    those.seconds += runs * recipe.at("harvestTime").intValue();
    double busiest = busyness(those);
    // The product itself is skipped, as the yield has covered it already and following it would
    // never end.
    for (const auto& [id, each] : costs)
        if (id != resourceId) busiest = std::max(busiest, addTo(makers, id, runs * each));
    return busiest;
}

}
