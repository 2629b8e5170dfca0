#pragma once

#include "Classes/Orders/OrdersStructs.h"
#include "Classes/UserController/UserControllerProtocols.h"

#include <string>
#include <vector>

// Writes down what the player's state tells its listeners, as "level 3".
class StateListener : public ExpProtocol,
                      public LevelProtocol,
                      public MoneyProtocol,
                      public ResourceProtocol,
                      public GuestProtocol,
                      public OrdersProtocol,
                      public CourierProtocol,
                      public TrainProtocol {
public:
    StateListener();
    ~StateListener() override;

    // What was heard since the last call.
    std::vector<std::string> take();

    void updateExp(int exp) override { hear("exp", exp); }
    void updateLevel(int level) override { hear("level", level); }
    void updateMoney(int gold, int brilliants) override { hear("money", gold, brilliants); }
    void updateResource(int resourceId) override { hear("resource", resourceId); }
    void updateGuests() override { hear("guests"); }
    void addGuest(int slotId) override { hear("guest", slotId); }
    void newOrder(int slotId, UserOrderSlot order) override { hear("order", slotId, order.customer); }
    void collectOrder() override { hear("collected"); }
    void collectError() override { hear("not collected"); }
    void updateCourierOrder() override { hear("courier order"); }
    void updateTrain() override { hear("train"); }
    void sendTrain() override { hear("train sent"); }
    void buildStation() override { hear("station"); }

private:
    template <class... Numbers>
    void hear(std::string event, Numbers... numbers) {
        ((event += " " + std::to_string(numbers)), ...);
        heard_.push_back(event);
    }

    std::vector<std::string> heard_;
};
