/*
 * Builds a farm whose objects have a given production time left, and checks which notifications
 * are due and after how many seconds. Artikuls are reduced to what the handler looks at, and
 * farm() and secondsUntilPushes() translate between seconds left and absolute times. Expected
 * results are maps from push id to seconds.
 */
#include "Classes/LocalPushHandler/LocalPushHandler.h"

#include "NQ/Time.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeClock.h"
#include "tests/support/Player.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using NQ::NQAmfCpp;
using Times = std::map<int, int>;

namespace {

// The values serve as artikul ids and start at 1, so Bee is 8 and the 99 used below belongs to no
// artikul.
enum Artikul { Bed = 1, Mill, Tree, SheepYard, BeeYard, YardOfNobody, Sheep, Bee };

class LocalPushHandlerTest : public testing::Test {
protected:
    LocalPushHandlerTest() {
        NQAmfCpp artikuls;
        const auto add = [&](int id, const char* choice, Record more = {}) {
            NQAmfCpp typeInfo = std::move(more);
            typeInfo["choice"] = choice;
            typeInfo["slotsDefault"] = 1;
            artikuls[std::to_string(id)] = Record{{"id", id}, {"typeInfo", typeInfo}};
        };
        add(Bed, "bed");
        add(Mill, "manufacture");
        add(Tree, "tree");
        // A yard has no kind of its own; the behavior of its animal decides, so the animal is
        // looked up by this id.
        add(SheepYard, "yard", {{"animals", List(1, int{Sheep})}});
        add(BeeYard, "yard", {{"animals", List(1, int{Bee})}});
        add(YardOfNobody, "yard", {{"animals", List(1, 99)}});
        add(Sheep, "animal", {{"behavior", "sheep"}});
        add(Bee, "animal", {{"behavior", "bee"}});
        setTable(&DataHolder::artikuls, artikuls);
    }

    // Objects, each with the seconds that its production has left.
    NQAmfCpp farm(const std::vector<std::pair<int, int>>& working) const {
        NQAmfCpp objects;
        int id = 0;
        for (const auto& [artikul, secondsLeft] : working) {
            // The end is an absolute time. A slot with 0 seconds left has ended just now.
            const Record slot{{"hTime", now + secondsLeft}, {"recipeId", 1}};
            const Record object{{"id", ++id}, {"artikulId", artikul}, {"production", Record{{"1", slot}}}};
            objects.add(object);
        }
        return objects;
    }
    Times secondsUntilPushes() const {
        Times times = LocalPushHandler::getDueTimes();
        for (auto& [id, time] : times) time -= now;
        return times;
    }

    TestFolders folders;
    FakeClock clock;
    ErrorLog log;
    UserController& user = *UserController::instance();
    // Declared after the clock, so the time is read with the fake clock already in place, and both
    // helpers use this one value.
    const int now = NQTime();
};

}

TEST_F(LocalPushHandlerTest, EachKindIsToldWhenItsLastProductionEnds) {
    // Without a player there is nothing to tell. With one, push 1000 is due after two days,
    // whatever the farm does.
    EXPECT_EQ(secondsUntilPushes(), Times());
    setPlayer(5);
    EXPECT_EQ(secondsUntilPushes(), Times({{1000, 172800}}));

    user.setMapObjects(farm({{Bed, 60},
                             {Bed, 300},
                             {Bed, 120},
                             {Mill, 0},
                             {Tree, 50},
                             {SheepYard, 900},
                             {BeeYard, 70},
                             {YardOfNobody, 80}}),
                       false);
    // The beds end after 60, 300 and 120 seconds, and only the latest counts. The finished mill,
    // the tree and the bees give no push, and the yard whose animal is unknown leaves just a
    // message in the log.
    EXPECT_EQ(secondsUntilPushes(), Times({{1000, 172800}, {1001, 300}, {1004, 900}}));
    EXPECT_THAT(log.messages(), testing::Contains("animalArtikul == NULL"));
}

TEST_F(LocalPushHandlerTest, TheyComeInTimeAlsoWhenTheServersClockIsAhead) {
    const int lead = 10 * 365 * 86400;
    setPlayer(5);
    user.setServerTime(now + lead);
    // By the server's clock the bed has 300 seconds left and the mill ended a second ago. Without
    // taking the lead off, the bed's push would come ten years late.
    user.setMapObjects(farm({{Bed, lead + 300}, {Mill, lead - 1}}), false);
    EXPECT_EQ(secondsUntilPushes(), Times({{1000, 172800}, {1001, 300}}));
}

TEST_F(LocalPushHandlerTest, DuringAVisitTheyAreAboutThePlayersOwnFarm) {
    setPlayer(5);
    user.setMapObjects(farm({{Mill, 60}}), false);
    user.setIsUserFarm(false);
    // The visited farm's bed would give push 1001 after 300 seconds. Only the mill from home is
    // expected, as 1007 after 60.
    user.setMapObjects(farm({{Bed, 300}}), true);
    EXPECT_EQ(secondsUntilPushes(), Times({{1000, 172800}, {1007, 60}}));
}
