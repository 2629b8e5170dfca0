/*
 * Checks the records that UserController keeps for the objects of a farm, and the live objects
 * that MapController holds for them. The fixture fills the artikul table, load() installs a list
 * of records and finishes the loading, and the tests then change records or farms and look at ids,
 * capacities, counts and logged errors. Server ids are positive, local ids run downwards from -2,
 * and both kinds share one ordered collection. Both controllers are singletons, so a later load()
 * works on what the earlier one left behind.
 */
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/UserController/UserController.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FarmStage.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

static std::vector<int> idsOf(const MapObjects& records) {
    std::vector<int> ids;
    for (const auto& [id, record] : records) ids.push_back(id);
    return ids;
}

class MapObjectsTest : public testing::Test {
protected:
    static constexpr int Bed = 20;
    static constexpr int Yard = 21;
    static constexpr int SmallBarn = 22;
    static constexpr int BigSilo = 23;
    static constexpr int Stump = 24;
    // Its table entry holds no kind, just a root that points to Bed, which is how it comes to be
    // counted as a bed.
    static constexpr int BetterBed = 25;

    MapObjectsTest() {
        Record stump = FarmStage::item({{"choice", "tree"}});
        stump["flags"] = 4;
        setTable(&DataHolder::artikuls,
                 Record{{"20", FarmStage::item({{"choice", "bed"}})},
                        {"21", FarmStage::item({{"choice", "yard"}, {"animals", List{26}}})},
                        {"22", FarmStage::building("barn", {{"storageBarnCapacity", 50}})},
                        {"23", FarmStage::building("silo", {{"storageSiloCapacity", 75}})},
                        {"24", stump},
                        {"25", Record{{"upgrade", Record{{"rootArtikulId", Bed}}}}},
                        {"26", FarmStage::item({{"choice", "animal"}, {"behavior", "hen"}})}});
    }

    // Pairs of object id and item.
    void load(const std::vector<std::pair<int, int>>& objects, bool keepOwn = false) {
        NQ::NQAmfCpp list(NQ::NQAmfCpp::ArrayType);
        for (const auto& [id, artikul] : objects) {
            // The id that counts is the one inside the record; the key merely has to differ from
            // the others.
            list["o" + std::to_string(id)] = Record{{"id", id}, {"artikulId", artikul}};
        }
        user.setMapObjects(list, keepOwn);
        stage.finishLoading();
    }
    BaseMapObject* live(int id) { return map.getObjectFromContainer(id); }

    // Declared first, so it is built before the controllers are fetched and before the constructor
    // body fills the table.
    FarmStage stage;
    UserController& user = *UserController::instance();
    MapController& map = *MapController::instance();
};

TEST_F(MapObjectsTest, GivesIdsToNewObjects) {
    setTable(&DataHolder::expansions, Record{{"101", 1}, {"102", 1}});
    load({{5, Bed}, {9, Bed}, {12, Bed}});
    // The expansions 101 and 102 take the local ids -2 and -3 in that order. The next local id is
    // therefore -4, while the next server id follows the highest one present, 12.
    EXPECT_THAT(idsOf(*user.getMapObjects()), ElementsAre(-3, -2, 5, 9, 12));
    EXPECT_EQ(user.getMapObjectDataForObjectId(-3)->getArtikulId(), 102);
    EXPECT_EQ(user.createMapObjectData(false)->objectId, -4);
    EXPECT_EQ(user.createMapObjectData(true)->objectId, 13);
    EXPECT_EQ(user.getMaxObjectId(), 13);
}

TEST_F(MapObjectsTest, GivesIdsFreeAgain) {
    load({{5, Bed}, {9, Bed}});
    const ErrorLog errors;
    user.createMapObjectData(false);
    user.createMapObjectData(false);
    user.removeMapObjectData(-2);
    // Giving back -2 moves nothing while the lower -3 is in use. Once -3 goes, the counter steps
    // up by one to -2, although that record has gone too.
    EXPECT_EQ(user.getLastNonServerId(), -3);
    user.removeMapObjectData(-3);
    EXPECT_EQ(user.getLastNonServerId(), -2);
    user.removeMapObjectData(9);
    // The maximum is found among the records that remain, so it drops from 9 to 5 and not to 8.
    EXPECT_EQ(user.getMaxObjectId(), 5);
    user.removeMapObjectData(9);
    EXPECT_THAT(errors.messages(), ElementsAre("object with id = 9 not found"));
}

TEST_F(MapObjectsTest, GivesPositiveIdsToTheServerAfterTheLastOfItsObjectsIsGone) {
    load({{5, Bed}});
    user.createMapObjectData(false);
    user.removeMapObjectData(5);
    // The one record left is the local -2, so that is the maximum. Counting on from it would give
    // -1, which is no server id, hence the start at 1.
    EXPECT_EQ(user.getMaxObjectId(), -2);
    EXPECT_EQ(user.createMapObjectData(true)->objectId, 1);
}

TEST_F(MapObjectsTest, KeepsLiveObjectsThatStillHaveARecord) {
    setTable(&DataHolder::expansions, Record{{"101", 1}});
    load({{1, Bed}, {2, Bed}, {3, Yard}});
    BaseMapObject* const land = live(-2);
    BaseMapObject* const first = live(1);
    // These two are expected to leave the map, so a reference keeps them alive for the checks. It
    // also keeps the address of the old yard from being reused, which would spoil the comparison
    // with the new one.
    const engine::Ref<BaseMapObject> second = live(2);
    const engine::Ref<BaseMapObject> yard = live(3);
    const int local = user.createMapObjectData(false)->objectId;
    map.loadMap(user.getMapObjects());

    load({{3, Yard}, {7, Bed}});
    EXPECT_EQ(live(7), first) << "a bed that took another id";
    EXPECT_EQ(second->retainCount(), 1) << "one bed too many left the map";
    EXPECT_NE(live(3), yard.get()) << "yards are built anew";
    EXPECT_EQ(live(local), nullptr);
    EXPECT_EQ(live(-2), land);
    EXPECT_THAT(idsOf(*user.getMapObjects()), ElementsAre(-4, -3, -2, 3, 7))
        << "with the two layers of the yard";
    load({{5, Bed}, {7, Bed}});
    // Bed 5 comes earlier in the list and could have claimed the live bed, but a match by id goes
    // before reuse by kind.
    EXPECT_EQ(live(7), first) << "the one with its own id comes first";
}

TEST_F(MapObjectsTest, BringsTheOwnFarmBackAfterAVisit) {
    load({{1, Bed}, {2, SmallBarn}});
    user.createMapObjectData(false);
    user.setIsUserFarm(false);
    load({{1, Yard}, {40, BigSilo}}, true);
    EXPECT_EQ(user.getFoeSiloCapacity(), 75);
    // The farm on screen is a friend's by now; keeping it as the own one would overwrite the
    // records saved on leaving home.
    load({{8, Yard}}, false); // from friend to friend

    user.setIsUserFarm(true);
    user.exchangeMapObjects(user.getSavedMapObjects(), false);
    // The local object made before the visit does not come back, just the two records with server
    // ids.
    EXPECT_THAT(idsOf(*user.getMapObjects()), ElementsAre(1, 2));
    EXPECT_EQ(user.getBarnCapacity(), 50);
    EXPECT_EQ(user.getSiloCapacity(), 0);
    EXPECT_EQ(user.getMaxObjectId(), 2);
    // At home the saved records are those on screen, and leaving again must not lose them.
    user.exchangeMapObjects(user.getSavedMapObjects(), true);
    EXPECT_THAT(idsOf(*user.getMapObjects()), ElementsAre(1, 2));
    ASSERT_NE(live(1), nullptr);
}

TEST_F(MapObjectsTest, NumbersLocalObjectsBelowThoseOfTheInstalledFarm) {
    setTable(&DataHolder::expansions, Record{{"101", 1}, {"102", 1}});
    load({{1, Bed}});
    load({{1, Yard}}, true);
    user.createMapObjectData(false);
    user.removeMapObjectData(-4);
    user.exchangeMapObjects(user.getSavedMapObjects(), false);
    // The own farm holds -2 and -3 for its expansions, so the next id is -4, wherever the visit
    // left the counter.
    EXPECT_EQ(user.createMapObjectData(false)->objectId, -4);
}

TEST_F(MapObjectsTest, CountsWhatThePlayerOwns) {
    load({{1, Bed}, {2, BetterBed}, {3, Stump}});
    user.createMapObjectData(true)->setArtikul(Bed); // not paid
    user.addToObjectsStorage(Bed);
    // Record 1, record 2 by its root and the bed in the storage make three; the unpaid one is left
    // out.
    EXPECT_EQ(user.getObjectsCountByArtikulId(Bed), 3);
    EXPECT_EQ(user.getObjectsCountByArtikulId(0), 0);
    EXPECT_EQ(user.getDestroyableObjectsCount(), 1);
}

TEST_F(MapObjectsTest, StopsTheCapacityScanAtAnUnknownDecoration) {
    load({{1, SmallBarn}});
    const auto unknown = user.createMapObjectData(true);
    unknown->typeChoice = "decoration";
    unknown->setArtikulId(999);
    user.createMapObjectData(true)->setArtikul(BigSilo);
    const ErrorLog errors;
    // Records are scanned by id: the barn is 1, the unknown decoration 2 and the silo 3. The scan
    // ends at 2, so the 75 of the silo are not counted.
    user.setStoragesCapacity();
    EXPECT_EQ(user.getSiloCapacity(), 0);
    EXPECT_THAT(errors.messages(), ElementsAre("artikulDataPtr is NULL!"));
}
