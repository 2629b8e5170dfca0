/*
 * Finds the game's windows by reading class declarations from its source, and checks that the
 * driver's itinerary names each of them. A class counts as a window if its chain of bases ends at
 * Window and no other class found derives from it.
 */
#include "tests/content/ProjectFiles.h"

#include <gtest/gtest.h>

#include <map>
#include <set>
#include <string>

// Each class of the game with its first base that is no singleton.
static std::map<std::string, std::string> basesOfClasses() {
    const std::regex head(R"(^class (\w+)(?: final)? : (?:public NQSingleton<\w+>, )?public (\w+))");
    std::map<std::string, std::string> bases;
    for (const char* const folder : {"Classes", "Ads", "SocialSDK", "java"}) {
        for (const char* const extension : {".h", ".cpp"}) {
            for (const auto& [path, code] : projectFiles(folder, extension)) {
                // A cheap search first, so that the regular expression runs on few lines.
                for (const std::string& line : linesWith(code, " : public "))
                    if (const auto names = matchesIn(line, head); !names.empty()) bases[names[0]] = names[1];
            }
        }
    }
    return bases;
}

TEST(Tour, PassesEveryWindow) {
    const std::map<std::string, std::string> bases = basesOfClasses();
    std::set<std::string> windows;
    for (const auto& [name, base] : bases) {
        std::string root = base;
        while (bases.contains(root)) root = bases.at(root);
        if (root == "Window") windows.insert(name);
    }
    for (const auto& [name, base] : bases) windows.erase(base);
    // Guards against a search that finds nothing, with which the loop below would pass.
    ASSERT_TRUE(windows.contains("OrdersBoard"));

    const std::string itinerary = projectFiles("driver", ".cpp").at(PROJECT_FOLDER "/driver/Itinerary.cpp");
    for (const std::string& name : windows)
        EXPECT_NE(itinerary.find("{\"" + name + "\","), itinerary.npos) << name << " is no stop of the tour";
}
