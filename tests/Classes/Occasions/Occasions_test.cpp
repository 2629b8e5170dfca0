/*
 * Checks the queue that holds back occasions such as sales, ratings and level-ups until the player
 * is free for them. A test hands in a callback through await(); it runs during a later
 * stage.run(), not inside the call, and adds its name to come, so the order of arrival can be
 * compared. Callbacks may open a window, which blocks the next occasion until closeLatest() closes
 * it. What counts as being busy is asked directly through mayCome().
 */
#include "Classes/Occasions/Occasions.h"

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Occasions/DayNightHold.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "tests/support/HeadsUp.h"

#include <functional>
#include <optional>

using testing::ElementsAre;

namespace {

class OccasionsTest : public HeadsUp {
protected:
    static HeaderWindow* openWindow() {
        auto* const window = new HeaderWindow;
        window->initWithSize(1000, 560);
        WindowManager::instance()->addWindow(window);
        return window;
    }
    // Notes its name when it comes.
    void await(Occasion occasion, const std::string& name, bool opensWindow = false) {
        // Name and flag are captured by value because the callback runs after await() has
        // returned.
        occasions.await(occasion, [=, this] {
            come.push_back(name);
            if (opensWindow) latest = openWindow();
        });
    }
    // Needs an occasion that has opened a window. The run after the click gives the window time to
    // close and the next occasion time to come, so one call moves the queue on by one.
    void closeLatest() {
        latest->clcClose(nullptr);
        stage.run(0.4f);
    }

    Occasions& occasions = *Occasions::instance();
    std::vector<std::string> come;
    HeaderWindow* latest = nullptr;
};

}

TEST_F(OccasionsTest, ComeOneAfterTheOtherAndNeverFromWithinAnotherFunction) {
    await(Occasion::Sale, "sale", true);
    EXPECT_THAT(come, ElementsAre());
    stage.run(0.1f);
    EXPECT_THAT(come, ElementsAre("sale"));
    // The rating is asked for first but comes last: level-ups go ahead of it, and among themselves
    // they keep the order in which they were added.
    await(Occasion::Rating, "rating", true);
    await(Occasion::LevelUp, "level 2", true);
    await(Occasion::LevelUp, "level 3", true);
    // Two seconds change nothing as long as the window of the sale is open.
    stage.run(2);
    EXPECT_THAT(come, ElementsAre("sale"));
    closeLatest();
    closeLatest();
    EXPECT_THAT(come, ElementsAre("sale", "level 2", "level 3"));
    closeLatest();
    EXPECT_THAT(come, ElementsAre("sale", "level 2", "level 3", "rating"));
}

TEST_F(OccasionsTest, WaitForWhatThePlayerIsBusyWith) {
    MapController& map = *MapController::instance();
    // An optional lets the table start and end the hold: emplace() constructs it and reset()
    // destroys it.
    std::optional<DayNightHold> hold;
    HeaderWindow* window = nullptr;
    struct Case {
        const char* business;
        std::function<void()> begin, end;
        // The occasions that may come in spite of the business; the others of the five tried below
        // have to wait.
        std::vector<Occasion> whatComes;
    };
    const Case cases[] = {
        {"load", [&] { map.setIsGameLoading(true); }, [&] { map.setIsGameLoading(false); }, {}},
        {"answer", [] { LoadingCircle::show(); }, [] { LoadingCircle::hide(); }, {}},
        {"lesson",
         [&] { user.setTutorialStep(1); },
         [&] { user.setTutorialStep(-1); },
         {Occasion::LevelUp, Occasion::Gift}},
        {"visit",
         [&] { user.setIsUserFarm(false); },
         [&] { user.setIsUserFarm(true); },
         {Occasion::Gift, Occasion::WallPost, Occasion::Advertisement, Occasion::DayChange}},
        {"window", [&] { window = openWindow(); }, [&] { window->clcClose(nullptr); }, {Occasion::Gift}},
        {"chest",
         [&] { hold.emplace(); },
         [&] { hold.reset(); },
         {Occasion::LevelUp, Occasion::Gift, Occasion::WallPost, Occasion::Advertisement}},
    };
    TutorialManager::instance();
    for (const auto& [business, begin, end, whatComes] : cases) {
        begin();
        for (const Occasion occasion : {Occasion::LevelUp, Occasion::Gift, Occasion::WallPost,
                                        Occasion::Advertisement, Occasion::DayChange}) {
            EXPECT_EQ(occasions.mayCome(occasion), std::ranges::count(whatComes, occasion) > 0)
                << business << ", " << static_cast<int>(occasion);
        }
        end();
        // The window needs this time to close before the check that follows.
        stage.run(0.4f);
        // Except for the visit, no business above lets a DayChange through, so its being allowed
        // again shows that the business is really over.
        EXPECT_TRUE(occasions.mayCome(Occasion::DayChange)) << business;
    }
}

// Loading keeps both occasions waiting while the player changes. Once it ends, only the one added
// under the new uid is called; the first player's is dropped, though it was added earlier.
TEST_F(OccasionsTest, OfAnotherPlayerDontCome) {
    MapController::instance()->setIsGameLoading(true);
    await(Occasion::WallPost, "of the first player");
    user.setSelfUid(8);
    await(Occasion::Rating, "of the second player");
    MapController::instance()->setIsGameLoading(false);
    stage.run(0.2f);
    EXPECT_THAT(come, ElementsAre("of the second player"));
}
