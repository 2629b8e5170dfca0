#pragma once

#include "Classes/MainMap/MapObjects/RoamingMapObject.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "NQ/Listening.h"

// Takes a completed order over the railway, and comes back with the reward, which a tap collects.
class CarMapObject : public RoamingMapObject, public OrdersProtocol {
public:
    static CarMapObject* create(const std::string& name) { return createMapObject<CarMapObject>(name); }
    ~CarMapObject() override;

    // Cells: where it parks, where it drives to, and where it stops before the crossing between them.
    void setup(engine::Point stay, engine::Point drive, engine::Point cross);
    bool placeWholeObjectAtPlaceholder(CellPlaceholder* cell) override { return placeOnCell(cell); }
    void start() override {}

    // Begins the trip with the player's done order.
    void showLading();
    // Comes to its parking place, empty, from wherever it was put.
    void arrive();
    void tryMoveToDestination();

    bool isEmpty() const { return state_ == State::Empty; }
    // It is back with the pay for an order.
    bool isWaitCollect() const { return state_ == State::WaitingWithMoney; }

    void onClick(engine::Touch* touch) override;
    void reorderZ(float = 0) override;

    void newOrder(int, UserOrderSlot) override;
    void collectOrder() override { showCollecting(); }
    void collectError() override;

protected:
    bool isPlaceAvailable(engine::Point cell) const override { return getPlaceholderAt(cell) != nullptr; }
    bool checkPlaceEmpty(engine::Point) const override { return true; }
    int getSearchDistance() const override { return 2; }
    float getMoveSpeed() const override { return 150; }
    void onStepStart(engine::Point offset) override;
    void moveComplete(bool arrived) override;

private:
    enum class State {
        Empty = 1,
        LeavingWithGoods = 2,
        CrossingWithGoods = 3,
        CrossingWithMoney = 4,
        ReturningWithMoney = 5,
        WaitingWithMoney = 6,
        ArrivingEmpty = 7,
        BeyondTheCrossing = 8,
    };

    // Does what comes at the end of the present state.
    void changeState();
    void driveOn(State state, const std::string& animation, engine::Point destination);
    void showDriveGoods();
    void showDriveMoney();
    void showEmptyCar();
    void showDelivery();
    void showCollecting();

    // If the crossing is taken, the car waits for it, and changeState runs again.
    bool enterCross();
    void leaveCross();
    void waitCross();
    void checkCross();

    engine::Point stayPoint_;
    engine::Point drivePoint_;
    engine::Point crossPoint_;
    engine::Point destination_;
    State state_ = State::Empty;
    bool isBeforeTurn_ = false;
    bool holdsCross_ = false;
    engine::WeakRef<Node> deliveryBadge_;
    Listening<OrdersProtocol> ordersListening_{this};
};
