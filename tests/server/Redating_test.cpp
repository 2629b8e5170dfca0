/*
 * Lets a farm run under a clock that is two years ahead, or under a stored time that has
 * overflowed, and then opens the same database file with the right clock. Work done through change
 * is kept in that file, and reopen builds a second world and game on it and hands the farm to the
 * checks. What counts is the distance of each date from the time of its own transaction, so the
 * checks compare with transaction.now and not with the test's clock.
 */
#include "server/storage/Redating.h"

#include "server/farms/Neighbours.h"
#include "server/rules/Calendar.h"
#include "server/rules/DailyBonus.h"
#include "server/rules/GlobalEvents.h"
#include "server/rules/Purse.h"
#include "tests/server/Village.h"

#include <functional>

using server::Farm;
using server::GlobalEvent;
using server::kDay;
using server::Transaction;

static constexpr int kHour = 3600;
static constexpr int kYear = 365 * kDay;

// A farm that has lived in the time of a clock that was wrong, and is opened again when it is right.
class FalseFuture : public Village {
protected:
    FalseFuture() {
        server::settleNeighbours(world);
        usePlan(R"({"like": "first", "level": 20, "resources": {"101": 400}})");
        ann = newPlayer("ann");
        game.doWhatIsDue();
    }

    void change(const std::function<void(Transaction&, Farm&)>& work) {
        game.change([&](Transaction& transaction) { work(transaction, transaction.farm(ann->uid)); });
    }
    // The clock is a lambda that reads now at each call, so a test moves the time before it calls
    // this. doWhatIsDue runs before the look, which thus sees a farm that has already been brought
    // up to date.
    void reopen(const std::function<void(Transaction&, Farm&)>& look) {
        server::World reopened(home.path / "farms.db", PACKAGE, [this] { return now; }, server::Chance(2));
        // The farm's time may still differ from the clock by some weeks, but no longer by years.
        EXPECT_LT(std::abs(reopened.now() - now), 12 * server::kWeek);
        server::Game(reopened).doWhatIsDue();
        Transaction transaction(reopened);
        look(transaction, transaction.farm(ann->uid));
    }

    Player ann;
};

// Tests set a product through the object that this returns and look for it in the farm later.
static server::FarmObject firstBed(Farm& farm) {
    for (server::FarmObject& object : farm.objects())
        if (object.is("bed")) return object;
    throw std::logic_error("a farm without a bed");
}

// Goes through listed elements and keyed members alike, at every depth: {"a": 5, "b": {"c": 9}}
// gives 9. It takes any number for a date, which does no harm to an upper limit as long as other
// numbers are smaller than dates.
static int latestDateIn(const Value& value) {
    int latest = value.isArray() ? 0 : value.intValue();
    for (const Value& element : server::elementsOf(value)) latest = std::max(latest, latestDateIn(element));
    if (!value.isArray()) return latest;
    for (const auto& [key, member] : value) latest = std::max(latest, latestDateIn(member));
    return latest;
}

TEST_F(FalseFuture, EverythingGoesOnWhereItWasWhenTheFarmLeavesIt) {
    now += 2 * kYear;
    game.doWhatIsDue();
    now -= 2 * kYear;
    // Sixteen days with the right clock don't pull the farm back while its world stays open, as
    // the first check in the change below shows.
    for (int day = 0; day < 16; ++day, now += kDay) game.doWhatIsDue();

    int money = 0;
    change([&](Transaction& transaction, Farm& farm) {
        EXPECT_GT(transaction.now, now + kYear);
        firstBed(farm).setProduct(1, {101, transaction.now + 20 * 60});
        server::payFromPurse(transaction.tables, farm, 1);
        money = server::moneyInPurse(transaction.tables, farm);
        const GlobalEvent event = GlobalEvent::at(transaction.tables, transaction.now);
        server::joinEvent(farm, event);
        // Gives the farm the one piece that handIn is to take.
        farm.give({{event.terms.at("resourceId").intValue(), 1}});
        server::handIn(transaction, farm, event, 1);
        server::prepareDailyBonus(transaction, farm);
        server::grantDailyBonus(farm);
    });

    reopen([&](Transaction& transaction, Farm& farm) {
        // The clock stands still between the change and this look, so the full 20 minutes must be
        // left.
        EXPECT_EQ(firstBed(farm).product(1).readyAt, transaction.now + 20 * 60);
        EXPECT_EQ(server::moneyInPurse(transaction.tables, farm), money);
        const GlobalEvent event = GlobalEvent::at(transaction.tables, transaction.now);
        EXPECT_EQ(server::joinedEventOf(farm), event.id);
        EXPECT_EQ(transaction.database.run("SELECT 1 FROM event_scores WHERE event = ?", {event.id}).size(),
                  1u);
        EXPECT_EQ(farm.notes().at("dailyBonusAt").intValue(), server::midnightAfter(transaction.now));
        for (const server::Database::Row& row : transaction.database.run("SELECT uid FROM farms")) {
            const Farm& other = transaction.farm(row.number(0));
            // The neighbours' farms are searched too. A date that was left two years ahead would
            // be far beyond five weeks.
            EXPECT_LT(latestDateIn(other.record), transaction.now + 5 * server::kWeek);
            EXPECT_LT(other.dueAt(), transaction.now + kDay);
        }
    });
}

// As an older server left it: in 1902, where nothing can be sown.
TEST_F(FalseFuture, TimesThatHaveLeftTheir32BitsComeBack) {
    // With days of 86400 seconds the sum is 2179019648, which an int can't hold. The cast takes
    // 2^32 from it and gives -2115947648.
    const auto wrapped = static_cast<int>((std::int64_t{1} << 31) + kYear);
    change([&](Transaction&, Farm& farm) { firstBed(farm).setProduct(1, {101, wrapped + 20 * 60}); });
    server::Database(home.path / "farms.db")
        .run("UPDATE settings SET value = ? WHERE name = 'farmTime'", {wrapped});
    now += kHour;
    reopen([&](Transaction& transaction, Farm& farm) {
        // The hour that passed counts: the bed was 20 minutes from ready, so it has now been ready
        // for 40.
        EXPECT_EQ(firstBed(farm).product(1).readyAt, transaction.now - kHour + 20 * 60);
        EXPECT_GT(farm.dueAt(), transaction.now);
        EXPECT_LT(farm.dueAt(), transaction.now + kDay);
    });
}
