/*
 * Checks how the loader chooses between the downloaded and the packaged copy of a table, and how
 * the tables reach the objects that use them. Tests write serialised values into the two folders
 * and then call getAmf for a single table, preloadAmf for the early set or handOverTables for the
 * whole. Results are read back from DataHolder and the controllers. Files have to be written
 * before the call that reads them.
 */
#include "Classes/Network/AdminDataLoader.h"

#include "Classes/AchievementController/AchievementController.h"
#include "Classes/Collections/CollectionsController.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/UserController/UserController.h"
#include "NQ/Localization/NQStringsFromAmf.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/GameTables.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using NQ::NQAmfCpp;
using testing::Contains;

namespace {

// Without a Java layer the game's language is English.
class AdminDataLoaderTest : public testing::Test {
protected:
    // The file name is the contract with the loader: "tiles" becomes AMF_en_tiles.amf in either
    // folder.
    static void write(const std::string& folder, const std::string& object, const NQAmfCpp& value) {
        TestFolders::write(folder + "AMF_en_" + object + ".amf", value.serializeAmf());
    }
    void package(const std::string& object, const NQAmfCpp& value) { write(folders.package, object, value); }

    TestFolders folders;
    ErrorLog log;
    DataHolder& data = *DataHolder::instance();
    AdminDataLoader& loader = *AdminDataLoader::instance();
};

}

TEST_F(AdminDataLoaderTest, ADownloadGoesBeforeThePackagedFileUnlessItIsDamaged) {
    package("settings", "packaged");
    package("tiles", "packaged");
    package("skills", "packaged");
    write(folders.writable, "settings", "downloaded");
    // The second escape ends at the h because that is no hexadecimal digit. Text beginning with a
    // to f would be drawn into the escape.
    TestFolders::write(folders.writable + "AMF_en_tiles.amf", "\x06\x15half");
    EXPECT_EQ(loader.getAmf("settings")->toStr(), "downloaded");
    EXPECT_EQ(loader.getAmf("tiles")->toStr(), "packaged");
    EXPECT_EQ(loader.getAmf("skills")->toStr(), "packaged");

    // Emptied so that the message checked below can only come from the read of news.
    log.clear();
    // A table without a file comes back as an undefined value, not as a null pointer, so it can be
    // asked directly.
    EXPECT_TRUE(loader.getAmf("news")->isUndef());
    EXPECT_THAT(log.messages(), Contains("Can't read amf file for object news"));
}

TEST_F(AdminDataLoaderTest, TheFirstTablesAreThereBeforeTheServerAnswers) {
    // Pairs each file name with the DataHolder member it must fill. A table that joins the early
    // set needs an entry here.
    const std::map<std::string, DataHolder::Table> first = {
        {"artikuls", &DataHolder::artikuls},
        {"clientResources", &DataHolder::clientResources},
        {"trainSettings", &DataHolder::trainSettings},
        {"expansions", &DataHolder::expansions},
        {"settings", &DataHolder::settings},
        {"tiles", &DataHolder::tiles},
        {"minigames", &DataHolder::minigames},
        {"socNet", &DataHolder::socNet},
        {"artikulUpgrades", &DataHolder::artikulUpgrades},
    };
    // Each table holds its own name as its value, so two tables that were swapped would show.
    for (const auto& [name, table] : first) package(name, name);
    package("resources", "resources");
    loader.preloadAmf();
    for (const auto& [name, table] : first) {
        // Stops the test before the next line would dereference a null table.
        ASSERT_TRUE(data.*table) << name;
        EXPECT_EQ((data.*table)->toStr(), name);
    }
    // This table was packaged as well, so its absence shows that the early pass leaves it alone.
    EXPECT_FALSE(data.resources);
}

TEST_F(AdminDataLoaderTest, EveryObjectReachesItsOwner) {
    package("settings", Record{{"lostPlayerTime", 100}});
    package("artikuls", Record{{"20", Record{{"id", 20}, {"title", "Mill"}}}});
    package("resources", Record{{"1", Record{{"title", "Wheat"}}}});
    package("phrases", Record{{"btn_ok", Record{{"phrase", "Fine"}}}});
    package("store", Record{{"3", Record{{"id", 3}, {"artikulId", 20}}}});
    package("recipes", Record{{"5", Record{{"id", 5}, {"harvestTime", 60}}}});
    package("levels",
            Record{{"1", Record{{"level", 1}, {"exp", 0}}}, {"2", Record{{"level", 2}, {"exp", 9}}}});
    package("superFriendSettings", Record{{"uid", "1"}, {"name", "Ann"}});
    package("environmentSettings", Record{{"rainMinLevel", 6}});
    package("achievementsCategories", Record{{"1", Record{{"id", 1}}}});
    package("achievements", Record{{"11", Record{{"id", 11},
                                                 {"category", 1},
                                                 {"condition", Record{{"choice", "ORDER_DONE"}}},
                                                 {"levels", List{Record{{"value", 6}}}}}}});
    package("collections", Record{});
    package("collectionItems", Record{{"31", Record{{"id", 31}}}});
    package("collectionsSettings", Record{{"maxWishes", 2}});
    // Runs without preloadAmf before it, so the early tables have to be handed over here too.
    loader.handOverTables();

    EXPECT_EQ(data.getResourceById(1)->at("title").toStr(), "Wheat");
    EXPECT_STREQ(NQStringsFromAmf::instance()->getString("btn_ok"), "Fine");
    ASSERT_TRUE(ShopData::instance()->haveItemWithArtikulId(20));
    // The store record has no title. It comes from artikul 20, so the shop depends on that table
    // as well.
    EXPECT_EQ(ShopData::instance()->getItemByArtikulId(20)->title, "Mill");
    EXPECT_EQ(RecipeData::instance()->getRecipeForId(5)->getHarvestTime(), 60);
    // Level 2 begins at 9, so a player with 0 is sent towards 9.
    EXPECT_EQ(data.getExpForNextLevel(0), 9);
    EXPECT_TRUE(AchievementController::instance()->getAchByID(11));
    EXPECT_TRUE(CollectionsController::instance()->getCollectionItem(31));

    UserController& user = *UserController::instance();
    EXPECT_EQ(user.getFriendsList().size(), 1);
    EXPECT_EQ(user.getEnvConfig().rainMinLevel, 6);
    EXPECT_EQ(user.getBadPlayerTime(), 100);
    // The number of slots follows maxWishes, which is 2 in the packaged record.
    EXPECT_EQ(user.getCollectionRequestsSlots().size(), 2);
    // Nothing was packaged for news, yet the pointer is set, to an undefined value.
    EXPECT_TRUE(data.news->isUndef());
}

TEST_F(AdminDataLoaderTest, AnEmptyPackageIsReportedAndLeavesTheTablesEmpty) {
    // Both calls run on empty folders; they must get through and report the missing files instead
    // of stopping.
    loader.preloadAmf();
    loader.handOverTables();
    EXPECT_FALSE(data.getArtikulById(20));
    EXPECT_TRUE(UserController::instance()->getFriendsList().empty());
    EXPECT_TRUE(data.levels.empty());
    EXPECT_THAT(log.messages(), Contains("Can't read amf file for object store"));
}

TEST_F(AdminDataLoaderTest, WhatPointsIntoATableOutlivesItsReplacement) {
    package("artikuls", Record{{"20", Record{{"title", "Mill"}}}});
    loader.preloadAmf();
    // Points into the first artikuls table. The hand-over replaces that table, so the old one must
    // stay alive or the check on mill would read freed memory.
    const NQAmfCpp* const mill = data.getArtikulById(20);
    package("artikuls", Record{{"20", Record{{"title", "Bakery"}}}});
    loader.handOverTables();
    EXPECT_EQ(mill->at("title").toStr(), "Mill");
    // A fresh lookup finds the new table, while the older pointer keeps its old title.
    EXPECT_EQ(data.getArtikulById(20)->at("title").toStr(), "Bakery");
}
