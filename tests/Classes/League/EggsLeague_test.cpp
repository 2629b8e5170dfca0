/*
 * Opens the league windows of the egg season with an icon whose image cannot be found, and checks
 * that they still come up with a blank tile or with their remaining content. The fixture fills the
 * tables that lead from a place to its prize and from there to the icon; the tests then search the
 * opened window for pictures and texts.
 */
#include "Classes/GameData/ShopData.h"
#include "Classes/League/EggsLeague/EggsLeagueRewardWindow.h"
#include "Classes/League/LeagueInfoWindow.h"
#include "Classes/League/LeagueItem.h"
#include "Classes/League/LeagueUtils.h"
#include "tests/support/HeadsUp.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::HasSubstr;

// The game data are newer than the package, which has a picture neither of the egg nor of the prize.
class EggSeasonOnAnOldPackage : public HeadsUp {
protected:
    static constexpr int kPrize = 30;

    EggSeasonOnAnOldPackage() {
        writeAtlas("ShopIcons", {"W"}, {{"shop_item_nopreview.png", {0, 0, 1, 1}}});
        // Resource 9, the egg, and the prize both refer to icon 1, whose image is not in the atlas
        // written above. That atlas holds only the blank tile.
        setTable(&DataHolder::clientResources, Record{{"1", Record{{"image", "new_picture.png"}}}});
        setTable(&DataHolder::resources, Record{{"9", Record{{"icon", 1}}}});
        setTable(&DataHolder::artikuls, Record{{"30", Record{{"id", kPrize}, {"icon", 1}}}});
        const NQ::NQAmfCpp store = Record{{"1", Record{{"artikulId", kPrize}}}};
        ShopData::instance()->create(&store);
        const Record first{{"league", 1}, {"place", 1}, {"reward", Record{{"artikulsUnlock", List{kPrize}}}}};
        setTable(&DataHolder::ratingEggSettings, Record{{"resourceId", 9}, {"rewards", List{first}}});
    }
};

TEST_F(EggSeasonOnAnOldPackage, TheResultShowsABlankTileWonOrNot) {
    // The empty record stands for a place without a prize, the other for a prize won; the tile
    // must show in both cases.
    for (const Record& prizes : {Record{}, Record{{"a", kPrize}}}) {
        EggsLeagueRewardWindow::show(
            Record{{"league", 1}, {"place", 1}, {"rewards", Record{{"artikulsUnlock", prizes}}}});
        stage.run(1);
        EggsLeagueRewardWindow* const window = EggsLeagueRewardWindow::existing();
        ASSERT_TRUE(window);
        EXPECT_TRUE(picture("shop_item_nopreview.png", window));
        EXPECT_FALSE(picture("gold_coin.png", window)) << "it only holds the egg's place";
    }
}

TEST_F(EggSeasonOnAnOldPackage, TheRulesAndARowKeepAllButTheEgg) {
    LeagueInfoWindow* const rules = LeagueInfoWindow::instance();
    rules->initialization(RatingType::Eggs);
    stage.open(rules);
    EXPECT_TRUE(picture("blue_frame.png", rules));
    EXPECT_TRUE(picture("shop_item_nopreview.png", rules));

    LeagueUserData rival = LeagueUtils::createLeagueUserData(7, 73, LeagueType::Gold);
    rival.id = 60;
    // The row is built without being opened in a window; its texts are enough to show that it
    // survives the missing egg.
    EXPECT_THAT(texts(LeagueItem::createWithParams(rival, {400, 45}, RatingType::Eggs)),
                Contains(HasSubstr("73")));
}
