#include "Classes/Settings/FarmNameDialog.h"

#include <gtest/gtest.h>

TEST(FarmNameDialog, KeepsWhatAFarmNameMayHold) {
    EXPECT_EQ(FarmNameDialog::guardValidFarmName("Ферма \u2116 5\n\t\u00FF"), "Ферма \u2116 5\t\u00FF");
    EXPECT_EQ(FarmNameDialog::guardValidFarmName("a\U0001F33Db\u4E2D"), "ab");
}

TEST(FarmNameDialog, RemovesThirtyCharactersAtMost) {
    std::string name = "a";
    for (int i = 0; i < 35; ++i) name += "\u4E2D";
    EXPECT_EQ(FarmNameDialog::guardValidFarmName(name), "a\u4E2D\u4E2D\u4E2D\u4E2D\u4E2D");
}
