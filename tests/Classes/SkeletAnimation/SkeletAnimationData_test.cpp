/*
 * Writes skeleton files in memory or on disk and checks what the reader makes of them. One sample
 * file serves all the tests: it is read whole, then with a wrong section length, cut short, and
 * with single bytes damaged. Complaints about the ends of a file go to standard output, while
 * those about a path go to the error log, so the two are caught in different ways.
 */
#include "Classes/SkeletAnimation/SkeletAnimationData.h"

#include "tests/Classes/SkeletAnimation/SkeletonFile.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

// Anchors, scales and rotations are stored in hundredths: -150 is read as -1.5 and 4500 as 45
// degrees. Positions are stored as they are. The last two numbers of a frame are its opacity and
// its visibility, and 9999 stands for no picture. The name "walk" occurs twice to show which one a
// search finds.
static const SkeletonFile skeleton = {
    {{"body", 50, -150}, {"eleven_long", 0, 100}},
    {{"walk",
      {{{1, 2.5f, -3, 150, -100, 4500, -9000, 0, 1}, {9999, 1, 1, 1, 1, 1, 1, 0, 0}}, {}},
      1,
      2,
      3,
      4},
     {"stay", {{{0, 7, 8, 1, 2, 3, 4, 200, 0}}}},
     {"walk", {}}}};

// What the reader says of a file's ends.
static std::string outputOfReading(SkeletAnimationData& data, const std::string& file) {
    testing::internal::CaptureStdout();
    data.read({file.begin(), file.end()});
    return testing::internal::GetCapturedStdout();
}

TEST(SkeletAnimationData, ReadsPicturesAndAnimations) {
    SkeletAnimationData data;
    EXPECT_EQ(outputOfReading(data, skeleton.bytes()), "");
    ASSERT_EQ(data.getGraphicsCount(), 2);
    EXPECT_EQ(data.getGraphics()[0].anchor, (engine::Point{0.5f, -1.5f}));
    EXPECT_EQ(data.getSpriteNameForId(1), "eleven_long");
    // The ids lie just before and just after the two pictures, and far beyond them.
    for (const int id : {-1, 2, 9999}) EXPECT_EQ(data.getSpriteNameForId(id), "") << id;

    ASSERT_EQ(data.getAnimationsCount(), 3);
    const SkeletAnimationData::Animation* const walk = data.getAnimationByName("walk");
    // The pointers are compared, since the third animation has the same name and only its place
    // tells them apart.
    ASSERT_EQ(walk, &data.getAnimations()[0]);
    EXPECT_EQ(walk->box, engine::Rect(1, 2, 3, 4));
    ASSERT_EQ(walk->layers.size(), 2u);
    EXPECT_THAT(walk->layers[1].frames, IsEmpty());
    const auto& frames = walk->layers[0].frames;
    ASSERT_EQ(frames.size(), 2u);
    EXPECT_EQ(frames[0].graphicId, 1);
    EXPECT_EQ(frames[0].position, (engine::Point{2.5f, -3}));
    EXPECT_THAT((std::vector{frames[0].scaleX, frames[0].scaleY, frames[0].rotationX, frames[0].rotationY}),
                ElementsAre(1.5f, -1, 45, -90));
    EXPECT_EQ(frames[0].opacity, 0);
    // A frame is visible if either its opacity or its visibility is not zero. This one has 0 and
    // 1, the one in "stay" has 200 and 0, and the hidden second frame has 0 for both.
    EXPECT_TRUE(frames[0].visible);
    EXPECT_EQ(frames[1].graphicId, SkeletAnimationData::kNoGraphic);
    EXPECT_FALSE(frames[1].visible);

    const auto& stay = data.getAnimationByName("stay")->layers[0].frames[0];
    EXPECT_EQ(stay.opacity, 200);
    EXPECT_TRUE(stay.visible);
    EXPECT_EQ(data.getAnimationByName("wal"), nullptr);
    // A copy starts empty and does not take the animations over.
    EXPECT_EQ(SkeletAnimationData(data).getAnimationsCount(), 0);
}

TEST(SkeletAnimationData, StaysEmptyWithoutAFile) {
    const TestFolders folders;
    const ErrorLog log;
    SkeletAnimationData data;
    data.create(folders.package + "lib.dat");
    data.create("lib.bin");
    EXPECT_THAT(log.messages(),
                ElementsAre("Wrong animation binary extension!", "Can't found dump file for path: lib.bin"));
    EXPECT_EQ(data.getAnimationsCount(), 0);
    EXPECT_EQ(data.getAnimationByName("walk"), nullptr);

    // The failed attempts leave the object usable, so the same one can read the file once it is
    // there.
    TestFolders::write(folders.package + "lib.bin", skeleton.bytes());
    data.create("lib.bin");
    EXPECT_EQ(data.getAnimationsCount(), 3);
}

TEST(SkeletAnimationData, GoesOnBeyondASectionAndReadsZeroBeyondTheFile) {
    // The animations' section is one byte too short for the last layer count.
    std::string file = skeleton.bytes();
    --file[4];
    SkeletAnimationData shortSection;
    EXPECT_EQ(outputOfReading(shortSection, file), "ERROR: our of border");
    EXPECT_EQ(shortSection.getAnimationsCount(), 3);

    file = skeleton.bytes();
    // The missing bytes read as zero, so the third animation is still counted but its name is
    // empty.
    file.resize(file.size() - 40);
    SkeletAnimationData cut;
    outputOfReading(cut, file);
    ASSERT_EQ(cut.getAnimationsCount(), 3);
    EXPECT_EQ(cut.getAnimations()[2].name, "");
}

TEST(SkeletAnimationData, SurvivesDamagedFiles) {
    const std::string whole = skeleton.bytes();
    // Each byte in turn becomes the largest positive, the smallest negative and the -1 value of a
    // signed byte, which makes counts and lengths huge or negative. Nothing is expected of the
    // result except that reading comes to an end without a crash.
    for (std::size_t place = 0; place < whole.size(); ++place) {
        for (const char damage : {'\x7f', '\x80', '\xff'}) {
            std::string file = whole;
            file[place] = damage;
            SkeletAnimationData data;
            outputOfReading(data, file);
        }
        SkeletAnimationData cut;
        // The file is also cut before each of its bytes, beginning with an empty one.
        outputOfReading(cut, whole.substr(0, place));
    }
}
