/*
 * Caps numbers inside a nested table, in place. It goes down through list elements and keyed
 * members alike, and lowers a plain member when its key has a cap and its value is above it.
 */
#include "Classes/GameData/TableLimits.h"

#include "NQ/AMF/NQAmfCpp.h"

#include <map>
#include <string_view>

using NQ::NQAmfCpp;

static int mostFor(std::string_view key) {
    constexpr int cells = 120; // a little more than the map has
    constexpr int things = 1'000;
    constexpr int goods = 1'000'000;
    static const std::map<std::string_view, int> most = {
        {"width", cells},
        {"height", cells},
        {"level", things},
        {"levelMax", things},
        {"slotsMax", things},
        {"slotsDefault", things},
        {"slotDefaultCount", things},
        {"friendsCount", things},
        {"birdCount", things},
        {"rabbitCount", things},
        {"chests", things},
        {"rpm", things},
        {"count", goods},
    };
    const auto found = most.find(key);
    // 0 means that the key has no cap, so no entry of the map may use 0.
    return found == most.end() ? 0 : found->second;
}

void limitLengths(NQAmfCpp& table) {
    if (!table.isArray()) return;
    for (NQAmfCpp& element : table.val().array->elements) limitLengths(element);
    for (auto& [key, member] : table) {
        limitLengths(member);
        const int most = member.isArray() ? 0 : mostFor(key);
        // The negated comparison also catches NaN, which a plain "greater than" would let through.
        // For "width", 500 becomes 120, while 120 and negative numbers stay.
        if (most != 0 && !(member.doubleValue() <= most)) member = most;
    }
}
