/*
 * Checks how NQFile splits, finds, lists, ages, creates and removes files, using a package folder
 * and a writable folder on the real disk. A lookup goes from the requested name to the best
 * variant for the device class, and the result is cached under the requested name. Tests that
 * change the class or add a better file therefore have to drop the cached name first. Failed
 * lookups and failed Java calls end up in the error log, which the tests read back.
 */
#include "NQ/NQFile/NQFile.h"

#include "NQ/NQDefine.h"
#include "NQ/Time.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeClock.h"
#include "tests/support/FakeJava.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>
#include <sys/stat.h>
#include <utime.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

// A new fixture is built for each test, so folders and errors belong to one test. The device class
// is set through a static call, so tests whose result depends on it set it themselves.
class NQFileTest : public testing::Test {
protected:
    // The class can be replaced only once it was found out.
    NQFileTest() { NQDefine::getDeviceType(); }
    TestFolders folders;
    ErrorLog errors;
};

}

TEST_F(NQFileTest, SplitsNamesIntoTheirParts) {
    struct Case {
        const char* path;
        const char* folder;
        const char* baseName;
        const char* extension;
    };
    // The folder ends at the last slash and the extension starts at the first dot after it, so the
    // dot in "b.c" does not count and "pvr.ccz" stays whole. A name without a dot is returned as
    // its own extension.
    const Case cases[] = {
        {"file.png", "", "file", "png"},
        {"a/b.c/file.png", "a/b.c", "file", "png"},
        {"pic/file.pvr.ccz", "pic", "file", "pvr.ccz"},
        {"file.pvr.ccz.bak", "", "file", "pvr.ccz.bak"},
        {"name", "", "name", "name"},
    };
    for (const Case& example : cases) {
        SCOPED_TRACE(example.path);
        std::string baseName, extension, folder;
        NQFile::extractComponentsFromFilePath(example.path, baseName, extension, folder);
        EXPECT_EQ(folder, example.folder);
        EXPECT_EQ(baseName, example.baseName);
        EXPECT_EQ(extension, example.extension);
    }
}

TEST_F(NQFileTest, FindsTheLargestPictureThatSuitsTheDevice) {
    // "all" exists in three sizes, "two" lacks the big one, and "one" has just the plain file,
    // which makes the lookup fall back by zero, one or two steps.
    for (const char* name : {"all-big.png", "all-med.png", "all.png", "two-med.png", "two.png", "one.png"}) {
        TestFolders::write(folders.package + "pic/" + name, "");
    }
    struct Case {
        _DeviceType device;
        const char* all;
        const char* two;
    };
    // The search goes downwards only: a BigDevice accepts "two-med.png", but a SmallDevice takes
    // "two.png" although a larger picture exists.
    const Case cases[] = {
        {BigDevice, "pic/all-big.png", "pic/two-med.png"},
        {MediumDevice, "pic/all-med.png", "pic/two-med.png"},
        {SmallDevice, "pic/all.png", "pic/two.png"},
    };
    for (const Case& example : cases) {
        SCOPED_TRACE(example.device);
        NQDefine::setDeviceType(example.device);
        // Without this the second round would still get "pic/all-big.png", cached for the class
        // before.
        for (const char* name : {"pic/all.png", "pic/two.png", "pic/one.png"}) {
            NQFile::removeFileNameFromCache(name);
        }
        EXPECT_EQ(NQFile::fileName("pic/all.png"), example.all);
        EXPECT_EQ(NQFile::fileName("pic/two.png"), example.two);
        EXPECT_EQ(NQFile::fileName("pic/one.png"), "pic/one.png");
    }
    NQDefine::setDeviceType(MediumDevice);
    // The folder is dropped and the suffix goes before the extension. This test writes no such
    // file, so the name is composed rather than searched for.
    EXPECT_EQ(NQFile::fileNameForDevice("fonts/font_default.fnt"), "font_default-med.fnt");
}

TEST_F(NQFileTest, ADownloadedFileGoesBeforeThePackagedOne) {
    NQDefine::setDeviceType(BigDevice);
    TestFolders::write(folders.package + "Interface-med.pvr.ccz", "");
    EXPECT_EQ(NQFile::fileName("Interface.pvr.ccz"), "Interface-med.pvr.ccz");

    TestFolders::write(folders.writable + "Interface-med.pvr.ccz", "");
    // The packaged name is still cached, so the new file goes unnoticed until the entry is
    // removed.
    EXPECT_EQ(NQFile::fileName("Interface.pvr.ccz"), "Interface-med.pvr.ccz");
    NQFile::removeFileNameFromCache("Interface.pvr.ccz");
    // A file from the writable folder is returned with its full path, a packaged one relative to
    // the package.
    EXPECT_EQ(NQFile::fileName("Interface.pvr.ccz"), folders.writable + "Interface-med.pvr.ccz");
}

TEST_F(NQFileTest, AMissingFileIsReportedAndLookedForAgain) {
    // The second argument keeps a failed lookup quiet; a null name is quiet without it.
    EXPECT_EQ(NQFile::fileName("new.png", true), "");
    EXPECT_EQ(NQFile::fileName(nullptr), "");
    ASSERT_THAT(errors.messages(), IsEmpty());
    EXPECT_EQ(NQFile::fileName("new.png"), "");
    ASSERT_THAT(errors.messages(), ElementsAre("Don't found path for file 'new.png'"));
    TestFolders::write(folders.package + "new.png", "");
    // Failures are not cached: the file is found as soon as it exists, with no call to
    // removeFileNameFromCache.
    EXPECT_EQ(NQFile::fileName("new.png"), "new.png");
}

TEST_F(NQFileTest, CleaningUpDeletesOldFilesOnly) {
    const FakeClock clock;
    // The two ages tested lie one second apart, so the cleanup has to see the same time as this
    // reading.
    const std::time_t now = NQTime();
    const auto writeAged = [&](const std::string& name, int age) {
        TestFolders::write(folders.writable + name, "");
        const utimbuf times = {now - age, now - age};
        // Has to follow the write, which would set the modification time to the present again.
        utime((folders.writable + name).c_str(), &times);
    };
    writeAged("pic/old.png", 604801);
    writeAged("pic/recent.png", 604800);
    writeAged("pic/folder/old.png", 604801);
    writeAged("old.png", 604801);
    // The folder is given relative to the writable one and the age in seconds. A file of exactly
    // 604800 seconds stays, one of 604801 goes. Old files in a subfolder or next to the folder are
    // not touched.
    NQFile::cleanupDirectory("pic", 604800);
    // The listing leaves out the subfolder "folder", which still exists, as the next line shows.
    EXPECT_THAT(NQFile::getFilesListFromDir(folders.writable + "pic"), ElementsAre("recent.png"));
    EXPECT_TRUE(NQFile::fileExists(folders.writable + "pic/folder/old.png"));
    EXPECT_TRUE(NQFile::fileExists(folders.writable + "old.png"));
    ASSERT_THAT(errors.messages(), IsEmpty());
}

TEST_F(NQFileTest, MakesAndRemoves) {
    const std::string directory = folders.writable + "shots";
    // With this mask a plain mkdir with mode 0777 would give 0700, so the test notices if
    // createDirectory leaves the mask in force.
    const mode_t mask = umask(077);
    EXPECT_TRUE(NQFile::createDirectory(directory));
    // umask returns the mask it replaces, so this one call restores the old mask and checks that
    // createDirectory put 077 back.
    EXPECT_EQ(umask(mask), 077u);
    struct stat status;
    ASSERT_EQ(stat(directory.c_str(), &status), 0);
    EXPECT_EQ(status.st_mode & 0777, 0777u);
    // Creating a directory that already exists counts as a failure.
    EXPECT_FALSE(NQFile::createDirectory(directory));

    TestFolders::write(directory + "/a", "");
    TestFolders::write(directory + "/b", "");
    // The system lists a directory in no fixed order.
    EXPECT_THAT(NQFile::getFilesListFromDir(directory), UnorderedElementsAre("a", "b"));
    EXPECT_TRUE(NQFile::removeFile(directory + "/a"));
    EXPECT_FALSE(NQFile::removeFile(directory + "/a"));
    EXPECT_THAT(NQFile::getFilesListFromDir(folders.writable + "missing"), IsEmpty());
}

TEST_F(NQFileTest, TheJavaLayerIsAskedForThePackageUntilItAnswers) {
    // No FakeJava exists yet, so the call fails. The empty answer must not be kept, or the later
    // call would not ask again.
    EXPECT_EQ(NQFile::getPackageName(), "");
    ASSERT_THAT(errors.messages(), ElementsAre("Error during requesting method getPackageName from java!"));
    // The line number is left open so that edits to the source do not break the test.
    EXPECT_THAT(errors.entries()[0].location,
                testing::MatchesRegex("NQ/NQFile/NQFile_android:[0-9]+ getPackageNameJNI"));
    {
        const FakeJava java(
            {{"ru/quorvo/games/mobile/unique/Unique.getAssetsStorageLocation()Ljava/lang/String;",
              std::string("/data")}});
        EXPECT_EQ(NQFile::getPackageName(), "/data");
    }
    // The FakeJava ended with its block, so this answer comes from what the previous call kept.
    EXPECT_EQ(NQFile::getPackageName(), "/data");
}
