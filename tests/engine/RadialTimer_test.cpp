/*
 * Draws a timer onto a screen of 4 by 4 pixels and compares the picture, letter by letter, with
 * the part that a percentage should uncover.
 */
#include "engine/sprite/RadialTimer.h"

#include "tests/support/GlScreen.h"
#include "tests/support/LetterPicture.h"

#include <gmock/gmock.h>

using namespace engine;

TEST(RadialTimer, FillsClockwiseFromTheTop) {
    GlScreen screen(4, 4);
    const auto texture = textureOf({"RRGG", "RRGG", "BBYY", "BBYY"});
    RadialTimer* timer = RadialTimer::create(Sprite::createWithTexture(texture.get()));
    timer->setPosition({2, 2});
    // 8 percent is 28.8 degrees: the pixel centre 0.5 right of the middle and 1.5 above it lies at
    // 18.4 degrees and shows, its neighbours at 45 do not. Values outside 0 to 100 act as the
    // nearer end.
    const std::pair<float, Letters> cases[] = {
        {0, {"....", "....", "....", "...."}},   {25, {"..GG", "..GG", "....", "...."}},
        {50, {"..GG", "..GG", "..YY", "..YY"}},  {75, {"..GG", "..GG", "BBYY", "BBYY"}},
        {100, {"RRGG", "RRGG", "BBYY", "BBYY"}}, {300, {"RRGG", "RRGG", "BBYY", "BBYY"}},
        {-1, {"....", "....", "....", "...."}},  {8, {"..G.", "....", "....", "...."}},
    };
    for (const auto& [percentage, expected] : cases) {
        timer->setPercentage(percentage);
        screen.draw(timer);
        EXPECT_EQ(lettersOf(screen.picture()), expected) << percentage;
    }
    EXPECT_EQ(RadialTimer::create(nullptr), nullptr);
}

TEST(RadialTimer, TurnsAroundTheMiddleOfATrimmedPictureAndFades) {
    GlScreen screen(4, 4);
    const auto texture = textureOf({"GG", "YY"});
    // The 2 by 2 picture lies (1, 1) off the middle of its 4 by 4 original, so it fills exactly
    // the top right quarter that 25 percent uncovers.
    SpriteFrame* frame = SpriteFrame::create(texture.get(), {0, 0, 2, 2}, false, {1, 1}, {4, 4});
    RadialTimer* timer = RadialTimer::create(Sprite::createWithFrame(frame));
    timer->setPosition({2, 2});
    timer->setPercentage(25);
    screen.draw(timer);
    EXPECT_EQ(lettersOf(screen.picture()), (Letters{"..GG", "..YY", "....", "...."}));
    timer->setOpacity(128);
    screen.draw(timer);
    EXPECT_EQ(screen.pixel(2, 3).g, 128);
}
