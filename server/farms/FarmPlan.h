#pragma once

#include "server/Value.h"

#include <filesystem>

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

private:
    FarmPlan(const std::string& name, const std::filesystem::path& folder);

    Value plan_;
};

}
