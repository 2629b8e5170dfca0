/*
 * Writes tiny skeleton files, places animated objects made from them on the map, and checks their
 * hit area, frames and night pictures. A skeleton has to be on disk before create() asks for its
 * name, so the fixture writes the mill first and the night test adds its own. The frames compared
 * are those of the single layer, sail.
 */
#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"

#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "engine/file/Files.h"
#include "tests/Classes/SkeletAnimation/SkeletonFile.h"
#include "tests/support/GlScreen.h"
#include "tests/support/MapStage.h"
#include "tests/support/Player.h"

#include <gmock/gmock.h>

#include <set>

namespace {

class Animated : public MapStage {
protected:
    Animated() { writeSkeleton("mill", "default"); }

    // Its animation has 50 frames, and reaches from 0 to 80 on the right.
    void writeSkeleton(const std::string& name, const std::string& animation) {
        const std::string library = "GraphicDump/" + name + "/lib";
        writeAtlas(library, {"R"}, {{"sail.png", {0, 0, 1, 1}}});
        const SkeletonFile file{{{"sail"}}, {{animation, {SkeletonFile::Layer(50)}, 0, 85, 80, 100}}};
        // The skeleton lies beside its atlas under the same library name, in the package folder of
        // the stage.
        TestFolders::write(stage.folders().package + library + ".bin", file.bytes());
    }

    static AnimatedMapObject* putMill(int x, int y, bool flipped = false) {
        AnimatedMapObject* const mill = AnimatedMapObject::create("mill");
        bind(*mill, x, y).isFlipped = flipped;
        mill->placeWholeObjectAtPlaceholder(cell(x, y));
        mill->playAnimation("default");
        mill->start();
        return mill;
    }
    static int frameOf(const AnimatedMapObject* mill) {
        return mill->getAnimation()->getLayer("default", "sail")->getCurrentFrame();
    }

    GlScreen screen;
};

}

TEST_F(Animated, IsHitAndShownWhereItsPictureIsAlsoMirrored) {
    AnimatedMapObject* const mill = putMill(28, 16, true);
    // Mirrored, the picture reaches from -80 to 0 around the cell's x of 1320 and so begins at
    // 1240. That is why -70 is a hit and 10 is not.
    EXPECT_EQ(mill->getSelfRect(), engine::Rect(1320 - 80, -180, 80, 100));
    EXPECT_TRUE(mill->isHitAt(kMiddle + engine::Point{-70, 90}));
    EXPECT_FALSE(mill->isHitAt(kMiddle + engine::Point{10, 90}));
    mill->setFrameUsing(false);
    // The point lies inside the rectangle, but with frame using off the rectangle alone makes no
    // hit.
    EXPECT_FALSE(mill->isHitAt(kMiddle + engine::Point{-40, 50}));
}

TEST_F(Animated, NeighboursStartOnDifferentFramesAndUnseenOnesMoveNoSprites) {
    std::set<int> frames;
    // Equal frames fall together in the set, so more than two entries mean that the six mills do
    // not move in step.
    for (int x = 24; x < 30; ++x) frames.insert(frameOf(putMill(x, 16)));
    EXPECT_GT(frames.size(), 2u);

    const AnimatedMapObject* const far = putMill(58, 58);
    screen.draw(&map());
    EXPECT_FALSE(far->getAnimation()->getIsUpdateAnimationSprites());
}

TEST_F(Animated, StopsOnlyAtAFrameThatItHas) {
    AnimatedMapObject* const mill = putMill(28, 16);
    // The 50 frames are numbered from 0 to 49, so both 50 and -1 are refused and the animation
    // runs on.
    mill->stopAnimationAtFrame(50);
    mill->stopAnimationAtFrame(-1);
    EXPECT_FALSE(mill->getAnimation()->isPaused);
    mill->stopAnimationAtFrame(7);
    const int stopped = frameOf(mill);
    mill->setIgnoreClicks(true);
    // Neither forgetting the animation nor playing it again may set the stopped mill in motion.
    mill->clearAnimationId();
    mill->playAnimation("default");
    stage.run(1);
    EXPECT_EQ(frameOf(mill), stopped);
}

TEST_F(Animated, AtNightItTakesTheTwinThatThereIs) {
    writeSkeleton("barn", "default");
    writeSkeleton("barn_night", "lit");
    EXPECT_FALSE(AnimatedMapObject::create("barn")->haveAnimation("lit"));
    makeItNight();
    EXPECT_TRUE(AnimatedMapObject::create("barn")->haveAnimation("lit"));
    // The mill has no night twin, so its day skeleton is taken.
    EXPECT_NE(AnimatedMapObject::create("mill"), nullptr);

    EXPECT_EQ(AnimatedMapObject::create("castle"), nullptr);
    // Opened after the try with the castle, so the one message expected belongs to the empty name.
    const ErrorLog log;
    EXPECT_EQ(AnimatedMapObject::create(""), nullptr);
    EXPECT_THAT(log.messages(), testing::ElementsAre("Try to load emty animation"));
}
