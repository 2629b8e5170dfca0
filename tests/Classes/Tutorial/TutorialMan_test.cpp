/*
 * Checks the tutor who stands on the map: a tap on him opens a bubble or a demonstration,
 * depending on the words he was given. The tests set his words, tap at his cell and then ask
 * WindowManager what is open. A demonstration puts a record of its own among the player's map
 * objects, so the size of that list shows whether it has tidied up after itself.
 */
#include "Classes/Tutorial/TutorialMan.h"

#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/Tutorial/TutorialDemoWindow.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Finger.h"
#include "tests/support/TestFont.h"

#include <gmock/gmock.h>

class Tutor : public testing::Test {
protected:
    Tutor() {
        for (const char* const font : {"font_caption.fnt", "font_description.fnt"}) writeFont(font);
        setTable(&DataHolder::guests, Record{});
        setTable(&DataHolder::artikuls, Record{});
        tutor = TutorialMan::create("thing", {28, 16}, 67);
        stage.run(0.6f);
    }

    static void tapHim() {
        // Aims 15 points above the anchor of his first cell, so it also shows whether he still
        // stands there.
        Finger::tap(MainMapModel::instance()->getPlaceholderAtPos(28, 16)->anchoredToWorld({0, 15}));
    }
    static bool isOpen(const char* window) { return WindowManager::instance()->haveWindow(window); }

    FarmStage stage;
    ErrorLog log;
    TutorialMan* tutor = nullptr;
};

TEST_F(Tutor, ATapOnHimOpensABubbleThatOnlyALaterTapCloses) {
    tutor->setWords("a", 0, "b", DemoNone);
    tapHim();
    ASSERT_TRUE(isOpen("TutorialBubble"));
    Finger early;
    // This press begins as soon as the bubble is open. Lifting the finger 0.6 seconds later must
    // not close it; a fresh tap then does.
    early.press({10, 10});
    stage.run(0.6f);
    early.lift();
    ASSERT_TRUE(isOpen("TutorialBubble"));
    tapHim();
    EXPECT_FALSE(isOpen("TutorialBubble"));
}

TEST_F(Tutor, HeIgnoresTapsWhileSomethingElseLocksTheMap) {
    tutor->setWords("a", 0, "b", DemoNone);
    // Two holders lock the map, the tutor and the map itself. It is the second, foreign lock that
    // makes him deaf to the tap.
    MainMap::instance()->setLockMapScrolling(tutor, true);
    MainMap::instance()->setLockMapScrolling(MainMap::instance(), true);
    tapHim();
    EXPECT_FALSE(isOpen("TutorialBubble"));
}

TEST_F(Tutor, HeStaysWhenHeIsSentOffTheGrid) {
    // The cell is off the grid, so the move is logged and given up, and the tap at his old cell
    // still finds him.
    tutor->moveMan({500, 2});
    EXPECT_THAT(log.messages(), testing::Contains("Can't get plceholder at pos 500 2"));
    tutor->setWords("a", 0, "b", DemoNone);
    tapHim();
    EXPECT_TRUE(isOpen("TutorialBubble"));
}

TEST_F(Tutor, HisDemonstrationLeavesNoRecordHoweverItCloses) {
    // A reference to the live list, so the sizes below follow each opening and closing.
    const MapObjects& records = *UserController::instance()->getMapObjects();
    tutor->setWords("a", 0, "b", DemoSowing);
    tapHim();
    EXPECT_EQ(records.size(), 1u);
    TutorialDemoWindow::existing()->clcClose(nullptr);
    EXPECT_EQ(records.size(), 0u);

    tapHim();
    EXPECT_EQ(records.size(), 1u);
    // The second way to close goes through WindowManager and not through the button, and has to
    // remove the record as well.
    WindowManager::instance()->safeRemoveAllWindowsAfter(tutor);
    EXPECT_EQ(records.size(), 0u);
    EXPECT_FALSE(TutorialDemoWindow::existing());
}

TEST_F(Tutor, HisDemonstrationTakesNothingFromAFarmThatIsLoadedAnew) {
    setTable(&DataHolder::artikuls,
             Record{{"1", FarmStage::item({{"choice", "yard"}, {"animals", List{2}}})},
                    {"2", FarmStage::item({{"choice", "animal"}, {"behavior", "hen"}})}});
    tutor->setWords("a", 0, "b", DemoSowing);
    tapHim();
    ASSERT_TRUE(TutorialDemoWindow::existing());
    // Loading replaces the records while the demonstration is open. Its clean-up must not take one
    // of the new ones: the yard and two fence layers make exactly 3.
    stage.load({FarmStage::object(1, 1)});
    EXPECT_FALSE(TutorialDemoWindow::existing());
    EXPECT_EQ(UserController::instance()->getMapObjects()->size(), 3u)
        << "the yard and both layers of its fence";
}
