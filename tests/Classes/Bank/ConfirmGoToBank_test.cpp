#include "Classes/Bank/ConfirmGoToBank.h"

#include "Classes/GameLogic/Money.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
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
    ConfirmGoToBank::openConfirmForPrice(Money(5, Money::Brilliants));
    EXPECT_EQ(ConfirmGoToBank::existing(), dialog);
    EXPECT_FALSE(dialog->getIsGold());
    dialog->safeRemove();
    EXPECT_FALSE(ConfirmGoToBank::existing());
}
