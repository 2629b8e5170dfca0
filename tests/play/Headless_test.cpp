/*
 * Plays the built game without a display by short scripts and judges each run from outside: by its
 * exit status, what it printed and the files it left. A Play runs its script to the end in its
 * constructor, so the tests only read results afterwards. Pictures are judged by their size and a
 * few pixels, lists as JSON. Where a test needs two runs, what the first one left is often written
 * into the script of the second.
 */
#include "tests/play/Play.h"

#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <sstream>

using engine::Color;
using nlohmann::json;
using testing::HasSubstr;

// Blue sky in the upper right corner, green grass at the lower edge.
static void expectLoadingScreen(const engine::Image& picture) {
    // Play::picture gives an empty picture for an absent file, and pixel would throw on it. The
    // assertion leaves only this function, not the test that called it.
    ASSERT_GT(picture.width, 0);
    // At a width of 960 this is the pixel at (950, 10). The margin of 30 keeps grey, black and
    // white from passing, since their channels are equal.
    const Color sky = pixel(picture, picture.width - 10, 10);
    EXPECT_GT(sky.b, sky.r + 30);
    const Color grass = pixel(picture, picture.width / 2, picture.height - 2);
    EXPECT_GT(grass.g, grass.b + 30);
}

TEST(Headless, LeavesAPictureOfTheFirstScene) {
    // "jump" is no command and would end the run with 1, so a status of 0 shows that nothing after
    // "quit" is carried out.
    const Play play("until window LoadingScreen 0\nshot a.png\nquit\njump\n");
    EXPECT_EQ(play.status(), 0) << play.output();
    const engine::Image picture = play.picture("a.png");
    EXPECT_EQ(picture.width, 960);
    EXPECT_EQ(picture.height, 640);
    expectLoadingScreen(picture);
}

TEST(Headless, ComesBackFromALostContextAndFromTheBackground) {
    // The context is lost once in the foreground and once in the background. The second picture is
    // taken only after the return, so it shows what was built up again.
    const Play play("lose-context\nshot lost.png\nbackground\nlose-context\nforeground\nshot back.png\n",
                    "--size 480x320");
    EXPECT_EQ(play.status(), 0) << play.output();
    EXPECT_EQ(play.picture("lost.png").width, 480);
    expectLoadingScreen(play.picture("lost.png"));
    expectLoadingScreen(play.picture("back.png"));
}

TEST(Headless, ACommandThatFailsEndsTheRunAndSaysWhatWasOnTheScreen) {
    const struct {
        const char* script;
        const char* complaint;
    } cases[] = {
        {"jump", "script:1: jump: no such command"},
        {"# a note\ntap 5", "script:2: tap 5: something is missing"},
        {"wait 1 minute", "\"minute\" is too much"},
        {"until window NoSuchWindow 0.1", "until window NoSuchWindow 0.1: it did not open"},
        {"press No such caption", "there is no such button"},
        {"shot missing/folder/a.png", "can't write missing/folder/a.png"},
    };
    for (const auto& [script, complaint] : cases) {
        // The added line would leave a.png if the run went on after the failure. Without that file
        // the picture is empty and its width 0.
        const Play play(script + std::string("\nshot a.png\n"));
        EXPECT_EQ(play.status(), 1) << script;
        EXPECT_THAT(play.output(), HasSubstr(complaint));
        // Expected in each case, even where the first command is unknown, so the first scene
        // already stands when the failure is told.
        EXPECT_THAT(play.output(), HasSubstr("windows: MainMapInterface LoadingScreen"));
        EXPECT_THAT(play.output(), HasSubstr("plays/script-failed.png"));
        EXPECT_EQ(play.picture("a.png").width, 0) << "the run went on";
    }
}

TEST(Headless, AMissingPictureFailsTheRunUnlessItIsAnnounced) {
    // Gets a tree of links to the package, so that removing the atlas removes only a link, and a
    // copy of $GAME whose package path points to that tree.
    const TemporaryFolder folder;
    // Play would start $GAME itself, but here the changed copy has to run. Both runs share the
    // folder, and the second overwrites the script and the output of the first.
    const auto play = [&](const std::string& script) {
        TestFolders::write(folder.path / "script", script);
        return runInShell(folder.path, "./game --headless script");
    };
    // The same game, with a package that lacks an atlas.
    runInShell(folder.path, R"(cp -rs "${GAME%/*}/package" package && rm package/Collections*.plist &&
        sed 's|-Dtillbrook.package="[^"]*"|-Dtillbrook.package="$PWD/package"|' "$GAME" > game && chmod +x game)");

    const Outcome unannounced = play("wait 0.1\n");
    EXPECT_EQ(unannounced.status, 1);
    EXPECT_THAT(unannounced.output, AllOf(HasSubstr("the game reports: Don't found path"),
                                          HasSubstr("; Missing atlas Collections")));
    // A part of the report is enough to announce it, and an announcement that fits no report does
    // not fail the run.
    const Outcome announced = play("expect-report something else\nexpect-report Collections\nwait 0.1\n");
    EXPECT_EQ(announced.status, 0) << announced.output;
}

TEST(Headless, ListsTheButtonsWhereATapFindsThem) {
    const std::string start = "until window AuthorizationWindow 5\nwait 1\n";
    const Play play(start + "list a.json\n");
    ASSERT_EQ(play.status(), 0) << play.output();
    const json list = json::parse(play.file("a.json"));
    EXPECT_EQ(list.at("windows"), json({"MainMapInterface", "LoadingScreen", "AuthorizationWindow"}));
    // The last button of the list. Its x and y are used for the tap below.
    const json skip = list.at("buttons").back();
    EXPECT_EQ(skip.at("caption"), "Skip");
    EXPECT_EQ(skip.at("picture"), "btn_ask_for_help.png");

    // Begins with the same lines as the first run, so that the button is in the same place. The
    // numbers go from the list into the script unchanged; the run ends with 0 only if the loading
    // comes to its end after the tap.
    const Play tapped(start + "tap " + skip.at("x").dump() + " " + skip.at("y").dump() +
                      "\nuntil loaded 10\n");
    EXPECT_EQ(tapped.status(), 0) << tapped.output();
}

TEST(Headless, ListsThePreparedFarm) {
    // The farm and the language are set by the script's own first line here, not on the command
    // line.
    const Play play("options --farm grown --language ru\nuntil loaded 10\nlist a.json\n");
    ASSERT_EQ(play.status(), 0) << play.output();
    const json list = json::parse(play.file("a.json"));
    EXPECT_EQ(list.at("level"), 30);
    EXPECT_EQ(list.at("gold"), 100000);
    EXPECT_EQ(list.at("resources").at("101"), 40);
}

TEST(Headless, AgreeNamesWhatDiffers) {
    // The game is not told of a level that is reached while its link is down.
    const Play play("until loaded 10\nstop-server\nstart-server\nhappen levelUp\nagree\n", "--farm grown");
    // A difference found by "agree" fails the run. The grown farm begins at level 30, and the one
    // levelUp makes it 31 on the server alone.
    EXPECT_EQ(play.status(), 1);
    EXPECT_THAT(play.output(), HasSubstr("level is 30 in the game and 31 on the server"));
}

TEST(Headless, LeavingNamesWhatIsLost) {
    // The link is stalled, and ends with the game.
    const Play play(
        "use-proxy\nuntil loaded 10\nstall commands\ntap-cell 47 20\nstroke carrot 47 20\nleave closed\n",
        "--farm grown");
    EXPECT_EQ(play.status(), 1);
    // The value of readyAt is left out: this text ends at its opening bracket, and the next begins
    // at its closing one. The recipe is compared in full.
    EXPECT_THAT(play.output(), HasSubstr("he has lost something: objects/143/readyAt was ["));
    EXPECT_THAT(play.output(), HasSubstr("] and is []; objects/143/recipes was [103] and is []"));
}

// Turns the output into a script: "monkey: tap 5 6" becomes "tap 5 6". The first space of such a
// line is the one that ends the prefix, and lines without the prefix are dropped.
static std::string movesOfMonkey(const Play& play) {
    std::istringstream output(play.output());
    std::string moves;
    for (std::string line; std::getline(output, line);)
        if (line.starts_with("monkey: ")) moves += line.substr(line.find(' ') + 1) + "\n";
    return moves;
}

TEST(Headless, AMonkeyCanBePlayedAgain) {
    const std::string start = "options --farm grown\nuntil loaded 10\n";
    const Play monkey(start + "monkey 7 30 stay\nlist a.json\n");
    ASSERT_EQ(monkey.status(), 0) << monkey.output();
    const std::string moves = movesOfMonkey(monkey);
    // A run without these three kinds of moves would prove little when it is played again.
    EXPECT_THAT(moves, AllOf(HasSubstr("tap "), HasSubstr("drag "), HasSubstr("tap-object ")));

    const Play replay(start + moves + "list a.json\n");
    ASSERT_EQ(replay.status(), 0) << replay.output();
    // The list and the clock file are compared as whole strings, so the moves have to lead to the
    // same end in both.
    EXPECT_EQ(replay.file("a.json"), monkey.file("a.json"));
    EXPECT_EQ(replay.file("home/play-clock"), monkey.file("home/play-clock"));
}
