/*
 * Tests how the lessons of a new player delay news of a level until the step that teaches it. A
 * test settles ann at a level and step, raises her level with game.happen or a step, and then
 * reads which levels she was told of. Reading takes the messages away, so each check covers only
 * what came since the last one.
 */
#include "tests/server/Village.h"

using testing::ElementsAre;
using testing::IsEmpty;

class Lessons : public Village {
protected:
    void settle(int level, int step) {
        usePlan(R"({"like": "first", "level": )" + std::to_string(level) + R"(, "tutorialStep": )" +
                std::to_string(step) + "}");
        ann = newPlayer("ann");
        // Drops the answers to the login, so that they do not count as news.
        ann->messages.clear();
    }
    void reachStep(int step) { send(ann, "checkTutorialStep", {{"step", step}}); }
    void play(int seconds) {
        // Moves in steps of 5 seconds, so that things which follow from one another come in turn;
        // a span that is no multiple of 5 is rounded up.
        for (const int end = now + seconds; now < end;) {
            now += 5;
            game.doWhatIsDue();
        }
    }

    // Since the last call.
    std::vector<int> told(const char* code, const char* key) {
        std::vector<int> values;
        // The exchange empties the list, including messages with other codes, which a later call
        // can then no longer find.
        for (const Value& message : std::exchange(ann->messages, {})) {
            if (!eventIn(message, code).isUndef())
                values.push_back(eventIn(message, code).at(key).intValue());
        }
        return values;
    }
    std::vector<int> levelUps() { return told("levelUp", "newLevel"); }
    Value guests() { return farmOf(ann->uid).record.at("guests").at("slots"); }

    Player ann;
};

TEST_F(Lessons, TheSownBedsBringTheSecondLevelOnce) {
    settle(1, 0);
    reachStep(5);
    EXPECT_THAT(levelUps(), IsEmpty());
    reachStep(7);
    EXPECT_THAT(levelUps(), ElementsAre(2));
    // Reporting the step again brings neither the level nor its 10 points of experience a second
    // time.
    reachStep(7);
    EXPECT_THAT(levelUps(), IsEmpty());
    EXPECT_EQ(farmOf(ann->uid).exp(), 10);
}

TEST_F(Lessons, ALevelWithALessonIsToldAtItsStep) {
    settle(2, 99);
    // Each level with the step at which it is told. A step of 0 marks level 7, which has no lesson
    // and is told at once.
    for (const auto& [level, step] : {std::pair{3, 43}, {4, 53}, {5, 57}, {6, 68}, {7, 0}, {8, 70}}) {
        game.happen(ann->uid, "levelUp");
        if (step != 0) {
            // A step other than the one waited for releases nothing.
            reachStep(99);
            EXPECT_THAT(levelUps(), IsEmpty()) << level;
            reachStep(step);
        }
        EXPECT_THAT(levelUps(), ElementsAre(level));
    }
    ASSERT_EQ(guests().size(), 1);
    EXPECT_EQ(guests().at("1").at("guestId").intValue(), 1322);
}

TEST_F(Lessons, WhatIsHeldBackComesAllTheSame) {
    settle(2, 99);
    game.happen(ann->uid, "levelUp");
    // Without the step the level is told anyway within 35 seconds.
    play(35);
    EXPECT_THAT(levelUps(), ElementsAre(3));
    reachStep(43);
    EXPECT_EQ(guests().size(), 1);

    game.happen(ann->uid, "levelUp");
    // Level 5 pushes out the waiting 4 and is then held back itself, so only 4 is heard.
    game.happen(ann->uid, "levelUp");
    EXPECT_THAT(levelUps(), ElementsAre(4)) << "the next level pushes it out";
}

TEST_F(Lessons, ALoginFindsTheLessonThatWasMissedAndNoSecondReward) {
    settle(2, 99);
    game.happen(ann->uid, "levelUp");
    ann = logIn(ann->pass);
    // The login already shows the new level, so no separate news of it may follow; the step is set
    // to 43 to let the lesson begin.
    play(60);
    EXPECT_THAT(levelUps(), IsEmpty());
    EXPECT_EQ(farmOf(ann->uid).record.at("tutorialStep").intValue(), 43);
    EXPECT_EQ(guests().size(), 1);
}

TEST_F(Lessons, ARecordDuringPlayBringsTheLevelThatWasHeldBack) {
    settle(2, 99);
    game.happen(ann->uid, "levelUp");
    // Asking for the record releases the level at once and moves the step to the lesson.
    send(ann, "getMyInfo");
    EXPECT_THAT(levelUps(), ElementsAre(3));
    EXPECT_EQ(farmOf(ann->uid).record.at("tutorialStep").intValue(), 43);
}

TEST_F(Lessons, NothingIsHeldBackOnceTheyAreOver) {
    // A step of -1 means that the lessons are over.
    settle(2, -1);
    game.happen(ann->uid, "levelUp");
    EXPECT_THAT(levelUps(), ElementsAre(3));
}

TEST_F(Lessons, ItRainsOnlyAfterTheLessonOfRain) {
    settle(7, 69);
    // A dry hour before the flag, and rain within an hour after it, shows that it is the flag that
    // lets it rain.
    play(3600);
    EXPECT_THAT(told("newRain", "till"), IsEmpty());
    send(ann, "enableEnvironmentFlag", {{"flag", "rainEnabled"}});
    play(3600);
    EXPECT_THAT(told("newRain", "till"), testing::Not(IsEmpty()));
}
