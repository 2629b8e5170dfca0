/*
 * Derives faulty variants of a sound message. damagesOf walks the message and lists each kind of
 * fault for each key, and doneTo later applies one of them to a copy. A fault is known by a name
 * in which like members share a star, so the set of known names keeps the same fault from being
 * listed again, even across calls.
 */
#include "tests/support/Damage.h"

#include "Classes/GameData/ById.h"

#include <climits>
#include <iterator>

using NQ::NQAmfCpp;

// Indexed by Damage::Kind, so the order must be that of the enum.
static constexpr const char* kKindNames[] = {"Missing", "WrongKind", "WrongShape", "Negative", "Lowest",
                                             "Huge",    "LongText",  "NegativeId", "HugeId"};
// Read as an integer of any width, it is the largest.
static constexpr double kHuge = 1e300;

// An empty array does not count as a list, so its members are addressed by text like those of a
// record.
static bool isList(const NQAmfCpp& value) { return value.assocSize() == 0 && value.size() > 0; }

static NQAmfCpp& memberOf(NQAmfCpp& parent, const std::string& key) {
    return isList(parent) ? parent[std::stoi(key)] : parent[key];
}

static NQAmfCpp replacementFor(const NQAmfCpp& sound, Damage::Kind kind) {
    const NQAmfCpp record = NQAmfCpp::Members{{"odd", 1}};
    switch (kind) {
    case Damage::WrongKind:
        return sound.isArray() ? NQAmfCpp(1) : record;
    case Damage::WrongShape:
        return isList(sound) ? record : NQAmfCpp(NQAmfCpp::Elements{1, record});
    case Damage::Negative:
        return -1;
    case Damage::Lowest:
        return -kHuge;
    case Damage::Huge:
        return kHuge;
    // This is LongText. Missing and the two id kinds do not get here, since doneTo handles them
    // itself.
    default:
        return std::string(20'000, 'W');
    }
}

NQAmfCpp Damage::doneTo(NQAmfCpp sound) const {
    NQAmfCpp* parent = &sound;
    // Stops one step before the end, because removing or renaming a member is done on its parent.
    // The path must not be empty.
    for (auto step = path.begin(); std::next(step) != path.end(); ++step) parent = &memberOf(*parent, *step);
    const std::string& key = path.back();
    // A copy, since the original is removed before it is stored under its new name, -1 or INT_MAX.
    const NQAmfCpp member = memberOf(*parent, key);
    if (kind == Missing) {
        isList(*parent) ? parent->unset(std::stoi(key)) : parent->unset(key);
    } else if (kind == NegativeId || kind == HugeId) {
        parent->unset(key);
        (*parent)[std::to_string(kind == HugeId ? INT_MAX : -1)] = member;
    } else {
        memberOf(*parent, key) = replacementFor(member, kind);
    }
    return sound;
}

static std::vector<Damage::Kind> kindsFor(const NQAmfCpp& value, bool isNamedById) {
    using enum Damage::Kind;
    std::vector kinds{Missing, WrongKind};
    if (value.isArray()) kinds.push_back(WrongShape);
    // Texts get the number faults too, and LongText on top; arrays get WrongShape instead.
    if (!value.isArray()) kinds.insert(kinds.end(), {Negative, Lowest, Huge});
    if (value.type() == NQAmfCpp::StringType) kinds.push_back(LongText);
    if (isNamedById) kinds.insert(kinds.end(), {NegativeId, HugeId});
    return kinds;
}

// Although they are not named by ids.
static bool hasLikeMembers(const std::string& name) {
    return name.ends_with(".statistics") || name.ends_with(".socialid");
}

static void collect(const NQAmfCpp& parent, const Damage& place, std::set<std::string>& known,
                    std::vector<Damage>& damages) {
    const auto visit = [&](const std::string& key, const NQAmfCpp& member) {
        Damage inner = place;
        inner.path.push_back(key);
        inner.name += "." + (readId(key) || hasLikeMembers(place.name) ? "*" : key);
        // Elements of a list are not renamed, as their keys are only positions.
        for (const Damage::Kind kind : kindsFor(member, readId(key) && !isList(parent))) {
            const std::string name = inner.name + " " + kKindNames[kind];
            // With orders 3 and 5, both give "orders.*.money Huge", so only the one visited first
            // is listed, with its own path.
            if (known.insert(name).second) damages.push_back({inner.path, kind, name});
        }
        // Goes deeper even if all names here are known, as a like member may hold keys that the
        // earlier ones lacked.
        collect(member, inner, known, damages);
    };
    if (isList(parent)) {
        for (int i = 0; i < parent.size(); ++i) visit(std::to_string(i), parent[i]);
    } else if (parent.isArray()) {
        for (const auto& [key, member] : parent) visit(key, member);
    }
}

std::vector<Damage> damagesOf(const NQAmfCpp& sound, const std::string& name, std::set<std::string>& known,
                              const std::vector<std::string>& path) {
    std::vector<Damage> damages;
    // Of this starting place only the path and the name are used; its kind is a filler.
    collect(sound, {path, Damage::Missing, name}, known, damages);
    return damages;
}
