/*
 * Builds discount managers from small hand-made records and asks them which discount code stands
 * in for the product "coins". One set of cases depends on the phone model that the faked Java side
 * reports, another on the player's level and the server time. The last case switches the player's
 * uid to see that a dismissed announcement is dismissed for one player.
 */
#include "Classes/Sale/DeviceDiscountsManager.h"
#include "Classes/Sale/DiscountsHelper.h"
#include "Classes/Sale/GoogleDiscountsManager.h"
#include "tests/support/FakeJava.h"
#include "tests/support/GameTables.h"
#include "tests/support/Player.h"
#include "tests/support/TestFolders.h"

#include <gtest/gtest.h>

static Record offer(const char* platform, const char* discountCode) {
    return {{"platform", platform}, {"originalCode", "coins"}, {"discountCode", discountCode}};
}

class DeviceDiscounts : public testing::Test {
protected:
    // Starts with a new manager, so nothing used earlier carries over. The key "4" in parseUsed is
    // the code given to init, and its 0 means not used yet. Until parseUsed has run, the manager
    // offers nothing.
    void offerFor(const char* devices, bool onetime = true) {
        const Record info{{"devices", devices},
                          {"onetime", onetime ? 1 : 0},
                          {"rates", List{offer("Android", "cheap"), offer("Samsung", "elsewhere")}}};
        manager = std::make_unique<DeviceDiscountsManager>();
        manager->init(Record{{"a", Record{{"code", 4}, {"typeInfo", info}}}});
        EXPECT_EQ(discount(), "") << "it may have been used";
        manager->parseUsed(Record{{"4", 0}});
    }

    std::string discount() const { return manager->getDiscountIdForProductId("coins"); }

    FakeJava java{
        {{"ru/quorvo/nqgservice/NQGSHelper.isGoogleBilling()Z", true},
         {"ru/quorvo/nqgservice/NQGSHelper.getModelName()Ljava/lang/String;", std::string("SM-G900F")}}};
    std::unique_ptr<DeviceDiscountsManager> manager;
};

TEST_F(DeviceDiscounts, AreForModelsWhoseNameHoldsOneOfTheirs) {
    // The model is SM-G900F. "A,,B" matches through the empty piece between its commas, since the
    // model holds neither A nor B, but an empty piece at the end does not count. "SM-G900FD" fails
    // because it is longer than the model.
    for (const auto& [devices, matches] :
         {std::pair{"X,G900", true}, {"A,,B", true}, {"SM-G900FD", false}, {"A,", false}, {"", false}}) {
        offerFor(devices);
        EXPECT_EQ(discount(), matches ? "cheap" : "") << devices;
    }
}

TEST_F(DeviceDiscounts, OneTimeOnesAreUsedUpForOnePlayer) {
    offerFor("G900", false);
    manager->markPurchase("cheap");
    EXPECT_EQ(discount(), "cheap");

    offerFor("G900");
    // This is the original code, so buying at the normal price leaves the discount unused.
    manager->markPurchase("coins");
    EXPECT_EQ(discount(), "cheap");
    manager->markPurchase("cheap");
    EXPECT_EQ(discount(), "");
    manager->forgetPlayer();
    manager->parseUsed(Record{});
    EXPECT_EQ(discount(), "cheap");
}

TEST(BankDiscounts, LastThirtyDaysFromTheirLevelOn) {
    GoogleDiscountsManager action;
    action.initWithAmf(
        Record{{"bankDiscountsLevelMin", 5},
               {"bankDiscountsStartTime", 100},
               {"bankDiscounts",
                Record{{"ratesForMobile", List{offer("Samsung", "elsewhere"), offer("Android", "cheap")}}}}});
    // Thirty days are 2,592,000 seconds, so a start at 100 gives 2,592,100 as the last second, and
    // both ends belong to the period.
    for (const auto& [level, time, isOn] : {std::tuple{4, 100, false},
                                            {5, 99, false},
                                            {5, 100, true},
                                            {5, 2'592'100, true},
                                            {5, 2'592'101, false}}) {
        setPlayer(level);
        UserController::instance()->setServerTime(time);
        // The friend's level is 5 when the player's is 4 and the other way round, so reading the
        // visited farm's level would turn the results about.
        visitFriendOfLevel(9 - level);
        EXPECT_EQ(action.getDiscountDataForProductId("coins").discountCode, isOn ? "cheap" : "") << time;
    }
}

TEST(Announcement, IsDismissedByEachPlayerForHimself) {
    const TestFolders folders;
    setPlayer(1);
    UserController::instance()->setServerTime(150);
    DiscountsHelper action;
    action.initWithAmf(Record{{"speedUpHarvestActionStartTime", 100}, {"speedUpHarvestActionEndTime", 200}});
    action.markActionAsInactive();
    EXPECT_FALSE(action.isActionActive());
    UserController::instance()->setSelfUid(8);
    EXPECT_TRUE(action.isActionActive());
}
