#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <charconv>
#include <optional>
#include <set>

// Records whose members are named by ids in decimal text.

inline std::optional<int> readId(std::string_view text) {
    int id = 0;
    const char* const end = text.data() + text.size();
    const auto [rest, failure] = std::from_chars(text.data(), end, id);
    if (failure != std::errc() || rest != end) return std::nullopt;
    return id;
}

// Calls visit(id, member) in the order of the names. Other members are skipped.
template <class Visit>
void forEachById(const NQ::NQAmfCpp& record, Visit visit) {
    if (!record.isArray()) return;
    for (const auto& [key, member] : record) {
        if (const std::optional<int> id = readId(key)) visit(*id, member);
    }
}

inline std::set<int> readIds(const NQ::NQAmfCpp& record) {
    std::set<int> ids;
    forEachById(record, [&ids](int id, const NQ::NQAmfCpp&) { ids.insert(id); });
    return ids;
}
