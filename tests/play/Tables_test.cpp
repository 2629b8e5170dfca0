/*
 * Runs the game twice on one home folder. In between, the noted stamp of one table is set back, so
 * that the second run has to fetch this table but not the recipes.
 */
#include "NQ/AMF/NQAmfCpp.h"
#include "tests/play/Play.h"
#include "tests/support/TestFolders.h"

#include <gtest/gtest.h>

TEST(Tables, OneThatHasChangedComesFromTheServer) {
    const TemporaryFolder folder;
    const std::filesystem::path home = folder.path / "home";
    TestFolders::write(folder.path / "script", "until loaded 10\nagree\n");
    // Play would give each run a folder of its own, but the second run needs the home that the
    // first one left.
    const auto play = [&] {
        return runInShell(folder.path, "\"$GAME\" --headless script --farm grown --home home");
    };
    const Outcome first = play();
    ASSERT_EQ(first.status, 0) << first.output;
    // No table file is left while the stamps agree.
    EXPECT_FALSE(exists(home / "AMF_en_artikuls.amf"));

    // The farm of the first run is drawn from this table while the new one comes.
    const std::string indexPath = home / "AmfFiles_en.amf";
    NQ::NQAmfCpp index;
    ASSERT_TRUE(index.load(indexPath));
    const double stamp = index.at("artikuls").doubleValue();
    // One less than the true stamp is enough to make the table count as changed.
    index["artikuls"] = stamp - 1;
    ASSERT_TRUE(index.save(indexPath));

    const Outcome second = play();
    ASSERT_EQ(second.status, 0) << second.output;
    EXPECT_TRUE(exists(home / "AMF_en_artikuls.amf"));
    EXPECT_FALSE(exists(home / "AMF_en_recipes.amf"));
    // Read again, since the second run has to have put the true stamp back.
    ASSERT_TRUE(index.load(indexPath));
    EXPECT_EQ(index.at("artikuls").doubleValue(), stamp);
}
