#pragma once

struct UserOrderSlot;

// Who listens to the player's state. Listeners join and leave through ObserverManager.

class ExpProtocol {
public:
    virtual void updateExp(int exp) = 0;
    virtual ~ExpProtocol() = default;
};

class LevelProtocol {
public:
    virtual void updateLevel(int level) = 0;
    virtual ~LevelProtocol() = default;
};

class MoneyProtocol {
public:
    virtual void updateMoney(int gold, int brilliants) = 0;
    virtual ~MoneyProtocol() = default;
};

class ResourceProtocol {
public:
    virtual void updateResource(int resourceId) = 0;
    virtual ~ResourceProtocol() = default;
};

class GuestProtocol {
public:
    virtual void updateGuests() = 0;
    virtual void addGuest(int slotId) = 0;
    virtual ~GuestProtocol() = default;
};

class OrdersProtocol {
public:
    virtual void newOrder(int slotId, UserOrderSlot order) = 0;
    // The reward of a completed order was taken, or there was no room for it.
    virtual void collectOrder() = 0;
    virtual void collectError() = 0;
    virtual ~OrdersProtocol() = default;
};

class CourierProtocol {
public:
    virtual void updateCourierOrder() = 0;
    virtual ~CourierProtocol() = default;
};

class TrainProtocol {
public:
    virtual void updateTrain() = 0;
    virtual void sendTrain() = 0;
    virtual void buildStation() = 0;
    virtual ~TrainProtocol() = default;
};
