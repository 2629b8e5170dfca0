/*
 * Feeds the assistance manager with timed storage events and notes at which of them a hint window
 * opens. A hint comes after many events or after a few quick ones, with limits taken from the
 * settings table. The fixture sets no limits itself, so a test can also see what happens before
 * they arrive.
 */
#include "Classes/Assistance/AssistanceManager.h"

#include "Classes/Assistance/AssistanceWindow.h"
#include "Classes/Barn/BarnSilo.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Player.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

class Assistance : public testing::Test {
protected:
    // Level 24 still gets hints, level 25 no longer does.
    Assistance() { setPlayer(24); }

    static void setLimits() {
        setTable(&DataHolder::settings,
                 Record{{"hintClickGroupSize", 3}, {"hintClickGroupTime", 10}, {"hintClickMaxCount", 5}});
    }

    // Those of the events at which the hint opens.
    static std::vector<long> hintsAt(AssistanceType storage, const std::vector<long>& times) {
        std::vector<long> hints;
        for (const long time : times) {
            AssistanceManager::instance()->processAction(storage, time);
            if (!AssistanceWindow::existing()) continue;
            hints.push_back(time);
            // The window is removed at once, so that the next one found is a new hint.
            AssistanceWindow::existing()->safeRemove();
        }
        return hints;
    }

    FarmStage stage;
    const ErrorLog log;
};

TEST_F(Assistance, ComesWithTheSixthEventOrAfterFourQuickOnes) {
    setLimits();
    // Ten seconds apart, the events are too slow for a group, so the sixth, at 150, exceeds the
    // maximum of 5. The barn's fourth event, at 205, exceeds the group size of 3 within 10
    // seconds.
    EXPECT_THAT(hintsAt(AssistanceSilo, {100, 110, 120, 130, 140, 150, 160}), ElementsAre(150));
    EXPECT_THAT(hintsAt(AssistanceBarn, {200, 202, 204, 205, 206}), ElementsAre(205));
}

TEST_F(Assistance, CountsOneEventASecondForBothStorages) {
    setLimits();
    EXPECT_THAT(hintsAt(AssistanceSilo, {100}), IsEmpty());
    // The silo has used up second 100, and 101 counts once. That leaves the barn 101, 102, 103 and
    // 104, the last being its fourth; the silo's own event is not added to them.
    EXPECT_THAT(hintsAt(AssistanceBarn, {100, 101, 101, 101, 102, 103, 104}), ElementsAre(104));
}

TEST_F(Assistance, IsForBeginnersOnly) {
    setLimits();
    setPlayer(25);
    EXPECT_THAT(hintsAt(AssistanceSilo, {1, 2, 3, 4, 5, 6}), IsEmpty());
}

TEST_F(Assistance, ReadsItsLimitsAsSoonAsTheyAreThere) {
    EXPECT_THAT(hintsAt(AssistanceSilo, {1}), IsEmpty());
    EXPECT_THAT(log.messages(),
                ElementsAre("Assistance manager parameters are not initialized, check Settings amf"));
    setTable(&DataHolder::settings, Record{{"hintClickGroupSize", 3}, {"hintClickGroupTime", 10}});
    // Together with the event at 1, which came before the limits, the one at 4 is the fourth.
    EXPECT_THAT(hintsAt(AssistanceSilo, {2, 3, 4}), ElementsAre(4));
}

TEST_F(Assistance, LeadsNowhereOnAFarmWithoutThatBuilding) {
    AssistanceWindow::show(AssistanceBarn);
    AssistanceWindow::existing()->onButton(nullptr);
    EXPECT_FALSE(BarnSilo::existing());
}
