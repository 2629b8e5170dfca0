/*
 * Drives a window that holds back an action which would spend the player's last wheat until Yes is
 * tapped. warn() names two actions, opens the window and returns it; the tests then leave it in
 * different ways and read the bakery's slot or the wheat count to see whether the baking took
 * place. Time has to be run on in between, both before Yes is accepted and before the window is
 * gone.
 */
#include "Classes/LastCrop/LastCrop.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/UserController/UserController.h"
#include "tests/support/Products.h"
#include "tests/support/WindowStage.h"

#include <gtest/gtest.h>

namespace {

constexpr int kWheat = 1;
constexpr int kBakery = 5;
constexpr int kBread = 12;

enum Button { Close, Yes, No };

// The player has one wheat, and a bakery with two slots that bakes bread from it.
class LastCropTest : public testing::Test {
protected:
    LastCropTest() {
        setProducts({{kWheat, "wheat"}});
        const Record typeInfo{{"choice", "manufacture"}, {"slotsDefault", 2}, {"slotsMax", 2}};
        setTable(&DataHolder::artikuls, Record{{"50", Record{{"id", 50}, {"typeInfo", typeInfo}}}});
        const NQ::NQAmfCpp recipes =
            Record{{"12", Record{{"id", kBread}, {"harvestTime", 60}, {"costs", Record{{"1", 1}}}}}};
        RecipeData::instance()->create(&recipes);
        user.setResources(Record{{"1", 1}});
        MapController::instance()->setIsStartOnLoadComplete(false);
        user.setMapObjects(Record{{"5", Record{{"id", kBakery}, {"artikulId", 50}}}}, false);
    }

    LastCrop* warn() {
        LastCrop* const warning = LastCrop::instance();
        warning->init(kWheat);
        // The order of these two calls matters: the baking is named last and so is the one that
        // Yes carries out.
        warning->setOrderAccept(3);
        warning->setManufactureAccept(kBakery, kBread, 2);
        stage.open(warning);
        return warning;
    }
    int recipeAt(int slot) {
        // A recipe id of 0 stands for an empty slot.
        return user.getMapObjectDataForObjectId(kBakery)->getProductAtSlot(slot)->recipeId;
    }

    WindowStage stage{{"btn_yes.png"}};
    UserController& user = *UserController::instance();
};

}

TEST_F(LastCropTest, YesDoesWhatWasNamedLastAndOnlyOnce) {
    LastCrop* const warning = warn();
    stage.tap(warning, Yes); // nobody has read it yet
    EXPECT_EQ(recipeAt(2), 0);
    stage.run(1);
    stage.tap(warning, Yes);
    EXPECT_EQ(recipeAt(2), kBread);
    EXPECT_EQ(user.getResourceCount(kWheat), 0);

    *user.getMapObjectDataForObjectId(kBakery)->changeProductAtSlot(2) = {};
    // Slot and wheat are restored so that a second Yes could bake again; an empty slot afterwards
    // shows that it did nothing.
    user.setResources(Record{{"1", 1}});
    warning->onYes(nullptr);
    stage.run(0.5f);
    EXPECT_EQ(recipeAt(2), 0);
    EXPECT_FALSE(WindowManager::instance()->haveWindow("LastCrop"));
}

TEST_F(LastCropTest, EveryOtherWayOutKeepsTheCrop) {
    const std::function<void(LastCrop*)> ways[] = {
        [this](LastCrop* warning) { stage.tap(warning, No); },
        [this](LastCrop* warning) { stage.tap(warning, Close); },
        [](LastCrop* warning) { warning->onBackKey(); },
        [](LastCrop*) { Finger::tap({1, 1}); },
    };
    for (const auto& leave : ways) {
        SCOPED_TRACE(&leave - ways);
        // No time passes between opening and leaving: unlike Yes, these ways must work at once.
        leave(warn());
        stage.run(0.5f);
        ASSERT_FALSE(WindowManager::instance()->haveWindow("LastCrop"));
        EXPECT_EQ(user.getResourceCount(kWheat), 1);
    }
}
