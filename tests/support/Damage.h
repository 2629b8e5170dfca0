#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <set>
#include <string>
#include <vector>

// One thing that is wrong with one key of a message.
struct Damage {
    enum Kind {
        Missing,
        WrongKind,  // a record for a number or text, a number for a record or list
        WrongShape, // a list for a record, a record for a list
        Negative,
        Lowest,
        Huge,
        LongText,
        NegativeId, // these two rename a member that is named by an id
        HugeId,
    };

    std::vector<std::string> path; // an element of a list is named by its index
    Kind kind = Missing;
    // The same for like members of a list or of a record of ids: "orders.*.money Huge".
    std::string name;

    NQ::NQAmfCpp doneTo(NQ::NQAmfCpp sound) const;
};

// All that can be wrong with the keys at every depth, but for those whose names are known already. It adds
// the new names. The path leads to the value, where that is a piece of the message.
std::vector<Damage> damagesOf(const NQ::NQAmfCpp& sound, const std::string& name,
                              std::set<std::string>& known, const std::vector<std::string>& path = {});
