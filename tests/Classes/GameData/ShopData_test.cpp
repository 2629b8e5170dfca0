/*
 * Checks the shop: how an item is read, what it costs, how many the player may own, and which
 * items are listed at a level or in a week. ShopDataItem is tested alone with records that point
 * to the fixture's beds and fences, while ShopData is filled by create from a store that storeOf
 * builds. An item takes its texts and picture from the artikuls table when it is constructed, so
 * that table has to be filled first. Prices, limits and offers are worked out at the call from the
 * player's current objects, level and time.
 */
#include "Classes/GameData/ShopData.h"

#include "tests/support/ErrorLog.h"
#include "tests/support/Player.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

static constexpr int Bed = 20;
static constexpr int Fence = 21;

class ShopTest : public testing::Test {
protected:
    ShopTest() {
        setTable(&DataHolder::artikuls, Record{{"20", Record{{"id", Bed},
                                                             {"typeInfo", Record{{"choice", "bed"}}},
                                                             {"title", "Bed"},
                                                             {"description", "For crops"},
                                                             {"icon", 70}}},
                                               {"21", Record{{"id", Fence}}}});
        setTable(&DataHolder::clientResources, Record{{"70", Record{{"image", "bed.png"}}}});
    }

    static ShopDataItem itemWithPrice(const Record& price) {
        return ShopDataItem(Record{{"artikulId", Bed}, {"price", price}});
    }
    // Puts the beds into the player's storage, replacing the number from the case before; stored
    // objects count as owned when a price is worked out.
    static void own(int beds) {
        UserController::instance()->setObjectsStorage(Record{{std::to_string(Bed), beds}});
    }

    ShopData& shop = *ShopData::instance();
};

TEST_F(ShopTest, TakesTextsAndPicturesFromTheCatalogue) {
    const ShopDataItem bed(
        Record{{"id", 3}, {"artikulId", Bed}, {"levelMin", 4}, {"tab", "fields"}, {"isLocked", 1}});
    EXPECT_EQ(bed.id, 3);
    EXPECT_EQ(bed.typeChoice, "bed");
    EXPECT_EQ(bed.title, "Bed");
    EXPECT_EQ(bed.description, "For crops");
    // The picture goes through the bed's icon: 70 is looked up in clientResources.
    EXPECT_EQ(bed.icon, "bed.png");
    EXPECT_EQ(bed.tab, "fields");
    EXPECT_TRUE(bed.isLocked);
    EXPECT_FALSE(bed.isRemoved);

    const ErrorLog errors;
    const ShopDataItem unknown(Record{{"id", 4}, {"artikulId", 99}, {"tab", "fields"}, {"isLocked", 1}});
    EXPECT_EQ(unknown.artikulId, 99);
    // The tab and the lock are in the record too, but reading stops when the catalogue has no row
    // for the artikul, so they keep their defaults.
    EXPECT_EQ(unknown.tab, "");
    EXPECT_FALSE(unknown.isLocked);
    ASSERT_EQ(errors.entries().size(), 1u);
    EXPECT_EQ(errors.entries()[0].location, "Classes/GameData/ShopData:45 ShopDataItem");
    EXPECT_EQ(errors.entries()[0].message, "artAmf for id is null 99");
}

TEST_F(ShopTest, AsksMoreForWhatThePlayerHasAlready) {
    const auto step = [](int count, int price, int type) {
        return Record{{"count", count}, {"price", price}, {"priceType", type}};
    };
    // The steps are out of order, so the item has to sort them or search for the right one. A
    // step's count is the last purchase at its price: the 1st bed costs 10, the 2nd and 3rd 20,
    // the 4th and 5th 50.
    const ShopDataItem stepped = itemWithPrice(
        {{"choice", "byCount"}, {"list", List{step(5, 50, 2), step(1, 10, 1), step(3, 20, 1)}}});
    const ShopDataItem linear =
        itemWithPrice({{"choice", "byCountLinear"}, {"price", 100}, {"priceType", 2}, {"multiplier", 50}});
    const ShopDataItem exact = itemWithPrice({{"choice", "exact"}, {"price", 7}, {"priceType", 2}});
    // Without a choice the price fields are ignored and the item costs nothing.
    const ShopDataItem free = itemWithPrice({{"price", 7}, {"priceType", 2}});
    const struct {
        int owned;
        // Past the last step its price stays, so the 11th bed still costs 50. The linear price is
        // 100 + 50 * owned, which gives 600 at 10.
        Money stepped, linear;
    } cases[] = {
        {0, {10, 1}, {100, 2}}, {1, {20, 1}, {150, 2}},  {2, {20, 1}, {200, 2}},
        {3, {50, 2}, {250, 2}}, {10, {50, 2}, {600, 2}},
    };
    for (const auto& [owned, steppedPrice, linearPrice] : cases) {
        own(owned);
        EXPECT_EQ(stepped.getPrice(), steppedPrice) << owned;
        EXPECT_EQ(linear.getPrice(), linearPrice) << owned;
        EXPECT_EQ(exact.getPrice(), Money(7, 2));
        EXPECT_EQ(free.getPrice(), Money(0, 1));
    }
}

TEST_F(ShopTest, LimitsByLevelHowManyThePlayerMayOwn) {
    // The levels are text keys, and "10" sorts before "5" as text, so they have to be compared as
    // numbers.
    const ShopDataItem fence(Record{{"artikulId", Fence}, {"countByLevel", Record{{"10", 3}, {"5", 1}}}});
    // The highest level reached decides: at 9 the entry for 5 still holds. Below the first entry
    // the player may own none.
    for (const auto& [level, count] : {std::pair(4, 0), {5, 1}, {9, 1}, {10, 3}, {11, 3}}) {
        setPlayer(level);
        EXPECT_EQ(fence.getMaxCountByUserLevel(), count) << level;
    }
    EXPECT_EQ(fence.getNextLevel(5), 10);
    EXPECT_EQ(fence.getNextLevel(10), -1);
    EXPECT_EQ(fence.getCountByExactLevel(10), 3);
    EXPECT_EQ(fence.getCountByExactLevel(9), -1);
    EXPECT_EQ(fence.getMinLevelForItem(), 5);
    const ShopDataItem unlimited(Record{{"artikulId", Fence}});
    // Without countByLevel the answer is -1, which means no limit and must not be taken for a
    // count; 0 is the answer below the first level.
    EXPECT_EQ(unlimited.getMaxCountByUserLevel(), -1);
    EXPECT_EQ(unlimited.getMinLevelForItem(), 95);
}

// Items whose ids are those of their catalogue items.
static NQ::NQAmfCpp storeOf(const std::vector<Record>& items) {
    NQ::NQAmfCpp store(NQ::NQAmfCpp::ArrayType);
    // Adds to the table that the fixture has set, so it must exist before this is called. Items
    // created later find their rows there.
    NQ::NQAmfCpp& artikuls = *DataHolder::instance()->artikuls;
    // Taken by value, since the artikul id is added to the item and the caller's record is
    // constant.
    for (NQ::NQAmfCpp item : items) {
        const std::string id = item["id"].toStr();
        item["artikulId"] = item["id"];
        artikuls[id] = Record{{"id", item["id"]}, {"typeInfo", Record{{"choice", "decoration"}}}};
        store["item" + id] = item;
    }
    return store;
}

TEST_F(ShopTest, OrdersTheCatalogueAndFindsItsItems) {
    const NQ::NQAmfCpp store = storeOf({{{"id", 1}, {"levelMin", 8}},
                                        {{"id", 2}, {"levelMin", 3}},
                                        {{"id", 3}, {"levelMin", 30}, {"isLocked", 1}},
                                        {{"id", 11}, {"levelMin", 3}}});
    shop.create(&store);
    setPlayer(5);
    // The locked item 3 comes first despite its level 30. The others follow by level, and 2 stands
    // before 11 where both have level 3.
    EXPECT_THAT(shop.getItemIdsByType("decoration"), ElementsAre(3, 2, 11, 1));
    EXPECT_THAT(shop.getItemIdsByType("deco"), IsEmpty());
    EXPECT_THAT(shop.getItemIdsByUserLevel(), ElementsAre(2, 11));
    EXPECT_EQ(shop.getItemByArtikulId(11)->levelMin, 3);
    EXPECT_TRUE(shop.haveItemWithArtikulId(11));
    EXPECT_FALSE(shop.haveItemWithArtikulId(99));

    // Begun after create, which has its own report for a catalogue as small as this one.
    const ErrorLog errors;
    EXPECT_EQ(shop.getItemByArtikulId(99), nullptr);
    ASSERT_EQ(errors.entries().size(), 1u);
    EXPECT_EQ(errors.entries()[0].location, "Classes/GameData/ShopData:185 getItemByArtikulId");
    EXPECT_EQ(errors.entries()[0].message, "shopItem with artikulId= 99 not found!!! Items count = 4");
}

TEST_F(ShopTest, SaysWhatIsNewAtALevel) {
    const NQ::NQAmfCpp store = storeOf({{{"id", 1}, {"levelMin", 3}, {"countByLevel", Record{{"10", 2}}}},
                                        {{"id", 2}, {"levelMin", 3}, {"countByLevel", Record{{"10", -1}}}},
                                        {{"id", 3}, {"levelMin", 10}, {"countByLevel", Record{{"10", -1}}}},
                                        {{"id", 4}, {"levelMin", 10}},
                                        {{"id", 5}, {"levelMin", 10}, {"isRemoved", 1}}});
    shop.create(&store);
    // Item 1 is listed because its limit has an entry for level 10, though it opened at 3. For
    // item 2 that entry is -1 and does not count, while item 3 opens at 10 and is listed in spite
    // of it. Item 5 is removed.
    EXPECT_THAT(shop.getItemIdsByExactUserLevel(10), ElementsAre(1, 3, 4));
}

TEST_F(ShopTest, AWeeksOffersComeAndGoWhileTheGameIsOpen) {
    std::vector<Record> items{{{"id", 9}, {"levelMin", 1}}};
    // One offer for each of the four weeks; item 9 has no week and is listed at any time.
    for (int week = 1; week <= 4; ++week) items.push_back({{"id", week}, {"levelMin", 1}, {"week", week}});
    const NQ::NQAmfCpp store = storeOf(items);
    shop.create(&store);
    constexpr int midnight = 1893974400, day = 86400; // at the end of a Sunday
    const auto offersAt = [this](int time) {
        UserController::instance()->setServerTime(time);
        return shop.getItemIdsByExactUserLevel(1);
    };
    // The store is created once, so the week must be worked out at each request. Midnight itself
    // still belongs to the old week and the new one starts a second later, which is why 7 days on
    // it is still week 4. After week 4 the count returns to 1.
    EXPECT_THAT(offersAt(midnight), ElementsAre(3, 9));
    EXPECT_THAT(offersAt(midnight + 1), ElementsAre(4, 9));
    EXPECT_THAT(offersAt(midnight + 7 * day), ElementsAre(4, 9));
    EXPECT_THAT(offersAt(midnight + 8 * day), ElementsAre(1, 9));
}

TEST_F(ShopTest, ReportsACatalogueThatIsTooSmall) {
    std::vector<Record> items;
    for (int id = 1; id <= 19; ++id) items.push_back({{"id", id}});
    NQ::NQAmfCpp store = storeOf(items);
    const ErrorLog errors;
    shop.create(&store);
    // The report does not stop the loading: the 19 items are there.
    EXPECT_EQ(shop.getItems().size(), 19u);
    ASSERT_EQ(errors.entries().size(), 1u);
    EXPECT_EQ(errors.entries()[0].location, "Classes/GameData/ShopData:160 create");
    EXPECT_EQ(errors.entries()[0].message, "Shop amf size is 19");

    // Brings the store to 20, the smallest size that is not reported.
    store["one more"] = Record{{"artikulId", Bed}};
    shop.create(&store);
    shop.create(nullptr);
    // A null store is reported and leaves the 20 items in place.
    EXPECT_EQ(shop.getItems().size(), 20u);
    EXPECT_THAT(errors.messages(), ElementsAre("Shop amf size is 19", "Shop is NULL!!"));
}
