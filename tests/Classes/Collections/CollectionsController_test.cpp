/*
 * Loads the collection tables into the controller twice, to show which entries are kept, in what
 * order, and which errors are logged.
 */
#include "Classes/Collections/CollectionsController.h"

#include "Classes/GameData/GameBonus.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/GameTables.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

// Needs two pieces of one item and gives 9 experience.
static Record collectionOf(int id, int itemId) {
    return {{"id", id},
            {"items", List{Record{{"item", itemId}, {"count", 2}}}},
            {"reward", List{Record{{"bonus", Record{{"choice", "changeExp"}, {"value", 9}}}}}}};
}

// The keys are sorted as text: 10, 11, 2, 3, 4. Collection 11 has no items and is left out
// silently. Collection 3 asks for the unknown item 57, which is logged and ends the loading, so 4
// is not reached and two remain.
TEST(CollectionsController, LoadsInTheOrderOfTheKeysUpToAnUnknownItem) {
    const ErrorLog log;
    setTable(&DataHolder::clientResources, Record{{"301", Record{{"image", "shell.png"}}}});
    // Both items have id 1 and the first one keeps it. The second is still read far enough to
    // report its missing picture.
    const NQ::NQAmfCpp items = Record{{"a", Record{{"id", 1}, {"image", 301}, {"title", "Shell"}}},
                                      {"b", Record{{"id", 1}, {"image", 302}, {"title", "Twin"}}}};
    const NQ::NQAmfCpp collections = Record{{"2", collectionOf(2, 1)},
                                            {"10", collectionOf(10, 1)},
                                            {"11", Record{{"id", 11}, {"items", List{}}}},
                                            {"3", collectionOf(3, 57)},
                                            {"4", collectionOf(4, 1)}};
    const NQ::NQAmfCpp settings = Record{{"cancelPriceType", 2}};
    CollectionsController& controller = *CollectionsController::instance();
    controller.initWithAmf(&collections, &items, &settings);

    ASSERT_EQ(controller.getCollectionsCount(), 2);
    EXPECT_EQ(controller.getCollection(0)->id, 10);
    EXPECT_EQ(controller.getCollection(1)->items.at(0).item.title, "Shell");
    EXPECT_EQ(controller.getCollection(1)->rewards.at(0)->getCount(), 9);
    // The settings give a currency but no price, which makes the price 0.
    EXPECT_EQ(controller.getCancelRequestPrice(), Money(0, Money::Brilliants));
    EXPECT_THAT(log.messages(), ElementsAre("Graphic for resource 302 not found",
                                            "Coolection item doesnt't exists. Id = 57"));

    // Without an item table the lookup of item 1 gives null, while two collections are still
    // counted.
    controller.initWithAmf(&collections, nullptr, &settings);
    EXPECT_EQ(controller.getCollectionsCount(), 2);
    EXPECT_EQ(controller.getCollectionItem(1), nullptr);
}
