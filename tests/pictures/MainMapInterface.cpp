/*
 * Draws the interface over the main map with offers, a badge on the shop, drops in flight and the
 * fall of dusk. The tables and the user's data are set first, then the interface goes on the
 * stage, and the server's time is moved close to a computed nightfall. Two steps are saved on the
 * way, and the final picture comes three seconds after the second.
 */
#include "Classes/MainMap/MainMapInterface.h"

#include "Classes/GameData/Resource.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/Network/AdminDataLoader.h"
#include "Classes/Sale/SaleTimer.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQDefine.h"
#include "tests/pictures/Picture.h"
#include "tests/support/Player.h"

// What only a running sale or new items in the shop would bring out.
static void revealOffersAndBadge(MainMapInterface& hud) {
    for (const engine::Ref<engine::Node>& button : hud.buttonsController->getChildren()) {
        button->setVisible(true);
        // The cast gives null for children of another type, which are passed over.
        for (const engine::Ref<engine::Node>& picture : button->getChildren())
            if (auto* const badge = dynamic_cast<SaleTimer*>(picture.get())) badge->setTime("1 hour 5 min");
    }
    // Finds the badge by order alone: it is the last child of the shop button's last child, and
    // its own last child has to be the label with the number. A child added after one of these
    // would break the path.
    engine::Node* const badge = hud.getBtnShop()->getChildren().last()->getChildren().last();
    MainMapInterface::updateBadge(3, dynamic_cast<HtmlLabel*>(badge->getChildren().last()), badge);
}

// With everything on it at once, as dusk falls.
static const Picture picture("heads-up", [](Stage& stage) {
    // Has to come first, as the next line already looks up the experience for level 12.
    AdminDataLoader::instance()->handOverTables();
    setPlayer(12, DataHolder::instance()->getExpForPrevLevel(12) + 250);
    UserController& user = *UserController::instance();
    user.setSiloCapacity(100);
    user.setBarnCapacity(50);
    user.setResources(Record{{"101", 60}, {"131", 12}});
    user.setIsNightShown(true);
    const EnvConfig& days = user.getEnvConfig();
    // One night and one day after the first night begins, the second one does. With a first night
    // at 1000, nights of 300 and days of 600, that is 1900.
    const int nightfall = days.firstNightStemp + days.nightInterval + days.dayInterval;

    MainMapInterface& hud = *MainMapInterface::instance();
    stage.root().addChild(WindowManager::instance());
    stage.root().addChild(DropController::instance());
    WindowManager::instance()->addWindow(&hud);
    hud.updateUser(user.getUid());
    hud.getResourceBarController()->sync();
    user.updateMoney(12345678, 7);
    user.setServerTime(nightfall - 48);
    revealOffersAndBadge(hud);
    stage.run(1.5f);

    DropController& drops = *DropController::instance();
    // The drops start at six different points of a grid with this step, so that none hides
    // another.
    const float step = NQDefine::width() / 8;
    drops.displayDropResource({101, 2}, {-2 * step, 0}, 0);
    drops.displayDropResource({131, 1}, {-step, 0}, 0);
    drops.displayDropAnimation(DropExp, {0, 0}, "exp_star.png", 5, 0, 1, {});
    drops.displayDropAnimation(DropExp, {step, 0}, "exp_star_order.png", 40, 0, 1, {});
    drops.displayDropAnimation(DropRating, {step, -step}, "icon_rating.png", 3, 0, 1, {});
    drops.displayDropMoney(Money(120, Money::Gold), {0, -step}, 0);
    // Jumps from 48 to 30 before nightfall. From here "day" is saved after 0.8 seconds and "dusk"
    // after 2.6.
    user.setServerTime(nightfall - 30);
    stage.run(0.8f);
    // No time passes before the save, so "day" shows this animation at its very start.
    drops.displayCostAnimation({{101, 1}}, 1, {-2 * step, -step}, nullptr);
    stage.save("day");

    // The button for the egg league is created from this table, so it is set beforehand. Resource
    // 131 is one that the user owns, and level 12 is above the minimum.
    setTable(&DataHolder::ratingEggSettings, Record{{"levelMin", 1}, {"resourceId", 131}});
    hud.hideDiscounts();
    hud.createEggLeagueButton();
    stage.run(1.8f);
    stage.save("dusk");
    stage.run(3);
});
