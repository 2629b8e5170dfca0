#include "Classes/League/LeagueHintButton.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "tests/pictures/Picture.h"
#include "tests/support/Player.h"

#include <utility>

// A finger on the cups of a week's place, of none, and of a place in the egg season.
static const Picture leagueHints("league-hints", [](Stage& stage) {
    setLevels({0, 400});
    setPlayer(1);
    const Record weekly{{"exp", Record{{"expPercent", 25}}},
                        {"money", Record{{"money", 6}, {"moneyType", 2}}}};
    const std::pair<RatingType, Record> rewards[] = {
        {RatingType::Week, weekly},
        {RatingType::Week, {}},
        {RatingType::Eggs, {{"rewardEgg", Record{{"count", 2}}}}}};
    Batch* const batch = addBatch(&stage.root(), "Interface");
    float x = byDevice(-400);
    for (const auto& [type, reward] : rewards) {
        addTo(&stage.root(),
              LeagueHintButton::create(makePicture(batch, "league_cup_silver.png"), type, reward), at(x, 0))
            ->pushButton();
        x += byDevice(550);
    }
});
