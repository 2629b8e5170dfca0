#pragma once

#include "Classes/MainMap/MapObjects/ProductiveMapObject.h"
#include "Classes/Orders/OrdersStructs.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "NQ/NQSingleton.h"

#include <map>
#include <utility>

// The board on the farm: a sheet for each order, which a pencil ticks off when it can be delivered.
class OrdersBoardMapObject : public NQSingleton<OrdersBoardMapObject>,
                             public ProductiveMapObject,
                             public ResourceProtocol,
                             public OrdersProtocol,
                             public MoneyProtocol {
public:
    OrdersBoardMapObject();
    static OrdersBoardMapObject* create(const std::string& name);
    // Builds the sheets.
    void initMapObject();
    void start() override;

    // The sheets follow a moment later, and on the player's own farm only.
    void updateOrdersState();
    void completeOrder(int slot);

    void onClick(engine::Touch* touch) override;
    engine::Rect touchFrame() override;

    // What board and car both have to say, over the one that is given.
    static bool hasLevelElseTell(const BaseMapObject& tapped);
    static void tellRewardHasNoRoom(const BaseMapObject& tapped);

    void updateResource(int) override { updateOrdersState(); }
    void updateMoney(int, int) override { updateOrdersState(); }
    void newOrder(int slot, UserOrderSlot order) override;
    void collectOrder() override {}
    void collectError() override {}

private:
    // The sheet and its pencil; both or neither are null.
    using OrderList = std::pair<SkeletAnimation*, SkeletAnimation*>;

    OrderList injectOrderListToOrdersBoard(int slot);
    void displayGuestOrdersBoard();
    void playDefaultAnimation() { playAnimation("default"); }

    void updateOrderStateLater(int slot, _FinishedOrdersValType state);
    void updateOrderState(int slot, _FinishedOrdersValType state);
    void playOnce(SkeletAnimation* skeleton, const std::string& animation,
                  void (OrdersBoardMapObject::*then)(SkeletAnimation*));
    void listAnimationAnimation(SkeletAnimation* sheet);
    void pencilAnimationFinished(SkeletAnimation* pencil);
    void newCompletedOrdefFirstStaceAnimationFinished(SkeletAnimation* sheet);

    std::map<int, OrderList> orderLists_;
    FinishedOrders finishedOrders_; // as the sheets show them
    Listening<OrdersProtocol> ordersListening_{this};
    Listening<ResourceProtocol> resourceListening_{this};
    Listening<MoneyProtocol> moneyListening_{this};
};
