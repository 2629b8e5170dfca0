#include "tests/play/Play.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using engine::Color;
using testing::HasSubstr;

// Blue sky in the upper right corner, green grass at the lower edge.
static void expectLoadingScreen(const engine::Image& picture) {
    ASSERT_GT(picture.width, 0);
    const Color sky = pixel(picture, picture.width - 10, 10);
    EXPECT_GT(sky.b, sky.r + 30);
    const Color grass = pixel(picture, picture.width / 2, picture.height - 2);
    EXPECT_GT(grass.g, grass.b + 30);
}

TEST(Headless, LeavesAPictureOfTheFirstScene) {
    const Play play("until window LoadingScreen 10\nwait 1\nshot a.png\nquit\n");
    EXPECT_EQ(play.status(), 0) << play.output();
    const engine::Image picture = play.picture("a.png");
    EXPECT_EQ(picture.width, 960);
    EXPECT_EQ(picture.height, 640);
    expectLoadingScreen(picture);
}

TEST(Headless, ComesBackFromALostContextAndFromTheBackground) {
    const Play play("lose-context\nshot lost.png\nbackground\nlose-context\nforeground\nshot back.png\n",
                    "--size 480x320");
    EXPECT_EQ(play.status(), 0) << play.output();
    EXPECT_EQ(play.picture("lost.png").width, 480);
    expectLoadingScreen(play.picture("lost.png"));
    expectLoadingScreen(play.picture("back.png"));
}

TEST(Headless, TakesAllInput) {
    const Play play("tap 10 10\nhold 10 10 0.1\ndrag 10 10 500 300 0.1\nkey back\nkey menu\ntype Ферма\n"
                    "until window LoadingScreen 0\n");
    EXPECT_EQ(play.status(), 0) << play.output();
}

TEST(Headless, ACommandThatFailsEndsTheRun) {
    const struct {
        const char* script;
        const char* complaint;
    } cases[] = {
        {"jump\nshot a.png\n", "script:1: jump"},
        {"# a note\ntap 5\nshot a.png\n", "script:2: tap 5"},
        {"until window NoSuchWindow 0.1\nshot a.png\n", "until window NoSuchWindow 0.1: it did not open"},
        {"shot missing/folder/a.png\nshot a.png\n", "script:1: shot"},
    };
    for (const auto& [script, complaint] : cases) {
        const Play play(script);
        EXPECT_EQ(play.status(), 1) << script;
        EXPECT_THAT(play.output(), HasSubstr(complaint));
        EXPECT_EQ(play.picture("a.png").width, 0) << "the run went on";
    }
}
