#include "Classes/SocialNetwork/GameCenter/GameCenterWarning.h"

#include "tests/support/SocialStage.h"

using GameCenterWarningTest = SocialStage;

TEST_F(GameCenterWarningTest, IsDueAgainAfterTheInterval) {
    constexpr int shownAt = 1'000'000;
    user.setServerTime(shownAt);
    EXPECT_TRUE(GameCenterWarning::needToShowWarning());
    GameCenterWarning::instance()->discard();

    for (const auto& [setting, interval] : {std::pair(3600, 3600), {0, 172800}, {-5, 172800}}) {
        setTable(&DataHolder::settings, Record{{"userLoseWarningTime", setting}});
        for (const int passed : {-1, interval, interval + 1}) {
            user.setServerTime(shownAt + passed);
            EXPECT_EQ(GameCenterWarning::needToShowWarning(), passed > interval) << setting << ", " << passed;
        }
    }
}
