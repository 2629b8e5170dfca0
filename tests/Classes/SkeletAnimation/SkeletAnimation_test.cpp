/*
 * Plays small skeleton animations on a screen six pixels wide and compares its bottom row as
 * letters, a dot being an empty pixel. make() writes the file and creates the player, row() draws
 * without moving on, and tick() lets the ticker take one step. Much of it is about what happens
 * while a player is at work: callbacks that start another animation or release the player, owners
 * that take its pictures away, and data shared between players.
 */
#include "Classes/SkeletAnimation/SkeletAnimation.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/SkeletAnimation/SkeletAnimationTicker.h"
#include "engine/director/Director.h"
#include "tests/Classes/SkeletAnimation/SkeletonFile.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeJava.h"
#include "tests/support/GlScreen.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

#include <functional>
#include <utility>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The values are places in the list of pictures that make() writes. 9999 is the file's number for
// no picture.
enum Graphic { Red, Green, Flag, Nothing = 9999 };

// Runs a function as a callback at an animation's end.
struct EndListener : CallerProtocol {
    // BoundCallCreator binds a method of an object, so the function to run is handed over as that
    // method's argument.
    void run(const std::function<void()>& action) { action(); }
    BoundCallPtr calling(std::function<void()> action) {
        return BoundCallCreator::create(this, &EndListener::run, std::move(action));
    }
};

// Counts the restarts and can run an action from inside the notification, where the player is
// still in the middle of its own step.
struct Delegate : SkeletAnimationProtocol {
    void restartAnimation() override {
        ++restarts;
        if (onRestart) onRestart();
    }
    void animationDestroyed() override { destroyed = true; }
    int restarts = 0;
    bool destroyed = false;
    std::function<void()> onRestart;
};

class SkeletAnimationTest : public testing::Test {
protected:
    // The memory size reaches the game through the faked Java call. It decides whether pictures
    // and data that are not in use are kept, so it is set before anything else is built.
    explicit SkeletAnimationTest(int memoryInMb = 2000)
        : java({{"ru/quorvo/games/mobile/unique/Unique.getTotalRamSize()I", memoryInMb}}) {
        // The atlas is a single row of four pixels. Red and green are one pixel each, and the flag
        // is the first three together, so that its direction can be seen.
        writeAtlas("GraphicDump/dots/lib", {"RGBY"},
                   {{"red.png", {0, 0, 1, 1}}, {"green.png", {1, 0, 1, 1}}, {"flag.png", {0, 0, 3, 1}}});
        Director::instance().runScene(Scene::create());
        Director::instance().getRunningScene()->addChild(BaseGameNode::instance());
        SkeletAnimationTicker::instance();
        tick();
    }
    ~SkeletAnimationTest() override {
        // The players have to be gone before the screen and the folders, which are members and are
        // destroyed after this body. BaseGameNode is shared between tests, so it is taken out of
        // the scene.
        Director::instance().runScene(nullptr);
        BaseGameNode::instance()->removeFromParent();
        drainAutoreleasePool();
    }

    // A frame with the lower left corner of the picture there.
    static SkeletonFile::Frame at(float x, Graphic graphic = Red) { return {graphic, x, -15}; }
    static SkeletonFile::Layer moving(Graphic graphic, const std::vector<float>& places) {
        SkeletonFile::Layer layer;
        for (const float x : places) layer.push_back(at(x, graphic));
        return layer;
    }

    // The same path is written on each call. With enough memory, data that was read once stays in
    // use, so a second call in one test gets the animations of the first, whatever it passes. The
    // fourth name, "missing", has no picture in the atlas.
    SkeletAnimation* make(const std::vector<SkeletonFile::Animation>& animations) {
        const SkeletonFile file{{{"red"}, {"green"}, {"flag"}, {"missing"}}, animations};
        TestFolders::write(folders.package + "GraphicDump/dots/lib.bin", file.bytes());
        SkeletAnimation* const animation = SkeletAnimation::create("dots");
        BaseGameNode::instance()->addChild(animation);
        return animation;
    }
    // The bottom row of the screen, after so many steps of all animations.
    std::string row() {
        // No time passes, so this draws the present state without a step.
        Director::instance().runFrame(0);
        return lettersOf(screen.picture()).back();
    }
    std::string tick() {
        // An animation step lasts a 24th of a second, so one such frame moves each animation on by
        // exactly one.
        Director::instance().runFrame(1.0f / 24);
        return lettersOf(screen.picture()).back();
    }
    std::vector<std::string> ticks(int count) {
        std::vector<std::string> rows;
        for (int i = 0; i < count; ++i) rows.push_back(tick());
        return rows;
    }

    FakeJava java;
    TestFolders folders;
    GlScreen screen{6, 2};
    EndListener listener;
};

class LowMemorySkeletAnimationTest : public SkeletAnimationTest {
protected:
    // 299 MB is little enough for the game to save memory.
    LowMemorySkeletAnimationTest() : SkeletAnimationTest(299) {}
};

}

TEST_F(SkeletAnimationTest, LoopsAndHidesTheLayersThatEndEarly) {
    // The three layers have 3, 2 and 3 frames. On the first tick the second layer's green covers
    // the red at place 1. On the second it has run out and is hidden, which leaves the red at 2
    // and the green at 3.
    SkeletAnimation* const animation =
        make({{"walk", {moving(Red, {0, 1, 2}), moving(Green, {1, 1}), moving(Green, {5, 4, 3})}}});
    Delegate delegate;
    animation->delegate = &delegate;
    animation->playAnimation("walk", false);
    EXPECT_EQ(row(), "RG...G");
    EXPECT_THAT(ticks(4), ElementsAre(".G..G.", "..RG..", "RG...G", ".G..G."));
    // Starting to play counts as a restart too, and the other one is the return to the first frame
    // on the third tick.
    EXPECT_EQ(delegate.restarts, 2);
    // Asking for the loop that is already running changes nothing, so it does not jump back to its
    // first frame.
    animation->playAnimation("walk", false);
    EXPECT_EQ(tick(), "..RG..") << "goes on";
    animation->isPaused = true;
    EXPECT_THAT(ticks(2), ElementsAre("..RG..", "..RG.."));

    animation->removeFromParent();
    drainAutoreleasePool();
    EXPECT_TRUE(delegate.destroyed);
    EXPECT_EQ(tick(), "......");
}

TEST_F(SkeletAnimationTest, PlaysOnceThenHidesAndCallsBackOnce) {
    SkeletAnimation* const animation =
        make({{"jump", {moving(Red, {0, 1})}}, {"stay", {moving(Green, {3, 4, 5})}}});
    std::vector<std::string> calls;
    const auto saying = [&](const char* text) {
        // The row is drawn inside the callback, which shows that the picture is hidden before the
        // callback runs.
        return listener.calling([&, text] { calls.push_back(text + row()); });
    };
    animation->playAnimation("jump", true, saying("end "));
    EXPECT_THAT(ticks(4), ElementsAre(".R....", "......", "......", "......"));
    EXPECT_THAT(calls, ElementsAre("end ......"));

    // Owners begin at any frame, also at the last one.
    animation->playAnimation("stay", true, saying("late "));
    animation->seekToEndOfAnim();
    // Steps by hand, without the ticker. The player stands on its last frame, so there is nothing
    // left to show before the end.
    animation->animate();
    ticks(2);
    // The exchange also puts the list back to its single first entry, so that the next comparison
    // does not have to repeat "late".
    EXPECT_THAT(std::exchange(calls, {"end ......"}), ElementsAre("end ......", "late ......"));

    // Playing it again starts it again, also before its end.
    animation->playAnimation("jump", true, saying("again "));
    EXPECT_EQ(tick(), ".R....");
    // No callback is passed this time. The earlier one is neither lost nor run twice.
    animation->playAnimation("jump", true);
    EXPECT_EQ(row(), "R.....");
    ticks(2);
    EXPECT_THAT(calls, ElementsAre("end ......", "again ......")) << "the callback of the play before";

    animation->playAnimation("jump", true, saying("never "));
    tick();
    animation->resetCompleteCallbacks();
    ticks(3);
    EXPECT_EQ(calls.size(), 2u);
}

TEST_F(SkeletAnimationTest, ListenersMayPlayOnOrReleaseThePlayer) {
    const std::vector<SkeletonFile::Animation> animations = {{"jump", {moving(Red, {0, 1})}},
                                                             {"stay", {moving(Green, {3, 4, 5})}}};
    SkeletAnimation* animation = make(animations);
    const auto release = [&animation] {
        animation->removeFromParent();
        drainAutoreleasePool();
    };
    // The next animation shows in the very step in which the first one ends, without an empty row
    // between them.
    animation->playAnimation("jump", true,
                             listener.calling([&] { animation->playAnimation("stay", false); }));
    EXPECT_THAT(ticks(4), ElementsAre(".R....", "...G..", "....G.", ".....G"));
    // The callback destroys the player that is calling it, so the player may not touch its own
    // members after the call.
    animation->playAnimation("jump", true, listener.calling(release));
    EXPECT_THAT(ticks(3), ElementsAre(".R....", "......", "......"));

    animation = make(animations);
    Delegate delegate;
    animation->delegate = &delegate;
    // This comes before the action is set, because playing reports a restart at once. The action
    // then first runs when the loop returns to its beginning.
    animation->playAnimation("jump", false);
    delegate.onRestart = [&] {
        delegate.onRestart = nullptr;
        animation->playAnimation("stay", false);
    };
    EXPECT_THAT(ticks(3), ElementsAre(".R....", "...G..", "....G."));
    delegate.onRestart = release;
    // Here the player is destroyed before playAnimation returns.
    animation->playAnimation("jump", false);
    EXPECT_TRUE(delegate.destroyed);

    // Mirroring takes a step, which may be the last one.
    animation = make(animations);
    animation->playAnimation("jump", true, listener.calling(release));
    tick();
    // One tick has brought "jump" to the second of its two frames, so this step is the end, and
    // the callback destroys the player within setFlipX.
    animation->setFlipX(true);
    EXPECT_EQ(tick(), "......");
}

TEST_F(SkeletAnimationTest, AnAnimationOfOneFrameStandsStill) {
    SkeletAnimation* const animation = make({{"stay", {moving(Red, {2}), moving(Green, {3})}}});
    bool called = false;
    // It is asked to play once, yet an animation with a single frame has no end: the picture stays
    // and the callback does not come.
    animation->playAnimation("stay", true, listener.calling([&called] { called = true; }));
    EXPECT_THAT(ticks(3), ElementsAre("..RG..", "..RG..", "..RG.."));
    EXPECT_FALSE(called);
    animation->hideCurrentAnimation();
    EXPECT_EQ(row(), "......");
    animation->showCurrentAnimation();
    EXPECT_EQ(row(), "..RG..");
}

TEST_F(SkeletAnimationTest, SkipsFrames) {
    SkeletAnimation* const animation = make({{"run", {moving(Red, {0, 1, 2, 3, 4, 5, 0, 0, 0, 1})}}});
    // Skipping 2 means steps of 3. The frames shown are 0, 3, 6 and 9, whose places are 0, 3, 0
    // and 1, and the next step passes the tenth frame and begins again.
    animation->setSkipFramesCount(2);
    animation->playAnimation("run", false);
    EXPECT_EQ(row(), "R.....");
    EXPECT_THAT(ticks(4), ElementsAre("...R..", "R.....", ".R....", "R....."));
    // Out of sight it goes on without being drawn.
    animation->setIsUpdateAnimationSprites(false);
    // Frames 3, 6 and 9 pass unseen while the picture of frame 0 stays. The next tick is the
    // return to frame 0, and the one after it shows frame 3.
    EXPECT_THAT(ticks(3), ElementsAre("R.....", "R.....", "R....."));
    animation->setIsUpdateAnimationSprites(true);
    EXPECT_EQ(tick(), "R.....");
    EXPECT_EQ(tick(), "...R..");
}

TEST_F(SkeletAnimationTest, IsMirroredWithItsFrame) {
    SkeletAnimation* const animation = make({{"stay", {moving(Flag, {1})}, 1, 5, 4, 2}});
    animation->playAnimation("stay", false);
    animation->setPosition({1, 0});
    EXPECT_EQ(row(), "..RGB.");
    EXPECT_EQ(animation->frame(), Rect(3, 19, 4, 2));
    // The flag covers the places 1 to 3 to the right of the player. Mirrored, it lies as far to
    // the left, which from position 5 is again columns 1 to 3, with its colours reversed.
    animation->setPosition({5, 0});
    animation->setFlipX(true);
    EXPECT_TRUE(animation->getFlipX());
    EXPECT_EQ(row(), ".BGR..");
    // The player's position is not part of the frame: it has moved from 1 to 5, but only the sign
    // of x has changed.
    EXPECT_EQ(animation->frame(), Rect(-3, 19, 4, 2));
    animation->setScale(2);
    // The scale applies to all four numbers of the frame, so -3, 19, 4 and 2 are doubled.
    EXPECT_EQ(animation->getScaledFrame(), Rect(-6, 38, 8, 4));
    animation->restartCache();
    EXPECT_EQ(animation->frame(), Rect());
}

TEST_F(SkeletAnimationTest, LayersThatHaveEndedAreMirroredToo) {
    // The second layer has no picture, so that the animation never ends.
    SkeletAnimation* const animation = make({{"stay", {moving(Flag, {1, 1}), moving(Nothing, {0, 0})}}});
    animation->playAnimation("stay", false);
    EXPECT_THAT(ticks(3), ElementsAre(".RGB..", ".RGB..", ".RGB.."));
    animation->setPosition({5, 0});
    // By now the flag's layer is past its two frames and just keeps its last picture, so mirroring
    // has to reach it without a new frame.
    animation->setFlipX(true);
    EXPECT_EQ(row(), ".BGR..");
}

TEST_F(SkeletAnimationTest, SeeksFramesThatThereAre) {
    SkeletAnimation* const animation = make({{"run", {moving(Red, {0, 1, 2, 3}), moving(Green, {5, 4})}}});
    EXPECT_EQ(animation->getLongestLayerFramesCount(), 0);
    // Nothing is playing yet, so there is no frame to go to and the call has no effect on the play
    // that follows.
    animation->seekToFrame(1);
    animation->playAnimation("run", false);
    EXPECT_EQ(animation->getLongestLayerFramesCount(), 4);
    EXPECT_EQ(animation->getShortestLayerFramesCount(), 2);
    // The log starts only now, since asking for a frame count without an animation is logged as an
    // error, as the end of this test shows.
    const ErrorLog log;
    animation->seekToFrame(1);
    // A negative frame is ignored without a message, and the player stays at frame 1.
    animation->seekToFrame(-1);
    EXPECT_EQ(row(), ".R..G.");
    EXPECT_EQ(tick(), "..R...");
    EXPECT_THAT(log.messages(), IsEmpty());
    // The shortest layer sets the limit. Frame 3 exists for the red but not for the green, which
    // has two frames.
    animation->seekToFrame(3);
    EXPECT_THAT(log.messages(), ElementsAre("Try set frame num > than animation cotains"));
    // Here each layer goes to its own last frame, the red to place 3 and the green to place 4.
    animation->seekToEndOfAnim();
    EXPECT_EQ(row(), "...RG.");
    EXPECT_EQ(tick(), "R....G") << "begins again";

    animation->restartCache();
    EXPECT_EQ(animation->getLongestLayerFramesCount(), 0);
    EXPECT_EQ(log.messages().back(), "animationId not valid: ");
    EXPECT_THAT(log.entries().back().location, testing::EndsWith("getLongestLayerFramesCount"));
}

TEST_F(SkeletAnimationTest, OpacityAndColourLastBeyondTheNextFrame) {
    SkeletonFile::Layer shadow = moving(Green, {3, 4});
    for (auto& frame : shadow) frame.opacity = 128;
    SkeletAnimation* const animation =
        make({{"run", {moving(Red, {0, 1}), shadow}}, {"later", {moving(Flag, {0, 1})}}});
    animation->playAnimation("run", false);
    animation->setOpacity(128);
    tick();
    EXPECT_EQ(screen.pixel(1, 0).r, 128);
    // Both halves are multiplied: 128 times 128 divided by 255 is 64.
    EXPECT_EQ(screen.pixel(4, 0).g, 64) << "half of the half that the frame says";
    animation->setOpacity(255);
    // The new opacity has to show without a step, so row() is used and the frame stays the same.
    row();
    EXPECT_EQ(screen.pixel(1, 0).r, 255) << "at once";
    EXPECT_EQ(screen.pixel(4, 0).g, 128);
    // The same by a parent that hands its opacity down.
    ColorNode* const parent = ColorNode::create();
    parent->setCascadeOpacityEnabled(true);
    BaseGameNode::instance()->addChild(parent);
    parent->addChild(animation);
    parent->setOpacity(0);
    EXPECT_EQ(tick(), "......");
    parent->setOpacity(255);

    // This takes the red out of the pictures, so the red one turns black and reads as a dot. The
    // green one is half transparent, which is a colour without a letter of its own.
    animation->setColor({0, 255, 255});
    EXPECT_EQ(tick(), "....?.");
    animation->playAnimation("later", false);
    // The flag was not shown when the colour was set. It loses its red as well, so the colour is
    // applied to pictures made later.
    EXPECT_EQ(row(), ".GB...") << "pictures that did not exist yet";
}

TEST_F(SkeletAnimationTest, ForgettingTheNameLeavesNoPictureBehind) {
    SkeletAnimation* const animation =
        make({{"run", {moving(Red, {0, 1})}}, {"stay", {moving(Green, {3, 4})}}});
    animation->playAnimation("run", false);
    tick();
    // Once the name is forgotten, "run" no longer counts as the running loop, and playing it
    // starts at the first frame instead of going on.
    animation->restartCache();
    EXPECT_EQ(animation->getAnimationId(), "");
    animation->playAnimation("run", false);
    EXPECT_EQ(row(), "R.....") << "starts anew";
    animation->restartCache();
    // The red picture of "run" must be gone although the player no longer knows which animation it
    // belonged to.
    animation->playAnimation("stay", false);
    EXPECT_EQ(row(), "...G..");
}

TEST_F(SkeletAnimationTest, LayersAreNamedAfterTheirFirstPicture) {
    SkeletonFile::Layer late = {at(0, Nothing), at(1, Green), at(2, Red)};
    // With both numbers at zero the frame is hidden, so the layer shows nothing until its green
    // frame.
    late[0].opacity = late[0].visibility = 0;
    // The fourth name in the file that make() writes, the one that the atlas lacks.
    constexpr auto kMissing = static_cast<Graphic>(3);
    SkeletAnimation* const animation =
        make({{"run", {moving(Nothing, {0}), moving(kMissing, {0, 1}), late, moving(Red, {4, 4, 4})}}});
    // Layers without a picture have no name, and an empty one must not find them.
    EXPECT_EQ(animation->getLayer("run", ""), nullptr);
    EXPECT_EQ(animation->getLayer("run", "missing"), nullptr);
    EXPECT_EQ(animation->getLayer("none", "red"), nullptr);
    ASSERT_TRUE(animation->getLayer("run", "green"));
    animation->playAnimation("run", false);
    EXPECT_EQ(row(), "....R.");
    // The third layer's last frame asks for red, but the layer keeps the picture it was named
    // after and only moves it to place 2.
    EXPECT_THAT(ticks(4), ElementsAre(".G..R.", "..G.R.", "..G.R.", "..G.R."))
        << "a layer without a picture has no end";

    // An owner shows a layer's picture in its own way.
    SkeletAnimationLayer* const layer = animation->getLayer("run", "green");
    // The picture is removed first, because it is reached through the two objects that forget it
    // next. Both have to forget it, or the layer would go on moving a picture that now belongs to
    // its owner.
    layer->getSprite()->getSprite()->removeFromParent();
    layer->getSprite()->forgetSprite();
    layer->forgetSprite();
    animation->restartAnimation();
    EXPECT_THAT(ticks(2), ElementsAre("....R.", "....R."));
}

TEST_F(SkeletAnimationTest, OwnersHangPicturesOnALayerAndMoveThemAll) {
    SkeletAnimation* const animation = make({{"run", {moving(Red, {0, 1})}}});
    Sprite* const gauge = animation->getBatch()->getSprite("green.png");
    gauge->setAnchorPoint({0, 0});
    gauge->setPosition({2, 0});
    animation->playAnimation("run", false);
    // As a child of the red picture the gauge keeps its distance of 2 and follows each frame. On
    // the tick the red goes to 1, the container adds 1, and the gauge stands at 4.
    animation->getLayer("run", "red")->getSprite()->getSprite()->addChild(gauge);
    EXPECT_EQ(row(), "R.G...");
    // The 15 makes up for the -15 that at() puts into each frame and keeps the pictures on the
    // bottom row.
    animation->getContainer()->setPosition({1, 15});
    EXPECT_EQ(tick(), "..R.G.");
}

TEST_F(SkeletAnimationTest, IsNotMadeWithoutItsFiles) {
    const ErrorLog log;
    EXPECT_FALSE(SkeletAnimation::checkName("none"));
    EXPECT_EQ(SkeletAnimation::create("none"), nullptr);
    EXPECT_THAT(log.messages(), IsEmpty());
    TestFolders::write(folders.package + "GraphicDump/noAtlas/lib.bin", SkeletonFile().bytes());
    // checkName is content with the skeleton file, while create also needs the atlas and gives
    // null without it.
    EXPECT_TRUE(SkeletAnimation::checkName("noAtlas"));
    EXPECT_EQ(SkeletAnimation::create("noAtlas"), nullptr);
    // A step after the failed creation shows that nothing half made was left with the ticker.
    tick();

    SkeletAnimation* const animation = make({{"run", {moving(Red, {0, 1})}}});
    animation->playAnimation("run", false);
    // An unknown name is logged, and the animation that is running goes on undisturbed.
    animation->playAnimation("fly", false);
    EXPECT_EQ(log.messages().back(), "Animaiton id fly not found");
    EXPECT_EQ(tick(), ".R....");
}

TEST_F(SkeletAnimationTest, DrawsInAGivenGroupOrWithoutBatching) {
    // This player is made only so that the files are there for the ones created below.
    make({{"run", {moving(Green, {1, 2}), moving(Flag, {0, 1})}}})->removeFromParent();
    Node* const root = BaseGameNode::instance();
    Batch* const batch = Batch::create(root, "GraphicDump/dots/lib");
    // A group from outside has no offset of its own, so the 15 that cancels the frames' -15 is set
    // here.
    batch->setPosition({0, 15});
    SkeletAnimation* const grouped = SkeletAnimation::create("dots", true, batch);
    root->addChild(grouped);
    grouped->playAnimation("run", false);
    EXPECT_EQ(tick(), ".RGB..");
    // One picture for each layer, and they hang in the given group instead of one of the player's
    // own.
    EXPECT_EQ(batch->getBatchNode()->getChildren().count(), 2);
    // The group may go first.
    batch->removeFromParent();
    // The player is still on the ticker and takes a step although its group is gone.
    EXPECT_EQ(tick(), "......");
    grouped->removeFromParent();

    SkeletAnimation* const single = SkeletAnimation::create("dots", false);
    root->addChild(single);
    single->playAnimation("run", false);
    single->setPosition({2, 0});
    EXPECT_EQ(row(), "..RGB.");
}

TEST_F(SkeletAnimationTest, StandsStillAfterItWasTakenOffTheTicker) {
    SkeletAnimation* const animation = make({{"run", {moving(Red, {0, 1, 2})}}});
    animation->playAnimation("run", false);
    EXPECT_EQ(tick(), ".R....");
    animation->removeFromAnimationScheduller();
    // Taking it off a second time has no effect.
    animation->removeFromAnimationScheduller();
    EXPECT_THAT(ticks(2), ElementsAre(".R....", ".R...."));
    // Hiding works directly on the pictures and does not need the ticker.
    animation->hideCurrentAnimation();
    EXPECT_EQ(row(), "......");
}

TEST_F(SkeletAnimationTest, TheLastOfManyGoesOnStepByStepAndCanStillBeTakenOffTheTicker) {
    // Five players join the ticker before the last one and are released at the drain below, so its
    // place there may change. It must still take exactly one step a tick and be found when it is
    // taken off.
    for (int i = 0; i < 5; ++i) make({{"run", {moving(Red, {0, 1, 2, 3})}}})->removeFromParent();
    SkeletAnimation* const last = make({{"run", {moving(Red, {0, 1, 2, 3})}}});
    last->playAnimation("run", false);
    drainAutoreleasePool();
    EXPECT_THAT(ticks(2), ElementsAre(".R....", "..R..."));
    last->removeFromAnimationScheduller();
    EXPECT_EQ(tick(), "..R...");
}

TEST_F(SkeletAnimationTest, ReadsEachFileOnce) {
    const SkeletAnimation* const first = make({{"run", {}}});
    // The second file holds no animations, but it is not read: both players point to the same
    // data.
    EXPECT_EQ(make({})->getAnimationData(), first->getAnimationData());
    BaseGameNode::instance()->removeAllChildren();
    drainAutoreleasePool();
    EXPECT_TRUE(make({})->haveAnimation("run")) << "kept until the process ends";
}

TEST_F(LowMemorySkeletAnimationTest, GivesUpWhatIsNotShown) {
    SkeletonFile::Frame wide = at(1);
    // Scales are in hundredths, so the red pixel becomes three wide.
    wide.scaleX = 300;
    SkeletAnimation* const animation = make({{"stay", {{wide}}}});
    animation->playAnimation("stay", false);
    const std::string shown = row();
    EXPECT_THAT(shown, testing::StartsWith(".RR"));
    const SkeletAnimationLayer* const layer = animation->getLayer("stay", "red");
    EXPECT_TRUE(layer->getSprite()->getSprite());
    animation->hideCurrentAnimation();
    // On a device with little memory, hiding gives the picture up. Showing it again has to build
    // it anew with the same place and scale, which the comparison with the first row proves.
    EXPECT_FALSE(layer->getSprite()->getSprite());
    animation->showCurrentAnimation();
    EXPECT_EQ(row(), shown);

    SkeletAnimation* const second = make({{"run", {}}});
    // The file on disk now holds only "run", but the first player keeps its data in use and the
    // second one shares it.
    EXPECT_TRUE(second->haveAnimation("stay")) << "the first one's data";
    animation->removeFromParent();
    second->removeFromParent();
    // Both players are released here, and with them the data they shared. With more memory it
    // would have been kept, and "run" would not be found.
    drainAutoreleasePool();
    EXPECT_TRUE(make({{"run", {}}})->haveAnimation("run")) << "the file is read anew";
}
