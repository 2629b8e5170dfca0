/*
 * Pins down the arithmetic of Money: sums, price checks, scaling and the label text. A wrong
 * currency or a debt is reported to the error log, yet the sum is carried out all the same.
 */
#include "Classes/GameLogic/Money.h"

#include "tests/support/ErrorLog.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(Money, ReckonsWithoutACurrencyCheckButReportsIt) {
    const ErrorLog errors;
    Money coins(20, Money::Gold);
    coins.add(Money(5, Money::Brilliants));
    EXPECT_EQ(coins, Money(25, Money::Gold));
    // 25 less 30 gives -5: the count may go below zero, and the report does not stop the
    // subtraction.
    coins.sub(Money(30, Money::Gold));
    EXPECT_EQ(coins, Money(-5, Money::Gold));
    // Only the count is taken over, so the 7 becomes gold and the mismatch is reported a second
    // time.
    coins.set(Money(7, Money::Brilliants));
    EXPECT_EQ(coins, Money(7, Money::Gold));
    EXPECT_THAT(errors.messages(),
                ElementsAre("Money types mismatch", "substraction error : not enough money ",
                            "Money types mismatch"));
}

TEST(Money, CoversAPriceOfItsOwnCurrencyOnly) {
    const Money coins(100, Money::Gold);
    EXPECT_TRUE(coins.isEnough(Money(100, Money::Gold)));
    EXPECT_FALSE(coins.isEnough(Money(101, Money::Gold)));
    EXPECT_FALSE(coins.isEnough(Money(50, Money::Brilliants)));
}

TEST(Money, CutsProductsTowardZero) {
    // 4.5 becomes 4 and -4.5 becomes -4, so the fraction is dropped and not rounded down.
    for (const auto& [count, factor, product] : {std::tuple(3, 1.5f, 4), {-3, 1.5f, -4}, {1, 0.5f, 0}}) {
        Money money(count, Money::Gold);
        money.mult(factor);
        EXPECT_EQ(money.getCount(), product);
    }
}

TEST(Money, ItsLabelHasThePictureOfItsCurrencyAndIsEmptyForNothing) {
    EXPECT_EQ(Money(12, Money::Gold).getLabel(), "12 <img=gold_coin.png batch=Interface>  ");
    EXPECT_EQ(Money(3, Money::Brilliants).getLabel(), "3 <img=brill.png batch=Interface>  ");
    EXPECT_EQ(Money(0, Money::Gold).getLabel(), "");
}
