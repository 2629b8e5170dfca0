/*
 * Gathers what the game complains of, from its error hook and from the engine's listener for
 * missing content, in one set behind a mutex. check() empties that set and throws whatever no
 * expected text explains; listen() has to come first, or nothing is gathered.
 */
#include "driver/Reports.h"

#include "NQ/ErrorReport.h"
#include "driver/Failure.h"
#include "engine/file/Missing.h"

#include <algorithm>
#include <mutex>
#include <set>
#include <utility>
#include <vector>

namespace driver::reports {

// Any thread may report.
static std::mutex mutex;
static std::set<std::string> unchecked;
static std::vector<std::string> expected;
static ErrorHook gamesHook = nullptr;

static void add(const std::string& report) {
    const std::lock_guard lock(mutex);
    unchecked.insert(report);
}

void listen() {
    engine::setMissingListener(add);
    gamesHook = std::exchange(logErrReleaseFunc, [](const char* location, const char* message) {
        add(std::string(message) + " (" + location + ")");
        // The hook that stood here before is still called, so the game's own handling goes on.
        if (gamesHook) gamesHook(location, message);
    });
}

void expect(const std::string& text) { expected.push_back(text); }

void check() {
    const std::lock_guard lock(mutex);
    std::string all;
    // Emptied before the throw, so a report fails one check and not the next, unless it comes
    // again.
    for (const std::string& report : std::exchange(unchecked, {})) {
        const auto announces = [&](const std::string& text) { return report.find(text) != report.npos; };
        if (std::ranges::none_of(expected, announces)) all += (all.empty() ? "" : "; ") + report;
    }
    if (!all.empty()) throw Fault("the game reports: " + all);
}

}
