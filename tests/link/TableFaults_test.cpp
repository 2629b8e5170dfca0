/*
 * Spoils the download of a changed settings table and checks which settings the game then plays
 * with. The fixture makes the package's table look outdated, so that the game has to fetch the
 * server's. Faults armed on the web proxy before start meet the downloads one after the other.
 * Comparing the loaded table with the untouched one of the package tells whether a whole copy
 * arrived.
 */
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/Network/AdminDataLoader.h"
#include "tests/link/ProxiedGame.h"

// A key of the settings, and of no other table.
static const std::string kMark = "quickReloadPeriod";

static Proxy::Fate cutOff(std::string& bytes) {
    bytes.resize(bytes.find(kMark));
    return Proxy::PassAndHangUp;
}

// It stays a table that can be read: only its sum tells.
static Proxy::Fate changeALetter(std::string& bytes) {
    // One letter for another keeps the length, so neither HTTP nor the table's format gives the
    // change away.
    bytes[bytes.find(kMark)] = 'Q';
    return Proxy::Pass;
}

// The package's settings are older than the server's.
class ChangedTable : public ProxiedGame {
protected:
    // The base class has already copied the tables, so these two files replace copies. The key
    // isOld marks the outdated settings, and the early time in the index makes the server's count
    // as newer.
    ChangedTable() {
        Value settings = packaged("settings");
        settings["isOld"] = true;
        EXPECT_TRUE(settings.save(folders.package + "AMF_en_settings.amf"));
        Value index = packaged("config");
        index["templates"]["settings"]["mtime"] = 1.0;
        EXPECT_TRUE(index.save(folders.package + "AMF_en_config.amf"));
    }

    void reload() {
        BaseGameNode::instance()->reconnect();
        playUntilLoggedIn();
    }

    // Reads from the original package and not from the test's folder, so the changes above don't
    // show in it.
    static Value packaged(const std::string& name) { return *readAmf(PACKAGE "/AMF_en_" + name + ".amf"); }
    static bool playsWithTheServersSettings() {
        return DataHolder::instance()->settings->dump() == packaged("settings").dump();
    }
};

// The first download is cut, the second altered, and the third arrives whole. The strike armed
// before the reload must then stay unused: another download would raise the count to 3.
TEST_F(ChangedTable, IsAskedForUntilItArrivesWholeAndIsThenKept) {
    web.strike(Proxy::ToGame, kMark, cutOff);
    web.strike(Proxy::ToGame, kMark, changeALetter);
    ASSERT_NO_FATAL_FAILURE(start(TransportTypeSocket));
    EXPECT_TRUE(playsWithTheServersSettings());

    web.strike(Proxy::ToGame, kMark, changeALetter);
    reload();
    EXPECT_TRUE(playsWithTheServersSettings());
    EXPECT_EQ(web.strikesAt(kMark), 2) << "it isn't downloaded again";
}

// Three downloads in a row are spoilt, two altered and one cut, after which the game starts with
// its old table. No strike is left at the reload, so the new one gets through.
TEST_F(ChangedTable, ThatNeverArrivesWholeLeavesTheOldOneUntilTheNextStart) {
    web.strike(Proxy::ToGame, kMark, changeALetter, 2);
    web.strike(Proxy::ToGame, kMark, cutOff);
    ASSERT_NO_FATAL_FAILURE(start(TransportTypeSocket));
    EXPECT_TRUE(DataHolder::instance()->settings->isSet("isOld"));
    reload();
    EXPECT_TRUE(playsWithTheServersSettings());
}

TEST_F(ChangedTable, IsFoundAlthoughTheFirstIndexIsCutOff) {
    // A single missing byte at the end is enough to make the index incomplete.
    web.strike(Proxy::ToGame, "templates", [](std::string& bytes) {
        bytes.pop_back();
        return Proxy::PassAndHangUp;
    });
    ASSERT_NO_FATAL_FAILURE(start(TransportTypeSocket));
    EXPECT_EQ(web.strikesAt("templates"), 1);
    EXPECT_TRUE(playsWithTheServersSettings());
}
