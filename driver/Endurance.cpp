#include "driver/Endurance.h"

#include "Classes/Network/Authorization.h"
#include "driver/Failure.h"
#include "driver/Game.h"
#include "driver/Screen.h"
#include "driver/Tour.h"
#include "engine/base/Living.h"
#include "engine/base/Ref.h"
#include "engine/graphics/Texture.h"
#include "engine/input/KeyDispatcher.h"

#include <malloc.h>

#include <algorithm>
#include <cstdio>
#include <limits>

namespace driver {

// The shop and the friends leave the screen before they go.
static constexpr double kSlidingSeconds = 0.5;
static constexpr double kLoginSeconds = 30;
// In fewer, animals that show one new pose after another look like a leak.
static constexpr std::size_t kRoundsToJudgeTheMap = 10;

static long long heapInUse() {
    const auto heap = mallinfo2();
    return static_cast<long long>(heap.uordblks + heap.hblkhd);
}

static int countOf(const Census& census, const std::string& kind) {
    const auto found = census.find(kind);
    return found == census.end() ? 0 : found->second;
}

static int totalOf(const Census& census, const std::string& sort) {
    int total = 0;
    for (const auto& [kind, count] : census) total += kind.starts_with(sort) ? count : 0;
    return total;
}

// The farm lives on between the rounds: crops grow, guests and clouds come and go. That changes a count now
// and then, while a leak raises it in most rounds. Nodes outside the scene have less of an excuse.
static bool isLeak(const std::string& kind, const std::vector<int>& counts) {
    if (counts.back() <= counts.front()) return false;
    if (kind.ends_with(kOnTheMap) && counts.size() < kRoundsToJudgeTheMap) return false;
    const double share = kind.ends_with(kOutsideTheScene) ? 0.25 : 0.75;
    int risesOverFalls = 0;
    for (std::size_t i = 1; i < counts.size(); ++i)
        risesOverFalls += (counts[i] > counts[i - 1]) - (counts[i] < counts[i - 1]);
    return risesOverFalls >= share * static_cast<double>(counts.size() - 1);
}

void Rounds::count() {
    const long long before = heapInUse();
    heapBytes_.push_back(before - ownBytes_);
    censuses_.push_back(takeCensus());
    ownBytes_ += heapInUse() - before;
}

std::string Rounds::leaks() const {
    if (censuses_.size() < 3) throw Failure("it takes three counts to tell a leak");
    std::string all;
    for (const auto& [kind, last] : censuses_.back()) {
        std::vector<int> counts;
        for (const Census& census : censuses_) counts.push_back(countOf(census, kind));
        if (!isLeak(kind, counts)) continue;
        all += (all.empty() ? "" : "; ") + kind + ":";
        for (const int count : counts) all += " " + std::to_string(count);
    }
    return all;
}

std::string Rounds::totals() const {
    const auto change = [](auto first, auto last) {
        return std::to_string(first) + " -> " + std::to_string(last);
    };
    std::string all;
    for (const std::string sort : {"node", "texture", "call", "listener"})
        all += sort + "s " + change(totalOf(censuses_.front(), sort), totalOf(censuses_.back(), sort)) + ", ";
    return all + "heap " + change(heapBytes_.front() / 1024, heapBytes_.back() / 1024) + " KB";
}

// Closing an alert or the choice of farms logs in again.
static void awaitLogin(Game& game) {
    game.waitUntil([] { return !Authorization::instance()->getIsAuthorizationNow(); }, kLoginSeconds);
}

// What the back key leaves open is closed for him.
static void closeAsAPlayer(Game& game) {
    if (screen::windows().size() > 1) engine::KeyDispatcher::instance().dispatchBack();
    game.wait(kSlidingSeconds);
    tour::close(game);
    awaitLogin(game);
}

void reopenWindows(Game& game, const std::string& beginning, int times) {
    std::string leaking;
    for (const std::string& stop : tour::stops()) {
        if (!stop.starts_with(beginning)) continue;
        Rounds rounds;
        for (int round = 0; round < times; ++round) {
            tour::open(game, stop);
            closeAsAPlayer(game);
            rounds.count();
        }
        const std::string leaks = rounds.leaks();
        std::fprintf(stderr, "%s: %s\n", stop.c_str(), rounds.totals().c_str());
        if (leaks.empty()) continue;
        std::fprintf(stderr, "  leaks %s\n", leaks.c_str());
        leaking += " " + stop;
    }
    if (!leaking.empty()) throw Failure("these leak:" + leaking);
}

// The cache drops a texture when the last window that shows it closes.
static std::vector<engine::Ref<engine::Texture>> holdTextures() {
    std::vector<engine::Ref<engine::Texture>> held;
    for (engine::Object* const object : engine::living::all()) {
        if (auto* const texture = dynamic_cast<engine::Texture*>(object)) held.emplace_back(texture);
    }
    return held;
}

void timeWindows(Game& game, const std::string& beginning) {
    constexpr int kTries = 3;
    for (const std::string& stop : tour::stops()) {
        if (!stop.starts_with(beginning)) continue;
        tour::approach(game, stop);
        const auto timeOpening = [&] {
            awaitLogin(game);
            game.takeLongestFrame();
            tour::open(game, stop);
            return game.takeLongestFrame();
        };
        const double first = timeOpening();
        const auto textures = holdTextures();
        tour::close(game);
        // Others who share the processor can only make it slower.
        double best = std::numeric_limits<double>::max();
        for (int i = 0; i < kTries; ++i) {
            best = std::min(best, timeOpening());
            tour::close(game);
        }
        std::fprintf(stderr, "%6.1f ms, with loading %6.1f  %s\n", best * 1e3, first * 1e3, stop.c_str());
    }
}

}
