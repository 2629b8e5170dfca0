/*
 * Settles a guest's order, either served or declined. The slot id leads to the order, to the
 * server's request and to the figure on the map, which shows at the end how it went.
 */
#include "Classes/GameLogic/GameLogic.h"

#include "Classes/GameData/StatisticsManager.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/NPCMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"

bool GameLogic::acceptGuestOrder(int slotId) {
    UserController& user = *UserController::instance();
    const GuestOrderData* const order = user.getGuestBySlot(slotId);
    if (!order) {
        reportError("guest oredr not found");
        return false;
    }
    // Short goods end it here, before the statistics, the server or the guest are touched.
    if (!user.takeResource(order->resourceId, order->count)) return false;
    StatisticsManager::instance()->addStatistics("GUEST_DONE", 1);
    ServerConnection::instance()->completeGuestOrder(slotId);

    // Fetched before removeGuest, since the slot may not lead to him afterwards, and his figure is
    // still needed for its last state and for the place of the drops.
    NPCMapObject* const guest = MapController::instance()->getGuestBySlotId(slotId);
    MapController::instance()->removeGuest(slotId);
    if (!guest) return false;
    guest->showState(NPCMapObject::Served);
    // The drops start from a point measured from the screen's centre: a guest at (700, 400) with
    // the centre at (500, 300) gives (200, 100).
    user.takeCollectionItemsDrops(MainMap::instance()->getScreenCoordsOfObject(guest) -
                                  NQDefine::getScreenCenter());
    return true;
}

bool GameLogic::declineGuestOrder(int slotId) {
    ServerConnection::instance()->dropGuestOrder(slotId);
    NPCMapObject* const guest = MapController::instance()->getGuestBySlotId(slotId);
    MapController::instance()->removeGuest(slotId);
    if (guest) guest->showState(NPCMapObject::Refused);
    return guest != nullptr;
}
