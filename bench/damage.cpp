// Gives the game every key of the player's record and of every event with every damage, each in a process of
// its own, and prints those that end it or keep it busy. It is meant for the build with the sanitizers.
//
//     damage [PATTERN [--list]]     a regular expression chooses among names like "newOrder.order.exp Huge"

#include "tests/damage/DeafGame.h"
#include "tests/damage/Story.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <functional>
#include <regex>
#include <string>

static constexpr rlim_t kSecondsOfPatience = 20; // of the processor

// Asked by the undefined-behaviour sanitizer, if there is one.
extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }

static bool survives(const std::function<bool()>& work) {
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child == 0) {
        const rlimit patience{kSecondsOfPatience, kSecondsOfPatience};
        setrlimit(RLIMIT_CPU, &patience);
        _exit(work() ? 0 : 1);
    }
    int status = 0;
    return waitpid(child, &status, 0) == child && status == 0;
}

static bool tryAll(DeafGame& game, const Sample& sample) {
    if (!sample.login.isUndef()) game.tell(sample.login);
    // Building the map takes most of the time, and an object that stands there is not built again.
    bool isMapShown = !sample.login.isUndef();
    bool isSound = true;
    for (const Damage& damage : sample.damages) {
        if (!isMapShown && !damage.name.starts_with("userInfo.objects.")) {
            game.showCachedFarm(sample.message.at("ev")[0]);
            isMapShown = true;
        }
        const bool isWell = survives([&] {
            game.tell(damage.doneTo(sample.message));
            game.use(damage.name, sample.downloads);
            return true;
        });
        std::fprintf(stderr, "%s %s\n", isWell ? "ok" : "FAILED", damage.name.c_str());
        isSound &= isWell;
    }
    return isSound;
}

int main(int count, char** arguments) {
    const std::regex chosen(count > 1 ? arguments[1] : "");
    if (!std::freopen("/dev/null", "w", stdout)) return 1; // the game's log
    std::vector<Sample> samples = playStory();
    for (Sample& sample : samples)
        std::erase_if(sample.damages,
                      [&](const Damage& damage) { return !std::regex_search(damage.name, chosen); });
    if (count > 2) {
        for (const Sample& sample : samples) {
            for (const Damage& damage : sample.damages) std::fprintf(stderr, "%s\n", damage.name.c_str());
        }
        return 0;
    }

    DeafGame game;
    bool isSound = true;
    for (const Sample& sample : samples)
        isSound &= sample.damages.empty() || survives([&] { return tryAll(game, sample); });
    return isSound ? 0 : 1;
}
