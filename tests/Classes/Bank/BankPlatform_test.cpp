/*
 * Plays the store's side of the bank: Java calls are recorded, and the tests hand back product and
 * purchase answers through the platform's callbacks. The fixture loads the rates and asks for
 * their products; prices arrive when a test calls answerWithPrices. A sale comes from startSale,
 * follows the server time the test sets and makes a purchase of a product go out under its
 * discount code. Purchases are then read back as recorded calls. Gifts are checked by the gold
 * they add.
 */
#include "Classes/Bank/BankPlatform.h"

#include "Classes/Bank/Bank.h"
#include "Classes/Bank/BankButton.h"
#include "Classes/Bank/BankRewardDrop.h"
#include "Classes/Network/Authorization.h"
#include "Classes/Sale/SaleHelper.h"
#include "tests/support/FakeJava.h"
#include "tests/support/HeadsUp.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

static const std::string kStore = "ru/quorvo/nqgservice/NQGSHelper";

class Store : public HeadsUp {
protected:
    static constexpr int kSaleStart = 1'000'000;

    Store() {
        java.record(kStore);
        const auto rate = [](int type, int active = 1) {
            return Record{
                {"active", active}, {"moneyType", type}, {"money", 100}, {"moneyBonus", 5}, {"price", 99}};
        };
        const Record rates{{"brills", rate(2)},
                           {"cheap brills", rate(2)},
                           {"cheap coins", rate(1)},
                           {"coins", rate(1)},
                           {"gone", rate(1, 0)}};
        setTable(&DataHolder::mobileBank, Record{{"2", Record{{"rates", rates}}}});
        user.setServerTime(kSaleStart);
        platform.loadProductsInfo();
    }

    // Each duration becomes one step with the same offers, and an empty list ends the sale. The
    // Samsung offer belongs to another store than the fixture's Google billing.
    void startSale(const std::vector<int>& durations) {
        const auto offer = [](const char* store, const std::string& id) {
            return Record{{"platform", store}, {"originalCode", id}, {"discountCode", "cheap " + id}};
        };
        const List offers{offer("Android", "coins"), offer("Samsung", "coins"), offer("Android", "brills")};
        List steps;
        for (const int duration : durations)
            steps.push_back(Record{{"duration", duration}, {"ratesForMobile", offers}});
        setTable(&DataHolder::firstPaymentAction, Record{{"list", steps}, {"discountPurchaseCooldown", 60}});
        user.setPaymentActionStart(kSaleStart);
    }

    void answerWithPrices() {
        Record products;
        for (const char* const id : {"brills", "cheap brills", "cheap coins", "coins"})
            products[id] = Record{{"price", "1.99 each"}, {"localizedPrice", "1.99 each"}};
        platform.loadProductsCallback(products);
    }

    // Taking the calls also clears them, so each check sees the purchases since the one before.
    // Calls other than buy are dropped.
    std::vector<std::string> takePurchases() {
        std::vector<std::string> calls = java.takeCalls();
        std::erase_if(calls, [](const std::string& call) { return !call.starts_with("buy("); });
        return calls;
    }

    FakeJava java{{{kStore + ".isGoogleBilling()Z", true}}};
    BankPlatform& platform = *BankPlatform::instance();
    SaleHelper& sale = *SaleHelper::instance();
};

TEST_F(Store, IsAskedForTheActiveRates) {
    // The rate "gone" is inactive and must not be asked for.
    EXPECT_THAT(java.takeCalls(), Contains("getProductInfo(brills|cheap brills|cheap coins|coins)"));
}

TEST_F(Store, TheSaleGoesThroughItsStepsAndStaysOnTheThird) {
    answerWithPrices();
    struct Case {
        std::vector<int> durations;
        int seconds;
        int step;
        int end;
    };
    // A step's end already belongs to the next step: at second 10 of {10, 20, 30} step 1 runs
    // until 10 + 20 = 30. The third step stays for good, with its end left at 60. Two steps simply
    // run out at 30. A fourth step runs from 60 to 100, after which the sale falls back to the
    // third, whose end is long past.
    for (const auto& [durations, seconds, step, end] :
         {Case{{10, 20, 30}, 9, 0, 10}, Case{{10, 20, 30}, 10, 1, 30}, Case{{10, 20, 30}, 999, 2, 60},
          Case{{10, 20}, 30, -1, 0}, Case{{10, 20, 30, 40}, 60, 3, 100}, Case{{10, 20, 30, 40}, 100, 2, 60},
          Case{{}, 0, -1, 0}}) {
        startSale(durations);
        user.setServerTime(kSaleStart + seconds);
        sale.refresh();
        EXPECT_EQ(sale.getCurrentStep(), step) << seconds;
        EXPECT_EQ(sale.getCurrentStepEndTime(), step < 0 ? 0 : kSaleStart + end) << seconds;
    }
}

TEST_F(Store, TheSaleWaitsForAnAnswerWithPrices) {
    startSale({100});
    // An error is no answer with prices: the sale stays off and the bank does not open.
    platform.loadProductsCallback(Record{{"error", "BillingNotAvailable"}});
    EXPECT_FALSE(sale.isActive());
    Bank::showBankGold();
    EXPECT_FALSE(Bank::existing());

    answerWithPrices();
    const DiscountData offer = sale.discountForMoneyType(Money::Brilliants);
    // The bonus is included, 100 + 5. The old price loses everything after the number, while the
    // localized one is kept whole.
    EXPECT_EQ(offer.money, 105);
    EXPECT_EQ(offer.oldPrice, "1.99");
    EXPECT_EQ(offer.localizedPrice, "1.99 each");
}

TEST_F(Store, OnlyAPurchaseThatFailedCanBeRepeatedAtOnceInASale) {
    startSale({1000});
    answerWithPrices();
    platform.onBuyPerform("coins");
    platform.buyProductCallback(false, "cheap coins");
    EXPECT_EQ(Authorization::authStatus, Authorization::StatusNone) << "the game has never been away";
    platform.onBuyPerform("coins");
    // The step ends while the store's card is open, and the next one has other products.
    startSale({});
    sale.refresh();
    platform.buyProductCallback(false, "cheap coins");
    startSale({1000});
    sale.refresh();
    platform.onBuyPerform("coins");
    platform.buyProductCallback(true, "cheap coins");
    EXPECT_THAT(takePurchases(), ElementsAre("buy(cheap coins)", "buy(cheap coins)", "buy(cheap coins)"));

    // The successful purchase started the cooldown of 60 seconds. It holds for brills too,
    // although coins were bought, and ends exactly at second 60.
    user.setServerTime(kSaleStart + 59);
    platform.onBuyPerform("brills");
    EXPECT_THAT(takePurchases(), IsEmpty());
    user.setServerTime(kSaleStart + 60);
    platform.onBuyPerform("brills");
    EXPECT_THAT(takePurchases(), ElementsAre("buy(cheap brills)"));
}

TEST_F(Store, AnOpenBankChangesItsTabAndTwoQuickTapsBuyOnce) {
    answerWithPrices();
    Bank::showBankGold();
    Bank* const bank = Bank::existing();
    // The open bank is reused and changes its tab, so the two buttons found are those of the two
    // rates for brilliants.
    Bank::showBankBrill();
    stage.run(0.6f);
    const std::vector<BankButton*> shown = visible<BankButton>(bank);
    ASSERT_EQ(shown.size(), 2u);
    bank->onBuy(shown[0]);
    // The first tap blocks the second, although that is on another product.
    bank->onBuy(shown[1]);
    stage.run(1);
    EXPECT_THAT(takePurchases(), ElementsAre("buy(brills)"));
}

TEST_F(Store, GiftsAreCreditedOnceHoweverTheirWindowGoes) {
    setTable(&DataHolder::artikuls, Record{});
    const Record coins{{"bonus", Record{{"choice", "changeMoney"}, {"money", 50}, {"moneyType", 1}}}};
    platform.setBonuses(Record{{"1", Record{{"id", 1}, {"bonusItems", List{coins}}}}});
    BankRewardDrop::showDrop(99);
    EXPECT_FALSE(BankRewardDrop::existing());
    EXPECT_THAT(log.messages(), Contains("Incorrect bonuses count!"));

    const int before = user.getMoneyGold();
    BankRewardDrop::showDrop(1);
    BankRewardDrop::showDrop(1);
    stage.run(0.6f);
    BankRewardDrop* const second = BankRewardDrop::existing();
    // Both ways of closing are used on one window, which may still credit its 50 just once; with
    // the other drop that makes 100.
    second->onBackKey();
    second->getDrop();
    stage.run(5);
    EXPECT_EQ(user.getMoneyGold(), before + 100);

    BankRewardDrop::showDrop(1);
    // Here the window is removed from outside, without a button or key, and the 50 must be
    // credited all the same.
    WindowManager::instance()->safeRemoveAllWindowsAfter(MainMapInterface::instance());
    stage.run(5);
    EXPECT_EQ(user.getMoneyGold(), before + 150);
}
