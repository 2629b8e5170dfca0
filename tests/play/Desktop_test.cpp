/*
 * Tests the play script and the start of the game by running them in a shell, in temporary
 * folders. The first two tests work on a copy of the scripts, the others start $GAME; all judge by
 * exit status, output and the files left behind. A start that succeeds as far as it can here ends
 * with the message about the missing display. A refused command line ends with 2, a start that
 * fails later with 1.
 */
#include "tests/play/Play.h"

#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace fs = std::filesystem;
using testing::HasSubstr;
using testing::Not;

// There is no display here: a start that nothing else hinders gets as far as the window.
static constexpr const char* kStarted = "Can't reach a display";

// A copy that has nothing to build from.
static const std::string kCopy = "(cd '" SOURCE_FOLDER "' && tar -c play tools java) | tar -x; ";

TEST(Desktop, HelpComesBeforeAnyBuildAlsoByALink) {
    const TemporaryFolder folder;
    // The second command calls the script by a link in another folder, so the script has to find
    // its own place through the link.
    for (const char* const command : {"./play", "(mkdir bin && ln -s ../play bin/farm) && bin/farm"}) {
        const Outcome help = runInShell(folder.path, kCopy + command + " --size 960x640 --help");
        EXPECT_EQ(help.status, 0);
        EXPECT_THAT(help.output, testing::StartsWith("usage: ./play"));
    }
    // Help must answer before anything is set up for a build.
    EXPECT_FALSE(fs::exists(folder.path / "build"));
}

TEST(Desktop, ABuildFolderOfAnotherPlaceIsBegunAnew) {
    // The link leads to the folder itself, so $PWD/link is the same place by another name and the
    // build is kept. The folder tools exists too, but is a different place.
    const struct {
        const char* madeIn;
        bool isKept;
    } cases[] = {{"$PWD", true}, {"$PWD/link", true}, {"/moved/away", false}, {"$PWD/tools", false}};
    for (const auto& [madeIn, isKept] : cases) {
        const TemporaryFolder folder;
        // The path stands outside the raw string and unquoted, so the shell puts in its own $PWD.
        // A cmake that does nothing takes the place of the real one, so what becomes of
        // build.ninja is the work of set_up_build alone.
        const Outcome outcome = runInShell(folder.path, kCopy + "made_in=" + madeIn + R"(
            ln -s . link
            mkdir build
            touch build/build.ninja
            echo "CMAKE_HOME_DIRECTORY:INTERNAL=$made_in" > build/CMakeCache.txt
            bash -c 'root=$PWD; . tools/prepare.sh; cmake() { :; }; set_up_build build')");
        EXPECT_EQ(outcome.status, 0) << outcome.output;
        EXPECT_EQ(fs::exists(folder.path / "build/build.ninja"), isKept) << madeIn;
    }
}

TEST(Desktop, AWrongOptionIsExplained) {
    // In the second case the word after --size is an option itself and must not be taken for the
    // value.
    const struct {
        const char* options;
        const char* sentence;
    } cases[] = {
        {"--fullscreen", "There is no option --fullscreen."},
        {"--size --home home", "--size needs a value."},
        {"--farm grown", "--farm goes with --headless only."},
        {"--size large", "large is no size"},
        {"--size 0x0", "too small"},
        {"--size 640x960", "stands upright"},
        {"--headless /dev/null --size 9999x9999", "too large"},
    };
    const TemporaryFolder folder;
    for (const auto& [options, sentence] : cases) {
        // With XDG_DATA_HOME in the test's folder, a start that got through after all would not
        // touch the files of whoever runs the tests.
        const Outcome start = runInShell(folder.path, std::string("XDG_DATA_HOME=$PWD \"$GAME\" ") + options);
        EXPECT_EQ(start.status, 2) << options;
        EXPECT_THAT(start.output, HasSubstr(sentence));
    }
}

TEST(Desktop, TheServerWritesIntoTheLogWhoseEndAFailedStartShows) {
    const TemporaryFolder folder;
    // A run of the letter x is no database, which makes the server fail. The space in the folder's
    // name tests the quoting on the way.
    TestFolders::write(folder.path / "my home/server/farms.db", std::string(5000, 'x'));
    // The new run has to replace this text and not write behind it.
    TestFolders::write(folder.path / "my home/game.log", "an earlier run");
    const Outcome start = runInShell(folder.path, "\"$GAME\" --home 'my home'");
    const std::string log = TestFolders::read(folder.path / "my home/game.log");
    EXPECT_THAT(log, HasSubstr("farms.db is damaged"));
    EXPECT_THAT(log, Not(HasSubstr("an earlier run")));
    // This log is short enough to be shown whole, so the output must hold all of it, directly
    // followed by the sentence.
    EXPECT_THAT(start.output, HasSubstr(log + "The farm's server did not start."));
}

TEST(Desktop, TheHomeIsWhereTheDesktopWantsItAndItsOwnersAlone) {
    // An empty or a relative XDG_DATA_HOME is passed over in favour of .local/share in HOME; only
    // an absolute path counts.
    const struct {
        const char* environment;
        const char* home;
    } cases[] = {
        {"HOME=$PWD/me XDG_DATA_HOME=", "me/.local/share/tillbrook"},
        {"HOME=$PWD/me XDG_DATA_HOME=relative", "me/.local/share/tillbrook"},
        {"HOME=$PWD/me XDG_DATA_HOME=$PWD/data", "data/tillbrook"},
    };
    for (const auto& [environment, home] : cases) {
        const TemporaryFolder folder;
        EXPECT_THAT(runInShell(folder.path, environment + std::string(" \"$GAME\"")).output,
                    HasSubstr(kStarted));
        EXPECT_TRUE(fs::exists(folder.path / home / "server/farms.db")) << environment;
        // Read, write and enter for the owner, and nothing for group and others.
        EXPECT_EQ(fs::status(folder.path / home).permissions(), fs::perms::owner_all);
    }
}

TEST(Desktop, AClosedOutputHindersNothing) {
    const TemporaryFolder folder;
    // All three standard streams are closed, so there is no output to look at: the status and the
    // database have to show how far the start came.
    EXPECT_EQ(runInShell(folder.path, "\"$GAME\" --home home <&- >&- 2>&-").status, 1);
    EXPECT_TRUE(fs::exists(folder.path / "home/server/farms.db"));
}

TEST(Desktop, AHomeMayHaveAnyLettersInAnyLocale) {
    for (const char* const locale :
         {"LANG=C", "LC_ALL=POSIX", "LANG=xx_XX.UTF-8", "LANG=C.UTF-8 LC_TIME=xx_XX"}) {
        const TemporaryFolder folder;
        // The three variables are removed first, since an LC_ALL or LC_CTYPE from the surroundings
        // would outrank the LANG under test.
        const Outcome start =
            runInShell(folder.path, "env -u LC_ALL -u LC_CTYPE -u LANG HOME=$PWD/Müller XDG_DATA_HOME= " +
                                        std::string(locale) + " \"$GAME\"");
        // The letter has to survive in the message as well as in the folder's name on the disk.
        EXPECT_THAT(start.output, HasSubstr("Müller/.local"));
        EXPECT_THAT(start.output, HasSubstr(kStarted));
        EXPECT_TRUE(fs::exists(folder.path / "Müller/.local/share/tillbrook/server/farms.db")) << locale;
    }
}

TEST(Desktop, WhatHindersTheStartIsSaidPlainlyAndLeftAsItIs) {
    // Each file blocks the start in its own way: a plain file where the folder should be,
    // properties with an escape of two digits instead of four or with zero bytes, and a database
    // that is none.
    const struct {
        const char* file;
        std::string content;
        const char* sentence;
    } cases[] = {
        {"home", "a file", "can't keep its files in"},
        {"home/device.properties", "id=\\u12", "device.properties is damaged"},
        {"home/device.properties", std::string(40, '\0'), "device.properties is damaged"},
        {"home/device.properties", "id=0123", "device.properties is damaged"},
        {"home/server/farms.db", std::string(5000, 'x'), "farms.db is damaged"},
    };
    for (const auto& [file, content, sentence] : cases) {
        const TemporaryFolder folder;
        TestFolders::write(folder.path / file, content);
        const Outcome start = runInShell(folder.path, "\"$GAME\" --home home");
        EXPECT_EQ(start.status, 1);
        EXPECT_THAT(start.output, HasSubstr(sentence));
        // The user gets a sentence, not the name of a Java exception.
        EXPECT_THAT(start.output, Not(HasSubstr("Exception")));
        // A damaged file must neither be repaired nor replaced: its bytes stay as they were.
        EXPECT_EQ(TestFolders::read(folder.path / file), content);
    }
}

TEST(Desktop, NoDiskIsCalledFullWhereNoneIs) {
    const TemporaryFolder folder;
    // Not even root can make a folder in /proc, so this fails whoever runs the test, and not for
    // lack of space.
    EXPECT_THAT(runInShell(folder.path, "\"$GAME\" --home /proc/farm").output,
                HasSubstr("Tillbrook can't keep its files in /proc/farm."));
}

TEST(Desktop, OnlyAServerOnThisMachineIsSpokenToInTheClear) {
    const TemporaryFolder folder;
    const auto start = [&](const std::string& address) {
        // The single quotes keep an address with a space, such as the last one below, together as
        // one argument.
        return runInShell(folder.path, "\"$GAME\" --home home --server '" + address + "'");
    };
    for (const char* const address : {"http://127.0.0.1:9", "http://localhost:9/", "https://farm.example"})
        EXPECT_THAT(start(address).output, HasSubstr(kStarted)) << address;
    for (const char* const address : {"http://farm.example", "http://127.0.0.1.example", "ftp://localhost",
                                      "http://localhost@farm.example", "farm.example", "http://a b"})
        EXPECT_EQ(start(address).status, 2) << address;
    // With a server given by its address, none is set up in the home.
    EXPECT_FALSE(fs::exists(folder.path / "home/server"));
}

TEST(Desktop, ASecondCopyEndsAndAKilledGameLeavesNoProcessBehind) {
    const TemporaryFolder folder;
    // The picture is the sign that the first game is up; the long wait then keeps it running until
    // it is killed. The loop in the shell looks for the picture 1500 times at 0.1 seconds, about
    // 150 seconds and so less than the 200 that the reader is given.
    TestFolders::write(folder.path / "script", "shot started.png\nwait 1000000\n");
    // Whatever the game starts writes into the pipe, which therefore closes with the last of them.
    const Outcome outcome = runInShell(folder.path, R"(
        mkfifo pipe
        "$GAME" --headless script --home home > pipe 2>&1 &
        game=$!
        timeout 200 cat pipe &
        reader=$!
        for turn in $(seq 1500); do [ -e started.png ] || sleep 0.1; done
        "$GAME" --home home
        kill -9 $game
        wait $reader)");
    EXPECT_THAT(outcome.output, HasSubstr("is already running"));
    // The shell's status is that of its last command, the wait for the reader. It is 0 once the
    // pipe has closed; a process left behind would hold the pipe open until timeout ends cat and
    // returns 124.
    EXPECT_EQ(outcome.status, 0) << outcome.output;
}
