#pragma once

#include "server/Value.h"

#include <filesystem>
#include <string>
#include <vector>

namespace server {

class Tables;

// A farm as it is written down in JSON; README.md tells how. What is wrong with one is thrown as a sentence.
class FarmPlan {
public:
    static FarmPlan builtIn(const std::string& name);
    static FarmPlan fromFile(const std::filesystem::path& file);

    // The record of a new farm, whose crops count from `now`.
    Value build(const Tables& tables, int now) const { return buildAtLevel(tables, now, 0); }
    // The same farm in its earlier days, without what the shop doesn't sell yet and the land not yet to be
    // had.
    Value buildAtLevel(const Tables& tables, int now, int level) const;
    // What the neighbours of such a farm are called; empty when they keep their names.
    const std::vector<std::string>& neighbourNames() const { return neighbourNames_; }

private:
    FarmPlan(const std::string& name, const std::filesystem::path& folder);

    Value plan_;
    std::vector<std::string> neighbourNames_;
};

}
