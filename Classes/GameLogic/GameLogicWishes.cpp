/*
 * Answers wishes that others have sent to the player. Approving takes the goods, marks the wishes
 * as answered, tells the server and shows the goods and the reward as drops, while refusing only
 * marks and tells. A grant can be undone later, which gives the goods back and takes the price
 * away.
 */
#include "Classes/GameLogic/GameLogic.h"

#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "Classes/UserController/UserController.h"

#include <set>

void GameLogic::approveUserWishes(const std::set<int>& slotIds, engine::Point point) {
    UserController& user = *UserController::instance();
    // Goods and reward are both worked out before the wishes are answered, while their data is
    // still there to read.
    const std::map<int, int> goods = user.getWishData().getWantedGoods(slotIds);
    Money reward(0, Money::Gold);
    // Prices of all chosen slots add up to one drop: 30 and 45 make 75. The sum is in gold, so
    // Money::add() reports a price in another currency.
    for (const int slotId : slotIds) reward.add(user.getWishData().getIncomingWish(slotId).price);
    // The goods for all slots are taken in one call, so if they don't suffice, none of the wishes
    // is answered.
    if (!user.takeResources(goods)) return NotEnoughRes::show(NotEnoughResInfo(slotIds));

    user.answerIncominWishs(true, slotIds);
    ServerConnection::instance()->askForWish(true, slotIds);
    for (const auto& [id, count] : goods)
        DropController::instance()->displayDropResource({id, count}, point, 0);
    DropController::instance()->displayDropMoney(reward, point, 0);
}

void GameLogic::undoGrantedWishes(const NQ::NQAmfCpp& slotIds) {
    UserController& user = *UserController::instance();
    for (int i = 0; i < slotIds.size(); ++i) {
        // Extracting removes the grant, so a slot id that comes twice is undone just once, and an
        // id without a grant is skipped.
        const auto grant = user.getWishData().granted.extract(slotIds[i].intValue());
        if (!grant) continue;
        const WishReqData& wish = grant.mapped();
        user.addResource(wish.resourceId, wish.resourceCount, true);
        DropController::instance()->displayDropResource({wish.resourceId, wish.resourceCount}, {}, 0);
        // Not by takeMoney(): while the reward is still flying, the purse may hold less.
        user.addMoney({-wish.price.getCount(), wish.price.getType()});
    }
}

void GameLogic::refuseUserWishes(const std::set<int>& slotIds) {
    UserController::instance()->answerIncominWishs(false, slotIds);
    ServerConnection::instance()->askForWish(false, slotIds);
}

void GameLogic::markWishesChangeSeen(bool outgoing, int slotId) {
    // The server hears of it only if the controller reports success, and then gets neither the
    // slot nor the direction.
    if (!UserController::instance()->markWishesChangeSeen(outgoing, slotId)) return;
    ServerConnection::instance()->markWishesChangeSeen();
}
