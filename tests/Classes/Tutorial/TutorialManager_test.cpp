/*
 * Runs the tutorial from chosen steps and checks which step follows, what is saved on the server
 * and whether the map is left locked. A step is set in the user controller and then taken up by
 * start(), so the two belong together. A lesson whose object is not there must let go of the map,
 * since the player could not do what it waits for. RunningLesson adds what the bubbles need and
 * lets time pass, so that lessons play through.
 */
#include "Classes/Tutorial/TutorialManager.h"

#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/Tutorial/TutorialDemoWindow.h"
#include "Classes/Tutorial/TutorialProtocol.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/support/Finger.h"
#include "tests/support/ProducingFarm.h"
#include "tests/support/TestFont.h"

using testing::ElementsAre;
using testing::IsEmpty;

// The farm has no house, hens, stump, guest, car or station.
class TutorialRunner : public ProducingFarm, public TutorialProtocol {
protected:
    static TutorialManager& tutorial() { return *TutorialManager::instance(); }
    void tutorialStarted() override { news.emplace_back("started"); }
    void tutorialEnded() override { news.emplace_back("ended"); }

    void startAt(int step) {
        user.setTutorialStep(step);
        tutorial().start();
    }
    static bool isMapLocked() {
        // The map can be locked in two ways: its objects are disabled, or someone holds its
        // scrolling. Either one counts.
        const MainMap& map = *MainMap::instance();
        return map.getAreMapObjectsDisabled() || !map.getLockMapScrollingTargets().empty();
    }

    std::vector<std::string> news;
    // Declared after news, so it is destroyed first and no message can reach a list that is gone.
    Listening<TutorialProtocol> listening{this};
};

TEST_F(TutorialRunner, TheScriptAndNotTheNumberTellsWhichStepIsNext) {
    // The order jumps about: 42 is followed by 80, 83 by 90 and 99 by 43. Steps with nothing after
    // them give 0, and so does -1.
    const std::pair<int, int> steps[] = {{0, 1},   {7, 8},  {42, 80}, {83, 90}, {93, 99},
                                         {99, 43}, {77, 0}, {78, 0},  {-1, 0}};
    for (const auto& [step, next] : steps) EXPECT_EQ(tutorial().getNextStep(step), next) << step;
    EXPECT_EQ(tutorial().seekToNextStep(12), 34);
    EXPECT_EQ(tutorial().getPhase(33), 8);
}

TEST_F(TutorialRunner, ALevelSavesTheStepOfItsLessonOnce) {
    startAt(99);
    // Levels 3, 4, 5 and 6 save 43, 53, 57 and 68. Levels 2 and 7 have no lesson here, and the
    // second 3 must not save again.
    for (const int level : {2, 3, 3, 4, 5, 6, 7}) tutorial().updateLevel(level);
    EXPECT_THAT(takeSentCommands(), ElementsAre("checkTutorialStep step=43", "checkTutorialStep step=53",
                                                "checkTutorialStep step=57", "checkTutorialStep step=68"));
    EXPECT_FALSE(tutorial().isActive()) << "not before the level-up window has closed";

    // With step -1 a new level brings no lesson.
    startAt(-1);
    tutorial().updateLevel(3);
    EXPECT_EQ(user.getTutorialStep(), -1);
}

TEST_F(TutorialRunner, ALevelThatWasLostWithTheLinkBringsItsLessonAgain) {
    startAt(99);
    tutorial().updateLevel(3);
    // cleanUp has to forget which levels were handled. Otherwise the second level 3 would count as
    // a repeat, and its lesson would be lost.
    tutorial().cleanUp();
    startAt(99);
    tutorial().updateLevel(3);
    EXPECT_EQ(user.getTutorialStep(), 43);
}

TEST_F(TutorialRunner, ListenersHearOfEachBeginningAndEndOnce) {
    startAt(68);
    startAt(69);
    startAt(72);
    startAt(70);
    startAt(-1);
    // Five starts give two messages; a start that changes nothing for the listeners stays silent.
    EXPECT_THAT(news, ElementsAre("ended", "started"));
}

TEST_F(TutorialRunner, AStepWithoutALessonOrItsObjectKeepsItsNumberAndLocksNothing) {
    for (const int step : {78, 500, 43, 53, 73, 80}) {
        SCOPED_TRACE(step);
        // Step 68 locks the map first, so the check after the next start shows that a lock is
        // released and not merely never taken.
        startAt(68);
        ASSERT_TRUE(isMapLocked());
        startAt(step);
        pass(2);
        EXPECT_FALSE(isMapLocked());
        EXPECT_FALSE(tutorial().isActive());
        EXPECT_EQ(user.getTutorialStep(), step);
    }
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

TEST_F(TutorialRunner, WithoutTheStumpItsLessonIsPassedOver) {
    // Here the missing object does move the tutorial on: step 90 is left for 99, and that is
    // saved.
    startAt(90);
    EXPECT_THAT(takeSentCommands(), ElementsAre("checkTutorialStep step=99"));
    EXPECT_FALSE(isMapLocked());
}

TEST_F(TutorialRunner, NothingThatItWaitedForSurvivesAReconnect) {
    startAt(68);
    tutorial().cleanUp();
    // Time for calls that were still scheduled; they must not lock the map again after the
    // clean-up.
    pass(2);
    EXPECT_FALSE(isMapLocked());
    EXPECT_EQ(user.getTutorialStep(), 68);
    EXPECT_TRUE(tutorial().isActive()) << "the next load starts it again";
}

class RunningLesson : public TutorialRunner {
protected:
    RunningLesson() {
        for (const char* const font : {"font_caption.fnt", "font_description.fnt"}) writeFont(font);
        setTable(&DataHolder::guests, Record{});
    }

    void tapBubble() {
        // The bubble takes a while to open. A failed ASSERT leaves this helper but not the test
        // that called it.
        stage.run(1.5f);
        ASSERT_TRUE(WindowManager::instance()->haveWindow("TutorialBubble"));
        Finger::tap({10, 10});
    }
};

TEST_F(RunningLesson, TheSecondLevelIsNotAwaitedWhenItIsPast) {
    startAt(6);
    stage.run(15);
    EXPECT_THAT(takeSentCommands(), ElementsAre("checkTutorialStep step=7", "checkTutorialStep step=8"));
}

TEST_F(RunningLesson, ADemonstrationThatIsTakenAwayMovesOnOnce) {
    startAt(4);
    stage.run(15);
    ASSERT_TRUE(TutorialDemoWindow::existing());
    // The first call closes the demonstration and moves on; the second finds nothing to close and
    // must not skip a further step.
    tutorial().closeTutorialWindows();
    tutorial().closeTutorialWindows();
    EXPECT_FALSE(TutorialDemoWindow::existing());
    EXPECT_EQ(user.getTutorialStep(), 8) << "no bed is to be sown, and the level is reached";
}

TEST_F(RunningLesson, AFriendWithoutAMarketIsLeftAgain) {
    user.setIsUserFarm(false);
    // On a visit step 60 opens a bubble, and after one tap the lesson leaps to 66, as the friend
    // has no market to show.
    startAt(60);
    tapBubble();
    EXPECT_THAT(takeSentCommands(), ElementsAre("checkTutorialStep step=66"));
}

TEST_F(RunningLesson, AVisitThatIsOverIsNotTaughtAtHome) {
    // Step 61 belongs to a visit, but the player is at home, so the rest of it is skipped up to
    // 67.
    startAt(61);
    tapBubble();
    EXPECT_EQ(user.getTutorialStep(), 67);
    EXPECT_FALSE(isMapLocked());
}

TEST_F(RunningLesson, ALevelOnAVisitLeavesThePlayerFreeToGoHome) {
    user.setIsUserFarm(false);
    startAt(60);
    stage.run(1.5f);
    ASSERT_TRUE(isMapLocked());
    tutorial().updateLevel(6);
    EXPECT_FALSE(isMapLocked());
    // The bubble of the broken-off lesson must not come back, neither by this tap nor by a call
    // still scheduled.
    Finger::tap({10, 10});
    stage.run(1.5f);
    EXPECT_FALSE(WindowManager::instance()->haveWindow("TutorialBubble"));
    EXPECT_EQ(user.getTutorialStep(), 68) << "it begins when the level-up window has closed";
}

TEST_F(RunningLesson, TheOrderOfAGuestWhoHasLeftIsPassedOver) {
    startAt(49);
    tapBubble();
    // Two bubbles are tapped away; with no guest on the farm the lesson then moves to 52.
    tapBubble();
    EXPECT_EQ(user.getTutorialStep(), 52);
    EXPECT_FALSE(isMapLocked());
}

TEST_F(RunningLesson, RainIsTaughtAtTheEdgeOfTheGrid) {
    user.setEnvConfig(Record{{"rainMinLevel", 3}, {"rainEffectPerSecond", 1}, {"rainMaxEffect", 5}});
    // Puts the bed in a corner, on the first cell in x and the last in y, so that its neighbours
    // on two sides are off the grid.
    record(Bed).x = MainMapModel::kFirstCell;
    record(Bed).y = MainMapModel::kLastCell;
    startAt(69);
    tutorial().startProduction(Bed, Wheat, 1);
    stage.run(1.5f);
    ASSERT_TRUE(TutorialDemoWindow::existing());
    TutorialDemoWindow::existing()->clcClose(nullptr);
    stage.run(15);
    EXPECT_EQ(user.getTutorialStep(), 103) << "it waits for the cloud";
}
