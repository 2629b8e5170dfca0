/*
 * Runs the baker on small sets of sources and judges it by its exit status, its output and the
 * files it leaves in the package. What a run does depends on what earlier runs left behind, so the
 * order of writing, baking and removing is part of each test. A run with nothing to do prints
 * nothing, which is why an empty output serves as proof that all is up to date.
 */
#include "tests/content/Workshop.h"

#include <gmock/gmock.h>

#include <fstream>

using testing::HasSubstr;

static const std::string square = svg(8, 8, "<rect width='8' height='8' fill='#00f'/>");

TEST(Package, OnlyWhatChangedIsMadeAgain) {
    const Workshop workshop;
    workshop.write("pictures/a.svg", square);
    workshop.write("pictures/farm/b.svg", square);
    workshop.write("atlases/Group/c.svg", square);
    EXPECT_THAT(workshop.bake().output, HasSubstr("3 of 3"));
    EXPECT_EQ(workshop.bake().output, "");

    // A time that no fresh write would give, so a file made again shows. It also proves that old
    // times on packaged files alone don't cause a new bake: the next run still counts one piece,
    // not three.
    const std::filesystem::file_time_type longAgo{};
    for (const char* const file : {"a.png", "farm/b.png", "Group.plist"}) {
        last_write_time(workshop.packaged(file), longAgo);
    }
    workshop.write("pictures/a.svg", svg(16, 8, ""));
    EXPECT_THAT(workshop.bake().output, HasSubstr("1 of 3"));
    EXPECT_EQ(workshop.picture("a-med.png").width, 16);
    EXPECT_EQ(last_write_time(workshop.packaged("farm/b.png")), longAgo);
    EXPECT_EQ(last_write_time(workshop.packaged("Group.plist")), longAgo);

    // A packaged file that went missing comes back.
    std::filesystem::remove(workshop.packaged("Group-med.pvr"));
    // Pieces are counted, not files: the atlas is one piece, though it makes both a .plist and a
    // .pvr.
    EXPECT_THAT(workshop.bake().output, HasSubstr("1 of 3"));
    EXPECT_TRUE(workshop.has("Group-med.pvr"));
}

TEST(Package, FilesOfARemovedSourceGo) {
    const Workshop workshop;
    workshop.write("pictures/a.svg", square);
    workshop.write("pictures/farm/b.svg", square);
    workshop.bake();
    ASSERT_TRUE(workshop.has("farm/b-med.png"));
    // A file that the baker didn't make is none of its business.
    std::ofstream(workshop.packaged("notes.txt")) << "mine";

    workshop.remove("pictures/farm/b.svg");
    EXPECT_EQ(workshop.bake().status, 0);
    // The folder goes along with the last file in it.
    EXPECT_FALSE(workshop.has("farm"));
    EXPECT_TRUE(workshop.has("a.png"));
    EXPECT_TRUE(workshop.has("notes.txt"));
}

TEST(Package, AFaultIsNamedAndStopsNothingElse) {
    const Workshop workshop;
    workshop.write("pictures/bad.svg", "<svg");
    workshop.write("pictures/good.svg", square);
    workshop.write("atlases/Group/atlas.json", R"({"untrimed": []})");
    // The second run finds the same sources, yet has to fail and name both faults again: a failed
    // piece must not be remembered as done.
    for (int run = 0; run < 2; ++run) {
        const auto [status, output] = workshop.bake();
        EXPECT_NE(status, 0);
        EXPECT_THAT(output, HasSubstr("content/pictures/bad.svg: "));
        EXPECT_THAT(output, HasSubstr("there is no setting \"untrimed\""));
        EXPECT_TRUE(workshop.has("good.png"));
    }
    workshop.write("pictures/bad.svg", square);
    workshop.write("atlases/Group/atlas.json", R"({"icons": {"red": "square"}})");
    EXPECT_EQ(workshop.bake().status, 0);
    EXPECT_TRUE(workshop.has("bad.png"));
    // Silence here shows that the mended pieces were recorded as made.
    EXPECT_EQ(workshop.bake().output, "");
}

TEST(Package, SaysHowToGetTheIconSet) {
    const Workshop workshop;
    workshop.remove("node_modules");
    const auto [status, output] = workshop.bake();
    EXPECT_NE(status, 0);
    EXPECT_THAT(output, HasSubstr("run \"npm install\""));
}
