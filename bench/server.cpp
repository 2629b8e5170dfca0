// How long the real server takes to confirm a command on the farm "crowded", its save included.
#include "tests/server/RunningServer.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

// A bed's round, as a player in a hurry goes through it.
static Value commandFor(int bedId, int counter) {
    static const char* const round[] = {"harvestProduction", "startProduction", "speedUpProduction"};
    return Members{{"rc", round[counter % 3]},
                   {"uniqid", "1;" + std::to_string(counter + 1)},
                   {"objects", Elements{Members{{"id", bedId}, {"slot", 1}}}},
                   {"objectId", bedId},
                   {"slot", 1},
                   {"recipeId", 101}};
}

int main() {
    // On the disk of the build: the system's folder for temporary files may lie in memory.
    const std::filesystem::path home = BUILD_FOLDER "/bench/server-home";
    std::filesystem::remove_all(home);
    RunningServer server(home, {"--for-driver", "--farm", FARMS "/crowded.json"});
    const Value pass = server.registerFarm("bench");
    const GameSocket socket(pass);
    const Value farm = eventIn(socket.ask(loginRequest(pass, "1;0")), "userInfo");
    const auto objects = server::elementsOf(farm.at("objects"));
    const auto bed =
        std::ranges::find(objects, 25, [](const Value& object) { return object.at("artikulId").intValue(); });

    std::vector<double> times;
    for (int counter = 0; counter < 450; ++counter) {
        const auto start = std::chrono::steady_clock::now();
        const bool isConfirmed =
            socket.ask(commandFor(bed->at("id").intValue(), counter)).at("rs").intValue() == 1;
        times.push_back(
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
        if (!isConfirmed || !server.standardError().empty()) {
            std::fprintf(stderr, "A command failed. %s", server.standardError().c_str());
            return 1;
        }
    }
    std::ranges::sort(times);
    std::printf("objects %zu\nmedian %.2f\np99 %.2f\nworst %.2f\n", objects.size(), times[times.size() / 2],
                times[times.size() * 99 / 100], times.back());
}
