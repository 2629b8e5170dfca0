/*
 * Checks how loading progress is summed, how the bar runs ahead of it and how a stripe is cut to
 * the filled part. The progress is the real state of loading; the shown progress moves by itself
 * with time, is never below the real one and reaches 1 only together with it.
 */
#include "Classes/LoadingScreen/LoadingScreen.h"

#include "Classes/LoadingScreen/BarLine.h"
#include "Classes/SocialNetwork/AuthorizationWindow.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/support/WayIn.h"

using LoadingScreenTest = WayIn;

TEST_F(LoadingScreenTest, ProgressEndsAtOneAndANewScreenBeginsAtZero) {
    ProgressDispatcher& progress = *ProgressDispatcher::instance();
    ProgressProtocol second;
    progress.setLoadingProgress(0.75f);
    progress.addLoadingProgress(0.5f);
    // 0.75 + 0.5 makes 1.25. The dispatcher caps it at 1, while the listener keeps the plain sum.
    EXPECT_EQ(progress.getLoadingProgress(), 1);
    EXPECT_EQ(second.getLoadingProgress(), 1.25f);

    LoadingScreen::replaceAllWindows();
    EXPECT_EQ(windows(), "LoadingScreen");
    EXPECT_EQ(LoadingScreen::instance()->getLoadingProgress(), 0);
}

TEST_F(LoadingScreenTest, TheBarCreepsAheadOfTheProgressAndIsFullOnlyWithIt) {
    LoadingScreen& loading = *LoadingScreen::instance();
    float shown = 0;
    // Repeated values matter: the bar has to move on in each half second even if the progress
    // stands still.
    for (const float progress : {0.f, 0.f, 0.1f, 0.1f, 0.1f, 0.5f, 0.95f, 0.95f}) {
        loading.setLoadingProgress(progress);
        EXPECT_GE(loading.getShownProgress(), progress);
        pass(0.5f);
        EXPECT_GT(loading.getShownProgress(), shown);
        EXPECT_EQ(loading.getLoadingProgress(), progress);
        shown = loading.getShownProgress();
    }
    pass(60);
    EXPECT_LT(loading.getShownProgress(), 1);
    loading.setLoadingProgress(1);
    EXPECT_EQ(loading.getShownProgress(), 1);
}

TEST_F(LoadingScreenTest, TheBarStandsWhileTheGameWaitsForThePlayer) {
    WindowManager::instance()->addWindow(AuthorizationWindow::instance());
    pass(1);
    EXPECT_EQ(LoadingScreen::instance()->getShownProgress(), 0);
    AuthorizationWindow::instance()->safeRemove();
    pass(1);
    EXPECT_GT(LoadingScreen::instance()->getShownProgress(), 0);
}

TEST_F(LoadingScreenTest, AStripeShowsOnlyWhatLiesOnTheFilledPart) {
    const auto picture = engine::makeRef<engine::Sprite>();
    picture->setTextureRect({{200, 0}, {50, 20}});
    BarLine* const stripe = BarLine::create(picture.get());
    stripe->setRightEdge(100);
    // The filled part reaches from 0 to 100. At 80 only 20 of the 50 fit, and at -10 the first 10
    // are cut, so the texture starts at 210. The last case follows two hidden ones to show that
    // the full picture comes back.
    const struct {
        float x, shownFrom, shownWidth;
    } cases[] = {{20, 200, 50}, {80, 200, 20}, {-10, 210, 40}, {101, 0, 0}, {-60, 0, 0}, {0, 200, 50}};
    for (const auto& [x, shownFrom, shownWidth] : cases) {
        stripe->setPosition({x, 0});
        stripe->updateTextureRect();
        ASSERT_EQ(stripe->isVisible(), shownWidth > 0) << x;
        if (shownWidth == 0) continue;
        EXPECT_EQ(picture->getTextureRect().origin.x, shownFrom) << x;
        EXPECT_EQ(picture->getTextureRect().size.width, shownWidth) << x;
        // The picture moves by as much as was cut on its left, so the rest stays where it was.
        EXPECT_EQ(picture->getPosition().x, shownFrom - 200) << x;
    }
}
