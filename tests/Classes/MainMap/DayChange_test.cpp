/*
 * Checks that the pictures for the coming night are loaded before the switch and that those no
 * longer needed are released. The fixture starts in daylight with one object, and the tests look
 * into the texture cache for its day and night pictures. Loading is spread over frames, so
 * prepare() has to be called again and again until it reports that it is done.
 */
#include "Classes/MainMap/DayChange.h"

#include "Classes/MainMap/MapController.h"
#include "Classes/UserController/UserController.h"
#include "engine/graphics/TextureCache.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Player.h"

#include <gtest/gtest.h>

namespace {

class DayChangeTest : public testing::Test {
protected:
    static constexpr int kNight = 1000; // a server time

    DayChangeTest() {
        setTable(&DataHolder::artikuls, Record{{"1", FarmStage::building("decor")}});
        setPlayer(10);
        user.setEnvConfig(Record{{"firstNightStemp", kNight}, {"nightInterval", 100}, {"dayInterval", 100}});
        user.setIsNightShown(true);
        // Night lasts from 1000 to 1100 and day from 1100 to 1200, so this is the middle of the
        // day, and 1200 begins the next night.
        user.setServerTime(kNight + 150);
        stage.load({FarmStage::object(1, 1, 5, 5)});
    }

    static bool isLoaded(const std::string& skeleton) {
        return engine::TextureCache::instance().get("GraphicDump/" + skeleton + "/lib.pvr") != nullptr;
    }
    void prepare() {
        for (int frame = 0; frame < 60 && !change.prepare(); ++frame) stage.run(1 / 60.0f);
        // Asks once more, so being ready must last. A failure here ends this helper but not the
        // test that called it.
        ASSERT_TRUE(change.prepare());
    }

    FarmStage stage;
    UserController& user = *UserController::instance();
    DayChange& change = *DayChange::instance();
};

}

TEST_F(DayChangeTest, TheOtherPicturesAreLoadedAheadAndTheOldOnesGoAfterwards) {
    prepare();
    EXPECT_TRUE(isLoaded("thing") && isLoaded("thing_night"));
    user.setServerTime(kNight + 200);
    MapController::instance()->switchDayNight();
    stage.run(0.2f);
    EXPECT_TRUE(!isLoaded("thing") && isLoaded("thing_night"));
}

TEST_F(DayChangeTest, NothingIsLeftWhenTheNightIsPutOffOrAnotherFarmComes) {
    prepare();
    change.putOff();
    EXPECT_FALSE(isLoaded("thing_night"));
    // Preparing again after putting it off has to load the night pictures anew. The next farm must
    // then drop them too.
    prepare();
    stage.load({FarmStage::object(2, 1, 5, 5)});
    EXPECT_FALSE(isLoaded("thing_night"));
}
