/*
 * Builds farm records from plans in JSON, which are built in or read from files. The constructor
 * reads a plan, lays it over the one that it names in "like", and keeps the result; buildAtLevel
 * makes a farm from it without changing it. A Builder then places the plan's groups in their order
 * and starts work in slots, with times reckoned from the given now. When a level is asked for,
 * objects and recipes beyond it are left out or replaced.
 */
#include "server/farms/FarmPlan.h"

#include "Classes/GameData/ById.h"
#include "Classes/GameData/Flags.h"
#include "server/Json.h"
#include "server/rules/Chance.h"
#include "server/rules/Farm.h"
#include "server/rules/Footprint.h"
#include "server/rules/Tables.h"

#include <nlohmann/json.hpp>

#include <fstream>
#include <set>

namespace server {

// Pairs the name of each plan with its JSON text, which is parsed anew whenever the plan is read.
static const std::map<std::string, const char*> builtInPlans = {
#include "BuiltInPlans.inc"
};

// A built-in one, or that of a file in the folder, whose ".json" can be left out.
static Json readPlan(const std::string& name, const std::filesystem::path& folder, int depth = 0) {
    // The first plan has depth 0, so a chain of ten is read and an eleventh is refused. Without a
    // bound, a plan that leads back to itself would recurse without end.
    if (depth > 9) throw std::runtime_error("\"like\" goes round in circles");
    Json plan;
    // A built-in plan wins over a file of the same name. For fromFile the name is an absolute
    // path, which replaces the folder when the two are joined; a relative name in "like" is looked
    // up inside the folder.
    if (builtInPlans.contains(name)) {
        plan = Json::parse(builtInPlans.at(name));
    } else if (std::ifstream file(folder / name); file) {
        plan = Json::parse(file);
    } else if (!name.ends_with(".json")) {
        // The depth stays the same, as this is another try at one plan and not a step along
        // "like".
        return readPlan(name + ".json", folder, depth);
    } else {
        throw std::runtime_error("there is no " + name);
    }
    if (!plan.contains("like")) return plan;
    Json whole = readPlan(plan["like"], folder, depth + 1);
    plan.erase("like");
    // A merge patch goes into nested members, but replaces a list such as "objects" as a whole,
    // and a null removes the member from the plan below.
    whole.merge_patch(plan);
    return whole;
}

static int numberOr(const Value& value, int otherwise) {
    return value.isUndef() ? otherwise : value.intValue();
}

// A single number stands for itself, a list is gone through again and again.
static int inTurn(const Value& numbers, int turn) {
    const auto list = elementsOf(numbers);
    // For the list 5, 6, 7 the turns 0 to 4 give 5, 6, 7, 5, 6. The test for an empty list also
    // keeps the modulo from dividing by zero.
    return (list.empty() ? numbers : list[turn % list.size()]).intValue();
}

namespace {

// Puts the groups of a plan's objects on a farm.
class Builder {
public:
    Builder(Farm& farm, const Tables& tables, int now, bool isYounger)
        : farm_(farm), tables_(tables), now_(now), isYounger_(isYounger) {}

    void placeGroup(const Value& group) {
        if (group.isSet("fillUpTo")) return fillFreeCells(group);
        if (!group.isSet("inEachLockedArea")) return placeRows(group);
        forEachById(tables_["expansions"], [&](int id, const Value& area) {
            // The draws start from the area's id and not from the time, so the layout doesn't hang
            // on when the farm is built.
            if (!farm_.record.at("expansions").isSet(keyOf(id)))
                scatter(group, boundsOfArea(area), Chance(id));
        });
    }

private:
    void placeRows(const Value& group) {
        const bool isMirrored = group.at("flags").intValue() & ObjectIsMirrored;
        // The first item's size spaces the whole group unless steps are given. From x 10 with a
        // width of 2, the column numbered 3, counting from 0, stands at 16.
        const Footprint size =
            footprintOf(tables_.artikul(inTurn(group.at("artikulId"), 0)), 0, 0, isMirrored);
        int turn = 0;
        for (int row = 0; row < numberOr(group.at("rows"), 1); ++row) {
            for (int column = 0; column < numberOr(group.at("columns"), 1); ++column) {
                // The turn moves on even if place leaves the object out, so the others keep their
                // items and recipes at a lower level.
                place(group, turn++,
                      group.at("x").intValue() + column * numberOr(group.at("stepX"), size.width),
                      group.at("y").intValue() + row * numberOr(group.at("stepY"), size.height));
            }
        }
    }

    void fillFreeCells(const Value& group) {
        std::set<Cell> taken;
        // Holds the cells of what stood there before this group. Objects placed by the loop below
        // aren't added, so the group is meant for items of a single cell.
        for (const FarmObject& object : farm_.objects()) taken.merge(footprintOf(object).cells());
        const Value& map = tables_["settings"].at("mapSize");
        const int wanted = group.at("fillUpTo").intValue();
        for (int y = map.at("height").intValue() - 1; y >= 0; --y) {
            for (int x = map.at("width").intValue() - 1; x >= 0; --x) {
                // The number is the farm's total, not what this group adds: with 40 objects there
                // and 50 wanted, ten are placed.
                if (farm_.record.at("objects").size() >= wanted) return;
                // With x + y as the turn, neighbouring cells get successive items; a list of two
                // makes a chessboard.
                if (!taken.contains({x, y})) place(group, x + y, x, y);
            }
        }
        throw std::runtime_error("there is no room for " + keyOf(wanted) + " objects");
    }

    // With a cell of room around each object, and around the area's sign.
    void scatter(const Value& group, const Footprint& area, Chance chance) {
        // The sign opens the list, hence the "<=" in the loop: for three objects it runs until
        // four footprints are there.
        std::vector<Footprint> placed = {{area.x + 3, area.y - 2, 1, 1}};
        int turn = chance.between(0, 99);
        // The attempts are limited, so a crowded area ends up with fewer objects instead of
        // holding the loop forever.
        for (int attempt = 0; attempt < 99 && std::ssize(placed) <= group.at("inEachLockedArea").intValue();
             ++attempt) {
            Footprint spot =
                footprintOf(tables_.artikul(inTurn(group.at("artikulId"), turn)), area.x, area.y, false);
            spot.x += chance.between(0, area.width - spot.width);
            spot.y -= chance.between(0, area.height - spot.height);
            // A footprint reaches from x to higher numbers and from y to lower ones. With x 5, y 9
            // and a size of 2 by 2, the room spans x 4 to 7 and y 7 to 10.
            const Footprint room = {spot.x - 1, spot.y + 1, spot.width + 2, spot.height + 2};
            if (std::ranges::any_of(placed, [&](const Footprint& other) { return other.overlaps(room); }))
                continue;
            place(group, turn++, spot.x, spot.y);
            placed.push_back(spot);
        }
    }

    bool isAhead(const Value& entry) const {
        // Without a chosen level nothing is ahead, so the plan is built as written.
        return isYounger_ && entry.at("levelMin").intValue() > farm_.level();
    }

    bool isOnLandAhead(const Footprint& footprint) const {
        for (const auto& [id, area] : tables_["expansions"]) {
            if (isAhead(area) && boundsOfArea(area).overlaps(footprint)) return true;
        }
        return false;
    }

    void place(const Value& group, int turn, int x, int y) {
        const int artikulId = inTurn(group.at("artikulId"), turn);
        const Value& artikul = tables_.artikul(artikulId);
        // An upgraded item is judged by the offer of the item at the root of its chain.
        const int soldAs = numberOr(artikul.at("upgrade").at("rootArtikulId"), artikulId);
        const Value& offer = tables_["store"].at(keyOf(soldAs));
        const int flags = group.at("flags").intValue();
        // What has no offer in the store is placed at any level, even on land that is still ahead.
        if (offer.isArray() &&
            (isAhead(offer) || isOnLandAhead(footprintOf(artikul, x, y, flags & ObjectIsMirrored))))
            return;

        FarmObject object = farm_.addObject(artikulId, x, y);
        if (flags != 0) object.record["flags"] = flags;
        while (object.slotsCount() < group.at("slots").intValue()) object.addSlot();
        // A tree is started even if the group names no recipe, since its recipes come from its
        // stages.
        if (group.isSet("recipeId") || object.is("tree")) startWork(object, group, turn);
    }

    // A bed has the recipe whose turn it is; other objects have one slot filled for each that is listed.
    void startWork(FarmObject object, const Value& group, int turn) {
        const Value& recipes = object.is("tree") ? object.typeInfo("stages") : group.at("recipeId");
        const bool hasOneSlot = object.is("bed") || object.is("tree");
        int time = now_;
        // The max is for a recipe given as a single number, which is no list but still fills one
        // slot.
        for (int slot = 1; slot <= (hasOneSlot ? 1 : std::max(1, recipes.size())); ++slot) {
            const int place = hasOneSlot ? turn : slot - 1;
            int recipeId = inTurn(recipes, place);
            // A zero in the list leaves its slot empty.
            if (recipeId == 0) continue;
            if (isAhead(tables_.recipe(recipeId))) recipeId = inTurn(object.typeInfo("recipes"), 0);
            const int percentLeft = 100 - inTurn(group.at("percentDone"), place);
            // Ripe is what was ready before this second.
            const int readyAt = time + object.timeFor(tables_.recipe(recipeId)) * percentLeft / 100 - 1;
            object.setProduct(slot, {recipeId, readyAt});
            // A manufacture makes its products one after another, so the next begins where this
            // one ends: at 1450 in the example above. In other objects all slots start from now.
            if (object.is("manufacture")) time = readyAt + 1;
        }
    }

    Farm& farm_;
    const Tables& tables_;
    const int now_;
    const bool isYounger_;
};

}

FarmPlan FarmPlan::builtIn(const std::string& name) { return {name, {}}; }

FarmPlan FarmPlan::fromFile(const std::filesystem::path& file) {
    return {std::filesystem::absolute(file), file.parent_path()};
}

FarmPlan::FarmPlan(const std::string& name, const std::filesystem::path& folder) try {
    Json plan = readPlan(name, folder);
    neighbourNames_ = plan.value("neighbourNames", neighbourNames_);
    // The plan becomes the starting record of the farm in buildAtLevel, so what doesn't belong in
    // there is taken out.
    plan.erase("neighbourNames");
    plan_ = toValue(plan);
    Value& groups = plan_["objects"] = Elements();
    for (const Json& group : plan.at("objects")) groups.add(toValue(group));
} catch (const std::exception& failure) {
    throw std::runtime_error("The farm " + name + " can't be read: " + failure.what() + ".");
}

Value FarmPlan::buildAtLevel(const Tables& tables, int now, int level) const try {
    Farm farm(plan_, tables, now);
    // Level 0 stands for the plan's own level.
    const bool isYounger = level != 0;
    if (isYounger) farm.record["level"] = level;
    // The experience is at least what the level begins with. At a chosen level the plan's own
    // experience is ignored; otherwise it holds if it is higher.
    farm.record["exp"] = std::max(tables.expForLevel(farm.level()), isYounger ? 0 : farm.exp());
    // The highest level has no next one to compare with, so it is left out of the check.
    if (farm.level() < tables.highestLevel() && farm.exp() >= tables.expForLevel(farm.level() + 1))
        throw std::runtime_error("its experience is beyond its level");

    // Has to be settled before the objects are placed, as groups for locked areas ask which land
    // is owned.
    if (plan_.at("expansions").toStr() == "byLevel") {
        Value& owned = farm.record["expansions"] = Members();
        for (const auto& [id, area] : tables["expansions"]) {
            if (area.at("levelMin").intValue() <= farm.level()) owned[id] = 1;
        }
    }

    // The copied record still has the plan's groups under this key; they make way for the objects
    // built from them.
    farm.record["objects"] = Elements();
    Builder builder(farm, tables, now, isYounger);
    for (const Value& group : elementsOf(plan_.at("objects"))) builder.placeGroup(group);
    return std::move(farm.record);
} catch (const std::exception& failure) {
    throw std::runtime_error(std::string("The farm can't be built from its plan: ") + failure.what() + ".");
}

}
