/*
 * Checks the windows that upgrade a house and a mill: when they open, what they charge and what
 * they change. Missing planks, points and hours are turned into prices, each in its own currency,
 * and the upgrade goes through when both currencies suffice. The confirm helper builds a window,
 * hands it to WindowManager and presses its button, after which the tests look at the sent
 * commands, the money and the object's record. The mill depends on the house, since its star
 * requires a house level.
 */
#include "Classes/GameData/MapObjectData.h"
#include "Classes/HouseUpgrade/UpgradeHouseResourceWindow.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/HouseMapObject.h"
#include "Classes/ManufactureUpgrade/ManufactureUpgradeWindow.h"
#include "Classes/ManufactureUpgrade/UpgradeResourceWindow.h"
#include "Classes/Network/ServerConnection.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Player.h"
#include "tests/support/SentCommands.h"
#include "tests/support/TestAtlas.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

// A house whose next level needs three planks and two points, and a mill whose star needs that level.
// Planks cost coins; points and hours cost brilliants.
class Upgrading : public testing::Test {
protected:
    // These are ids of objects on the map; 318, 319 and 51 below are the artikuls they are made
    // of.
    enum Object { kHouse = 1, kMill };
    static constexpr int kPlank = 7;

    Upgrading() {
        setPlayer(5);
        setTable(&DataHolder::resources,
                 Record{{"7", Record{{"storageType", "barn"}, {"price", 10}, {"priceType", 1}}}});
        setTable(&DataHolder::skills,
                 Record{{"achievementPoints", Record{{"ignorePrice", 5}, {"ignorePriceType", 2}}}});
        setTable(&DataHolder::settings, Record{{"achievementsLevelMin", 5},
                                               {"prodUpgradeSpeedUpPrice", 2},
                                               {"prodUpgradeSpeedUpPriceType", 2}});
        Record mill = FarmStage::item({{"choice", "manufacture"}});
        mill["upgrade"] = Record{{"skills", List{Record{{"skillId", "houseLevel"}, {"value", 1}}}}};
        // House 318 is level 0 and leads to 319, which is level 1 and leads nowhere, as its next
        // id is 0.
        setTable(&DataHolder::artikuls, Record{{"318", house(0, 319)}, {"319", house(1, 0)}, {"51", mill}});
        writeAtlas("Icons", {"W"}, {});
        stage.load({FarmStage::object(kHouse, 318, 28, 16), FarmStage::object(kMill, 51, 30, 16)});
        user.setResources(Record{{"7", 1}});
        ServerConnection::instance();
        // Drops what the setup has sent, so that a test sees its own commands only.
        takeSentCommands();
    }

    static Record house(int level, int nextId) {
        Record item = FarmStage::building("house");
        item["upgrade"] = Record{{"level", level},
                                 {"levelMax", 1},
                                 {"artikulId", nextId},
                                 {"skills", List{Record{{"skillId", "achievementPoints"}, {"value", 2}}}},
                                 {"resources", List{Record{{"resourceId", kPlank}, {"count", 9}},
                                                    Record{{"resourceId", kPlank}, {"count", 3}}}}};
        return item;
    }

    template <class Kind, class... Arguments>
    static void confirm(const Arguments&... arguments) {
        // The window is handed to WindowManager and not deleted here. It must be initialised
        // before it is added, and the click comes last.
        auto* const window = new Kind;
        window->initWindow(arguments..., nullptr);
        WindowManager::instance()->addWindow(window);
        window->onUpgradeClick(nullptr);
    }
    static bool isOpen(const char* window) { return WindowManager::instance()->haveWindow(window); }
    MapObjectDataBase& record(Object id) { return *user.getMapObjectDataForObjectId(id); }

    FarmStage stage;
    const ErrorLog log;
    UserController& user = *UserController::instance();
};

TEST_F(Upgrading, TheHouseOpensFromItsLevelOn) {
    for (const int level : {4, 5}) {
        setPlayer(level);
        MapController::instance()->getHouse()->onClick(nullptr);
        EXPECT_EQ(isOpen("HouseUpgradeWindow"), level == 5);
    }
}

TEST_F(Upgrading, EachCurrencyMustSufficeByItself) {
    // The full price is 2 planks at 10, so 20 coins, and 2 points at 5, so 10 brilliants. Each
    // pair is one short in one currency and rich in the other; neither may make up for the other,
    // and no plank may be bought before both are checked.
    for (const auto& [coins, brilliants] : {std::pair(19, 100), std::pair(100, 9)}) {
        user.updateMoney(coins, brilliants);
        confirm<UpgradeHouseResourceWindow>(kHouse);
        EXPECT_TRUE(isOpen("ConfirmGoToBank"));
        EXPECT_THAT(takeSentCommands(), IsEmpty());
        EXPECT_EQ(user.getResourceCount(kPlank), 1);
    }

    user.updateMoney(20, 10);
    confirm<UpgradeHouseResourceWindow>(kHouse);
    EXPECT_THAT(takeSentCommands(),
                ElementsAre("buyResource count=2 resourceId=7", "upgradeObject objectId=1"));
    // All is used up: 20 coins, 10 brilliants, and the 1 + 2 planks that the level takes.
    EXPECT_EQ(user.getMoneyGold() + user.getMoneyBrilliant() + user.getResourceCount(kPlank), 0);
    EXPECT_EQ(record(kHouse).getArtikulId(), 319);
}

TEST_F(Upgrading, EveryStartedHourIsCharged) {
    const struct {
        int worked, needed, price, workedThen;
    } cases[] = {{7199, 7200, 2, 7200}, {3599, 7200, 4, 7200}, {9000, 7200, 0, 9000}, {0, 0, 0, 0}};
    int stars = 0;
    for (const auto& [worked, needed, price, workedThen] : cases) {
        // The money is set anew in each round, while the stars add up from one round to the next.
        user.updateMoney(0, 10);
        record(kMill).setProductionTime(worked);
        confirm<UpgradeResourceWindow>(kMill, needed, std::map<int, int>());
        EXPECT_EQ(10 - user.getMoneyBrilliant(), price) << worked;
        EXPECT_EQ(record(kMill).getProductionTime(), workedThen);
        EXPECT_EQ(record(kMill).getProductionLevel(), ++stars);
    }
}

TEST_F(Upgrading, AWindowThatWasBuiltWithoutItsDataUpgradesNothing) {
    // There is no object 99, so the windows have nothing to show, and their button must still be
    // harmless.
    confirm<UpgradeHouseResourceWindow>(99);
    confirm<UpgradeResourceWindow>(99, 0, std::map<int, int>());
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

TEST_F(Upgrading, AStarLeadsToTheHouseWhileThatIsTooSmall) {
    auto* const stars = new ManufactureUpgradeWindow;
    stars->initForObject(kMill);
    WindowManager::instance()->addWindow(stars);
    // The mill wants house level 1 and the house has 0, so the button leads to the house instead.
    stars->onButtonCLick(nullptr);
    EXPECT_TRUE(isOpen("HouseSpeedupWindow"));
    EXPECT_FALSE(isOpen("UpgradeResourceWindow"));

    // Raises the house to level 1 behind the open window. The same button must look at the level
    // again and not remember its first answer.
    record(kHouse).setArtikul(319);
    stars->onButtonCLick(nullptr);
    EXPECT_TRUE(isOpen("UpgradeResourceWindow"));
}

TEST_F(Upgrading, AStarLeadsNowhereOnAFarmWithoutAHouse) {
    MapController::instance()->removeObjectFromMap(MapController::instance()->getObjectFromContainer(kHouse));
    auto* const stars = new ManufactureUpgradeWindow;
    stars->initForObject(kMill);
    WindowManager::instance()->addWindow(stars);
    stars->onButtonCLick(nullptr);
    // With no house to lead to, the click opens nothing and the window stays in front.
    EXPECT_EQ(WindowManager::instance()->lastStackWindow(), stars);
}
