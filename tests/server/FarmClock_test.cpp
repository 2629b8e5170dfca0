/*
 * Checks that time on the farms runs on sensibly whatever the machine's clock says. A FarmClock
 * reads the machine through a function and keeps its state in the database, so a restart is played
 * by saving and building a new one on the same database. First come fixed steps with known
 * results, then random stories in which beds must ripen on time, and last a file without any saved
 * time.
 */
#include "server/storage/FarmClock.h"

#include "server/farms/Neighbours.h"
#include "server/rules/Calendar.h"
#include "tests/server/Village.h"

#include <climits>
#include <optional>
#include <random>
#include <utility>

using server::kDay;
using server::kWeek;

static constexpr int kHour = 3600;
static constexpr int kYear = 365 * kDay;

// Each pair is the machine's step and what may pass on the farms. In "ten years ahead" the jump is
// granted 3 days, and these are taken back later: 30 days of the machine bring only 27. In no case
// does a step backwards move the farms back.
TEST(FarmClock, NeitherGoesBackNorStands) {
    // What the machine's clock does, and what passes on the farms meanwhile.
    const std::map<const char*, std::vector<std::pair<int, int>>> cases = {
        {"right", {{1, 1}, {8 * kHour, 8 * kHour}, {60 * kDay, 60 * kDay}, {2 * kYear, 2 * kYear}}},
        {"ten years ahead", {{10 * kYear, 3 * kDay}, {-10 * kYear, 0}, {60, 60}, {30 * kDay, 27 * kDay}}},
        {"an hour ahead", {{kHour, kHour}, {-kHour, 0}, {60, 60}, {8 * kHour, 8 * kHour}}},
        {"ten years behind", {{-10 * kYear, 0}, {60, 60}, {10 * kYear + 60, 60}, {kHour, kHour}}},
        {"ten days behind, put right half a minute short",
         {{-10 * kDay, 0}, {60, 60}, {10 * kDay - 30, 0}, {kHour, kHour}}},
        {"an hour behind", {{-kHour, 0}, {60, 60}, {kHour + 60, kHour + 60}, {kHour, kHour}}},
        {"without a battery", {{-37 * kYear, 0}, {60, 60}, {37 * kYear - kDay, 0}, {kHour, kHour}}},
    };
    for (const auto& [name, steps] : cases) {
        for (const bool isRestarted : {false, true}) {
            SCOPED_TRACE(std::string(name) + (isRestarted ? ", restarted" : ""));
            // Declared before the database, so it is destroyed after it and the folder goes only
            // when the file is closed. A new folder for each run also keeps saved times apart.
            const TemporaryFolder home;
            server::Database database(home.path / "farms.db");
            // Leaves room for the largest jump: ten years more make 2,115,360,000, still below the
            // 2,147,483,647 that an int can hold.
            int machine = 1'800'000'000;
            const server::Clock machineClock = [&machine] { return machine; };
            std::optional<server::FarmClock> clock(std::in_place, machineClock, database);
            int time = clock->now();
            EXPECT_EQ(time, machine);
            for (const auto& [step, passed] : steps) {
                // Saved before the step, so that a restarted clock has to judge the step from the
                // database alone.
                clock->save();
                machine += step;
                if (isRestarted) clock.emplace(machineClock, database);
                const int before = std::exchange(time, clock->now());
                EXPECT_EQ(time - before, passed) << "after a step of " << step;
            }
        }
    }
}

TEST(FarmClock, ANewHomeHasATimeEvenIfTheMachinesHasLeftIts32Bits) {
    // The clock's value is 4,070,908,800, a date in 2099, less 2^32: what is left of it in a
    // signed 32-bit number.
    server::Database database(":memory:");
    const server::Clock in2099 = [] { return -224'058'496; };
    EXPECT_GT(server::FarmClock(in2099, database).now(), 0);
}

namespace {

// A machine whose clock is not to be trusted, and the farms on it.
class Story {
public:
    // All stories share one database, so the saved time of the one before is deleted first.
    Story(server::Database& database, unsigned seed) : database_(database), chance_(seed) {
        database_.run("DELETE FROM settings");
        if (draw(4) == 0) setClock();
        restart();
    }

    void goOn() {
        if (draw(3) == 0) setClock();
        pass(pick({20, 20 * 60, 8 * kHour, 8 * kHour, 3 * kDay, draw(20) == 0 ? kYear : kHour}));
        if (draw(2) == 0) restart();
    }
    // An hour on each of 16 evenings, and then not for a week.
    void playWithRightClock() {
        offset_ = 0;
        for (int evening = 0; evening < 16; ++evening) {
            pass(kDay - kHour);
            restart();
            pass(kHour);
        }
        pass(kWeek);
    }
    // A bed is ripe after the time that it takes, and not before.
    void growBed(int seconds) {
        // For 1200 seconds the parts are 400 and 600, both taken from the full time before
        // anything is subtracted. So 800 and then 200 seconds must be left, restart or not.
        ripeAt_ = farms_->now() + seconds;
        for (const int part : {seconds / 3, seconds / 2}) {
            pass(part);
            seconds -= part;
            if (draw(2) == 0) restart();
            EXPECT_EQ(ripeAt_ - farms_->now(), seconds);
        }
    }
    // How far the farms are ahead of the true time, not of what the machine shows.
    std::int64_t lead() { return farms_->now() - time_; }

private:
    int draw(int count) { return static_cast<int>(chance_() % static_cast<unsigned>(count)); }
    std::int64_t pick(const std::vector<std::int64_t>& values) {
        return values[draw(static_cast<int>(values.size()))];
    }

    void setClock() {
        constexpr std::int64_t in1990 = 631152000, in2037 = 2145916800, in2099 = 4070908800;
        const std::int64_t date = pick({in1990, in2037, in2099}) - time_;
        // Values listed twice are drawn twice as often. A date is turned into its distance from
        // the true time, because the clock adds offset_ to time_.
        offset_ = pick({0, 0, 2 * kHour, 2 * kHour, -2 * kHour, -kDay, kDay, -kYear, kYear, date, date});
    }
    void pass(std::int64_t seconds) {
        time_ += seconds;
        EXPECT_GT(farms_->now(), 0);
    }
    // The old clock reads the time once more before it saves, so that what is stored reaches up to
    // the shutdown. If the new one has redated the farms, the bed's time must go through the same
    // change, or it would ripen at the wrong moment.
    void restart() {
        if (farms_) {
            farms_->now();
            farms_->save();
        }
        // The sum is made in 64 bits and then cut to an int, so in 2099 the machine shows a
        // negative time.
        farms_.emplace([this] { return static_cast<int>(time_ + offset_); }, database_);
        if (farms_->redating()) ripeAt_ = (*farms_->redating())(ripeAt_);
    }

    server::Database& database_;
    std::mt19937 chance_;
    std::int64_t time_ = 1'800'000'000;
    std::int64_t offset_ = 0;
    std::optional<server::FarmClock> farms_;
    int ripeAt_ = 0;
};

}

TEST(FarmClock, WhateverTheMachinesClockHasSaidBedsRipenInTheirTime) {
    server::Database database(":memory:");
    // Stops at the first seed that fails; the trace names it, and the same seed plays the same
    // story again.
    for (unsigned seed = 0; seed < 1000 && !testing::Test::HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Story story(database, seed);
        for (int chapter = 0; chapter < 20; ++chapter) {
            story.goOn();
            story.growBed(20 * 60);
        }
        // Sixteen days and a week with a right clock come before the lead is measured. It may then
        // be anything from 0 to just under 12 weeks.
        story.playWithRightClock();
        story.growBed(12 * kHour);
        EXPECT_GE(story.lead(), 0);
        EXPECT_LT(story.lead(), 12 * kWeek);
    }
}

// Such a file says no time of its own.
TEST_F(Village, AnOlderFileGoesOnWhereItsNeighboursAre) {
    server::settleNeighbours(world);
    server::Game(world).doWhatIsDue();
    const int played = now;
    server::Database database(home.path / "farms.db");
    // Without the settings only the farms can tell the time. A machine set back ten years must
    // then go on from where they were, at most an hour later.
    database.run("DELETE FROM settings");
    EXPECT_EQ(server::FarmClock([this] { return now; }, database).now(), played) << "the clock is right";
    now -= 10 * kYear;
    const int time = server::FarmClock([this] { return now; }, database).now();
    EXPECT_GE(time, played);
    EXPECT_LE(time, played + kHour);
}
