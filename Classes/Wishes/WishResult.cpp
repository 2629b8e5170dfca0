/*
 * Ends a wish by changing the player's own state, telling the server and showing the drop that
 * flies from the given point. A granted wish puts its goods into the storage, any other one drops
 * its price.
 */
#include "Classes/Wishes/WishResult.h"

#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"

static void takeGoods(const WishReqData& wish, engine::Point point) {
    UserController& user = *UserController::instance();
    // The room is checked before anything changes. With a full storage the server hears nothing
    // and the wish keeps its slot, so the same goods can be asked for again later.
    if (!user.canAddResoource(wish.resourceId, wish.resourceCount)) {
        MapMessageController& messages = *MapMessageController::instance();
        const auto [type, text] = messages.getFullStorageMessage(wish.resourceId);
        return messages.showOneInTime(text, point, type, true);
    }
    user.addResource(wish.resourceId, wish.resourceCount, false);
    ServerConnection::instance()->takeApprovedWish(wish.slot);
    user.removeOutgoingWish(wish.slot);
    DropController::instance()->displayDropResource({wish.resourceId, wish.resourceCount}, point, 0);
}

void takeWishResult(const WishReqData& wish, engine::Point point) {
    if (wish.approved) return takeGoods(wish, point);
    ServerConnection::instance()->takeRefusedWish(wish.slot);
    UserController::instance()->removeOutgoingWish(wish.slot);
    DropController::instance()->displayDropMoney(wish.price, point, 0);
}
