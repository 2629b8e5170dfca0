/*
 * Asks for gold and then for brilliants that the player lacks, and follows the one dialog that
 * results into the bank.
 */
#include "Classes/Bank/ConfirmGoToBank.h"

#include "Classes/Bank/Bank.h"
#include "Classes/Bank/BankPlatform.h"
#include "Classes/GameLogic/Money.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/support/GameTables.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

#include <gtest/gtest.h>

TEST(ConfirmGoToBank, IsOneDialogForTheCurrencyThatLacks) {
    const TestFolders folders;
    writeAtlas("Interface", {"W"}, {});
    RunningScene scene;
    scene->addChild(WindowManager::instance());
    ConfirmGoToBank::openConfirmForPrice(Money(5, Money::Gold));
    ConfirmGoToBank* const dialog = ConfirmGoToBank::existing();
    ASSERT_TRUE(dialog);
    EXPECT_TRUE(WindowManager::instance()->containsWindow(dialog));
    EXPECT_TRUE(dialog->getIsGold());
    // The open dialog switches to the other currency instead of a second one being stacked on it.
    ConfirmGoToBank::openConfirmForPrice(Money(5, Money::Brilliants));
    EXPECT_EQ(ConfirmGoToBank::existing(), dialog);
    EXPECT_FALSE(dialog->getIsGold());
    setTable(&DataHolder::mobileBank, Record{});
    // The bank opens once the store has answered without an error; an empty list of products is
    // enough for that.
    BankPlatform::instance()->loadProductsCallback(Record{});
    dialog->onYes(nullptr);
    EXPECT_EQ(WindowManager::instance()->lastStackWindow(), Bank::existing());
    // Saying yes must also remove the dialog, leaving the bank on top.
    EXPECT_FALSE(ConfirmGoToBank::existing());
}
