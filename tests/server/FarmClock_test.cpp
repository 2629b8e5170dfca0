#include "server/storage/FarmClock.h"

#include "server/farms/Neighbours.h"
#include "tests/server/Village.h"

#include <optional>
#include <utility>

static constexpr int kHour = 3600;
static constexpr int kDay = 24 * kHour;
static constexpr int kTenYears = 3652 * kDay;

TEST(FarmClock, NeitherGoesBackNorStands) {
    // What the machine's clock does, and what passes on the farms meanwhile.
    const std::map<const char*, std::vector<std::pair<int, int>>> cases = {
        {"right", {{1, 1}, {8 * kHour, 8 * kHour}, {60 * kDay, 60 * kDay}}},
        {"ten years ahead", {{kTenYears, kTenYears}, {-kTenYears, 0}, {60, 60}, {30 * kDay, 30 * kDay}}},
        {"an hour ahead", {{kHour, kHour}, {-kHour, 0}, {60, 60}, {8 * kHour, 8 * kHour}}},
        {"ten years behind", {{-kTenYears, 0}, {60, 60}, {kTenYears + 60, 60}, {kHour, kHour}}},
        {"an hour behind", {{-kHour, 0}, {60, 60}, {kHour + 60, kHour + 60}, {kHour, kHour}}},
    };
    for (const auto& [name, steps] : cases) {
        for (const bool isRestarted : {false, true}) {
            SCOPED_TRACE(std::string(name) + (isRestarted ? ", restarted" : ""));
            const TemporaryFolder home;
            server::Database database(home.path / "farms.db");
            int machine = 1'800'000'000;
            const server::Clock machineClock = [&machine] { return machine; };
            std::optional<server::FarmClock> clock(std::in_place, machineClock, database);
            int time = clock->now();
            EXPECT_EQ(time, machine);
            for (const auto& [step, passed] : steps) {
                clock->save();
                machine += step;
                if (isRestarted) clock.emplace(machineClock, database);
                const int before = std::exchange(time, clock->now());
                EXPECT_EQ(time - before, passed) << "after a step of " << step;
            }
        }
    }
}

// Such a file says no time of its own.
TEST_F(Village, AnOlderFileGoesOnWhereItsNeighboursAre) {
    server::settleNeighbours(world);
    server::Game(world).doWhatIsDue();
    const int played = now;
    server::Database database(home.path / "farms.db");
    database.run("DELETE FROM settings");
    EXPECT_EQ(server::FarmClock([this] { return now; }, database).now(), played) << "the clock is right";
    now -= kTenYears;
    const int time = server::FarmClock([this] { return now; }, database).now();
    EXPECT_GE(time, played);
    EXPECT_LE(time, played + kHour);
}
