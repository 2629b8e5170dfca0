/*
 * Draws a bar over its background and reads the bottom row of the picture for several values. Each
 * value is set on the same bar, so the cases also show that it can shrink again.
 */
#include "EngineExtensions/ProgressBar/ProgressBar.h"

#include "tests/support/GlScreen.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

#include <gtest/gtest.h>

#include <limits>

using namespace engine;

TEST(ProgressBar, ShowsTheLeftPartOfItsBar) {
    const TestFolders folders;
    GlScreen screen(12, 2);
    writeAtlas("Bars", {"WWWWWWWWWWRGBYR", "WWWWWWWWWWRGBYR", "............YY."},
               {{"back.png", {0, 0, 10, 2}}, {"bar.png", {10, 0, 5, 2}}, {"glass.png", {12, 2, 2, 1}}});
    const auto parent = makeRef<Node>();
    Batch* const batch = Batch::create(parent.get(), "Bars");
    ProgressBar* const bar = ProgressBar::create(batch, "back.png", "bar.png", 0.5f, 0);
    bar->setPosition({6, 1});
    const auto row = [&] {
        screen.draw(bar);
        return lettersOf(screen.picture()).back();
    };

    const std::pair<float, std::string> cases[] = {
        {0.5f, ".WWRGWWWWWW."}, {1.5f, ".WWRGBYRWWW."}, {-0.2f, ".WWWWWWWWWW."}, {0.99f, ".WWRGBYWWWW."}};
    for (const auto& [value, expected] : cases) {
        // Only whole pixels are shown: 0.5 of 5 is 2.5 and gives two, 0.99 gives four. Values
        // outside 0 to 1 count as the nearer end, and one that is not a number as 0.
        bar->setValue(value);
        EXPECT_EQ(row(), expected) << value;
    }
    bar->setValue(std::numeric_limits<float>::quiet_NaN());
    EXPECT_EQ(row(), ".WWWWWWWWWW.");

    bar->setVisible(false);
    // The bar is hidden in the picture only; isVisible() can't be used to ask for it.
    EXPECT_TRUE(bar->isVisible());
    EXPECT_EQ(row(), "............");
}
