/*
 * Counts the items announced for level 1 before and after Prize is unlocked, and expects exactly
 * one more.
 */
#include "Classes/LevelUp/UnlockedItems.h"

#include "tests/support/ShoppingFarm.h"

TEST_F(ShoppingFarm, ALevelAnnouncesWhatHasToBeWonOnlyAfterItWasWon) {
    const auto countItems = [] { return makeUnlockedItems(1, nullptr, nullptr, 0).size(); };
    const std::size_t onSale = countItems();
    EXPECT_GT(onSale, 0u);
    user.unlockArtikul(Prize);
    EXPECT_EQ(countItems(), onSale + 1);
}
