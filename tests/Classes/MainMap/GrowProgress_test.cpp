/*
 * Tests the popup that counts down a crop, a tree, animals, a building or the station's repair,
 * and sells their end for brilliants. Each test sets an end time against a clock that stands at
 * 1000, opens the popup through show(), and reads its labels and bar or taps its button. What a
 * press did is read from the player's money and the commands sent. Taps count only after a short
 * wait, so pressSpeedUp() lets time pass first.
 */
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/TrainStationMapObject.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "EngineExtensions/ProgressBar/ProgressBar.h"
#include "tests/support/Finger.h"
#include "tests/support/ProducingFarm.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFont.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

class GrowthPopup : public ProducingFarm {
protected:
    GrowthPopup() {
        std::map<std::string, engine::Rect> frames;
        for (const char* const picture : {"xp_bar_bar.png", "button_accelerate.png"})
            frames[picture] = {0, 0, 100, 100};
        writeAtlas("Interface", Letters(100, std::string(100, 'W')), frames);
        writeFont("font_default.fnt");
    }

    // As the fan does.
    static void show(int objectId, int slotNumber = 1) {
        GrowProgress::instance()->showForMapObject(objectId, slotNumber);
        SowingFan::instance()->hideSowingFan();
        // Frees at once what the calls above have let go of, so that existing() tells the truth
        // about a popup that did not stay.
        engine::drainAutoreleasePool();
    }

    template <class T>
    static std::vector<T*> parts() {
        std::vector<T*> found;
        // Looks at direct children only; the popup must exist, or this fails on a null pointer.
        for (const auto& child : GrowProgress::existing()->getChildren()) {
            if (T* const part = dynamic_cast<T*>(child.get())) found.push_back(part);
        }
        return found;
    }
    static std::vector<std::string> texts() {
        std::vector<std::string> found;
        for (const HtmlLabel* const label : parts<HtmlLabel>()) found.push_back(label->getString());
        return found;
    }
    static std::string timeText(int seconds) { return centered(Utils::getTimeStr(seconds, false)); }
    static float percentFilled() {
        return parts<ProgressBar>().at(0)->getBarSprite()->getContentSize().width;
    }
    static engine::Point placeOfSpeedUp() {
        return parts<ButtonsController>().at(0)->getChildren().at(0)->toWorld({50, 50});
    }
    static void tapSpeedUp() { Finger::tap(placeOfSpeedUp()); }
    void pressSpeedUp() {
        // Waits until the button takes presses. tapSpeedUp() alone is for testing a tap that comes
        // too soon.
        stage.run(1.1f);
        tapSpeedUp();
    }
};

// Wheat takes 600 seconds, and 450 left means that a quarter is gone. With one second left the bar
// shows 99, as 599 of 600 is rounded down.
TEST_F(GrowthPopup, CountsDownAndClosesWhenTheCropIsRipe) {
    slot(Bed) = {1450, Wheat};
    show(Bed);
    EXPECT_THAT(texts(), UnorderedElementsAre(centered("Wheat"), timeText(450), "4"));
    EXPECT_EQ(percentFilled(), 25);
    pass(449);
    EXPECT_THAT(texts(), Contains(timeText(1)));
    EXPECT_EQ(percentFilled(), 99);
    pass(1);
    EXPECT_FALSE(GrowProgress::existing());
}

TEST_F(GrowthPopup, ATouchElsewhereClosesItForFree) {
    slot(Tree) = {1050, FirstApples};
    show(Tree);
    EXPECT_THAT(texts(), Contains(centered("The tree")));
    // Far from the popup and its button.
    Finger::tap({900, 600});
    EXPECT_FALSE(GrowProgress::existing());
    EXPECT_EQ(user.getMoneyBrilliant(), 10);
}

TEST_F(GrowthPopup, ItsButtonCannotBePressedThroughADialog) {
    slot(Bed) = {1450, Wheat};
    show(Bed);
    // Lies above the popup, so the press below must not reach the button although it is aimed at
    // its place.
    ConfirmGoToBank::openBankGold();
    pressSpeedUp();
    EXPECT_EQ(user.getMoneyBrilliant(), 10);
}

// The second animal was done at 900 and is left out. The popup shows the longest time left, 300,
// and twice the price of 4.
TEST_F(GrowthPopup, OnePressEndsTheWorkOfAllAnimalsThatAreNotDone) {
    record(Yard).getProducts() = {{1100, Wheat}, {900, Wheat}, {1300, Wheat}};
    show(Yard);
    EXPECT_THAT(texts(), UnorderedElementsAre(centered("Wheat"), timeText(300), "8"));
    pressSpeedUp();
    EXPECT_FALSE(GrowProgress::existing());
    EXPECT_EQ(user.getMoneyBrilliant(), 2);
    EXPECT_THAT(takeSentCommands(),
                ElementsAre("speedUpProduction objectId=4 slot=1", "speedUpProduction objectId=4 slot=3"));
}

TEST_F(GrowthPopup, SpeedsUpNoAnimalWhenThePlayerCannotPayForAll) {
    // One brilliant short of 3 times 4. Two animals could be paid for, but the purchase must be
    // whole or not happen.
    user.updateMoney(1000, 11);
    record(Yard).getProducts() = {{1100, Wheat}, {1200, Wheat}, {1300, Wheat}};
    show(Yard);
    pressSpeedUp();
    EXPECT_FALSE(GrowProgress::existing());
    EXPECT_TRUE(ConfirmGoToBank::existing());
    EXPECT_EQ(user.getMoneyBrilliant(), 11);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

TEST_F(GrowthPopup, ATapBeforeThePriceCanBeSeenCostsNothing) {
    slot(Bed) = {1450, Wheat};
    show(Bed);
    // The early tap is swallowed: it neither buys nor closes the popup, and a later press still
    // works.
    stage.run(0.2f);
    tapSpeedUp();
    EXPECT_EQ(user.getMoneyBrilliant(), 10);
    ASSERT_TRUE(GrowProgress::existing());
    pressSpeedUp();
    EXPECT_EQ(user.getMoneyBrilliant(), 6);
}

TEST_F(GrowthPopup, ATouchThatIsHandedOnIsAWholeTap) {
    const auto handOn = [](engine::Point place) {
        // Touches count y from the top of the window and places count it from the bottom, so y is
        // turned over.
        const float height = engine::Director::instance().getWindowSize().height;
        GrowProgress::existing()->handleTouch(engine::Touch::create(0, {place.x, height - place.y}));
    };
    slot(Bed) = {1450, Wheat};
    show(Bed);
    // One call has to do the work of press and lift together, as no lift follows. Elsewhere it
    // closes the popup for nothing, and on the button it pays 4.
    handOn({900, 600});
    EXPECT_FALSE(GrowProgress::existing());
    EXPECT_EQ(user.getMoneyBrilliant(), 10);

    show(Bed);
    stage.run(1.1f);
    handOn(placeOfSpeedUp());
    EXPECT_FALSE(GrowProgress::existing());
    EXPECT_EQ(user.getMoneyBrilliant(), 6);
}

TEST_F(GrowthPopup, TheBarMovesForABuildingThatTakesLongerThanTheCatalogueSays) {
    // The 100 seconds left when the popup opens serve as the whole span, so after 50 the bar
    // stands at half.
    record(Factory).setFinishBuildingTime(1100);
    show(Factory);
    EXPECT_THAT(texts(), Contains(centered("The manufacture")));
    pass(50);
    EXPECT_EQ(percentFilled(), 50);
}

TEST_F(GrowthPopup, EndsTheRepairOfTheStation) {
    const engine::Ref<TrainStationMapObject> station = TrainStationMapObject::create("thing");
    setTable(&DataHolder::trainSettings, Record{{"repairSpeedUpPrice", 7}});
    user.getTrainData().buildingTime = 1200;
    // The slot number picks the station here, so the labels show its 200 seconds and its price of
    // 7 and not those of the object with this id.
    show(Factory, GrowProgress::kTrainStationSlot);
    EXPECT_THAT(texts(), testing::IsSupersetOf({timeText(200), std::string("7")}));
    pressSpeedUp();
    EXPECT_EQ(user.getMoneyBrilliant(), 3);
    // The end now lies before the present second, so the repair is over.
    EXPECT_LT(user.getTrainData().buildingTime, 1000);
    EXPECT_THAT(takeSentCommands(), ElementsAre("repairTrainSpeedUp"));
}

TEST_F(GrowthPopup, StaysAwayWhenThereIsNothingToTellOf) {
    // An object that does not exist, and a bed on which nothing grows. Both leave a message in the
    // log and no popup.
    for (const auto& [objectId, message] :
         {std::pair{99, "no data for id 99"}, {Bed, "recipeData == NULL"}}) {
        const ErrorLog log;
        show(objectId);
        EXPECT_THAT(log.messages(), Contains(message));
        EXPECT_FALSE(GrowProgress::existing());
    }
}
