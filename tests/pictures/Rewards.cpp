/*
 * Creates five kinds of bonus from records like those of the game's data and shows each twice: as
 * an icon in a row, and as a drop that sets out from below the icon. The drop controller goes on
 * the stage before any drop starts.
 */
#include "Classes/GameData/GameBonus.h"

#include "NQ/NQDefine.h"
#include "tests/pictures/Picture.h"
#include "tests/support/GameTables.h"

// Rewards as windows show them, and then on their way to the heads-up interface.
static const Picture rewards("rewards", [](Stage& stage) {
    // The resource names its picture in two steps: resource 1 points to client resource 10, which
    // holds the image. The bonus with 12 of resource 1 needs both tables.
    setTable(&DataHolder::resources, Record{{"1", Record{{"icon", 10}}}});
    setTable(&DataHolder::clientResources, Record{{"10", Record{{"image", "wheat.png"}}}});
    stage.root().addChild(DropController::instance());
    std::vector<std::shared_ptr<GameBonus>> bonuses;
    for (const Record& record : {Record{{"choice", "changeMoney"}, {"money", 50}, {"moneyType", 1}},
                                 Record{{"choice", "changeMoney"}, {"money", 5}, {"moneyType", 2}},
                                 Record{{"choice", "changeExp"}, {"value", 100}},
                                 Record{{"choice", "changeResource"}, {"resourceId", 1}, {"count", 12}},
                                 Record{{"choice", "addFortuneSuperGameStar"}}}) {
        bonuses.push_back(BonusCreator::create(record));
    }
    const float step = NQDefine::width() / 6;
    // Five places a sixth of the width apart, from -2 to 2 steps, keep the row in the middle. A
    // sixth bonus would already lie on the right edge.
    engine::Point place{-2 * step, 0};
    for (const auto& bonus : bonuses) {
        engine::Sprite* const icon = bonus->getDropSprite(false);
        icon->setPosition(place);
        stage.root().addChild(icon);
        bonus->showDrop(place - engine::Point{0, step}, {0, step});
        place.x += step;
    }
    // Long enough for the drops to be under way when the final picture is taken.
    stage.run(1.4f);
});
