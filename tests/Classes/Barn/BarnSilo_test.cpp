/*
 * Expands a barn through its open window and checks the commands sent, the goods and money used
 * and the capacity gained. The fixture loads a farm with the barn and clicks it, which opens the
 * window. A test then turns to the expansion page and confirms. The user's data change at once,
 * while the building on the map is replaced a little later, and no further expansion is accepted
 * in between.
 */
#include "Classes/Barn/BarnSilo.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/BarnMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Player.h"
#include "tests/support/SentCommands.h"
#include "tests/support/TestAtlas.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// The open window of a barn with three levels. Each expansion costs a plank and two nails.
class BarnExpansion : public testing::Test {
protected:
    static constexpr int kBarn = 5;
    static constexpr int kPlank = 1;
    static constexpr int kNail = 2;

    BarnExpansion() {
        setPlayer(3);
        const Record part{{"storageType", "barn"}, {"price", 3}, {"priceType", 2}};
        setTable(&DataHolder::resources, Record{{"1", part}, {"2", part}});
        setTable(&DataHolder::artikuls,
                 Record{{"1", level(50, 2)}, {"2", level(75, 3)}, {"3", level(100, 0)}});
        writeAtlas("Icons", {"W"}, {});
        stage.load({FarmStage::object(kBarn, 1, 28, 16)});
        user.updateMoney(0, 10);
        ServerConnection::instance();
        // Drops what the set-up may have sent, so that the tests compare their own commands alone.
        takeSentCommands();
        MapController::instance()->getBarn()->onClick(nullptr);
    }

    static Record level(int capacity, int nextId) {
        // The empty entry between the two costs stands for a gap in the data; it must add no cost
        // and no row.
        const List costs{Record{{"resourceId", kPlank}, {"count", 1}}, NQ::NQAmfCpp(),
                         Record{{"resourceId", kNail}, {"count", 2}}};
        Record item = FarmStage::building("barn", {{"storageBarnCapacity", capacity}});
        // A nextId of 0 marks the last level, as there is no artikul to go on to.
        item["upgrade"] = Record{{"artikulId", nextId}, {"resources", costs}};
        return item;
    }

    static BarnSilo& window() { return *BarnSilo::existing(); }
    static void turnPageAndConfirm() {
        window().onClick(nullptr);
        window().onTickClick(nullptr);
    }

    FarmStage stage;
    const ErrorLog log;
    UserController& user = *UserController::instance();
};

TEST_F(BarnExpansion, TakesTheGoodsOnlyWhileTheBuildingStands) {
    // Enough for two expansions, so the second attempt cannot fail for lack of goods.
    user.setResources(Record{{"1", 5}, {"2", 9}});
    turnPageAndConfirm();
    EXPECT_THAT(takeSentCommands(), ElementsAre("upgradeObject objectId=5"));
    EXPECT_EQ(user.getBarnCapacity(), 75);
    EXPECT_EQ(user.getMapObjectDataForObjectId(kBarn)->getArtikulId(), 2);

    turnPageAndConfirm();
    EXPECT_THAT(takeSentCommands(), IsEmpty());
    // One plank and two nails are gone, 5 - 1 and 9 - 2: the refused attempt took nothing.
    EXPECT_EQ(user.getResources(), (std::map<int, int>{{kPlank, 4}, {kNail, 7}}));

    // By now the new building stands, and the same confirmation goes through.
    stage.run(0.3f);
    window().onTickClick(nullptr);
    EXPECT_THAT(takeSentCommands(), ElementsAre("upgradeObject objectId=5"));
    EXPECT_EQ(user.getBarnCapacity(), 100);
}

TEST_F(BarnExpansion, IsRefusedUntilWhatLacksIsBought) {
    user.setResources(Record{{"1", 1}});
    turnPageAndConfirm();
    EXPECT_THAT(log.messages(), Contains("Failed to upgrade barn or silo!"));
    EXPECT_THAT(takeSentCommands(), IsEmpty());

    // The second row is that of the third entry.
    window().onBuyResource(window().buttonsController->getButtonByTag(2));
    window().onTickClick(nullptr);
    EXPECT_THAT(takeSentCommands(),
                ElementsAre("buyResource count=2 resourceId=2", "upgradeObject objectId=5"));
    // Two nails at 3 each cost 6 of the 10 brilliants. The plank and both nails then go into the
    // expansion, which leaves the barn empty.
    EXPECT_EQ(user.getMoneyBrilliant(), 4);
    EXPECT_EQ(user.getStorageItemsCount("barn"), 0);
}

TEST_F(BarnExpansion, IsNotOfferedAtTheLastLevel) {
    window().setArticul(3);
    window().initAsSilo();
    // Neither the click nor a direct initAsExpand may add a button to those of the storage page.
    const int buttons = window().buttonsController->getChildren().count();
    window().onClick(nullptr);
    window().initAsExpand();
    EXPECT_EQ(window().buttonsController->getChildren().count(), buttons);
}
