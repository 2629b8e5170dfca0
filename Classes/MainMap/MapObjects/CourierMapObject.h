#pragma once

#include "Classes/MainMap/MapObjects/NPCMapObject.h"

// The boy who looks for goods on other farms, fetches what the player buys of them, and then needs a rest.
class CourierMapObject : public NPCMapObject {
public:
    // Beside a visitor's states. Each errand begins with Leaving.
    enum ErrandState : int {
        Delivering = 6,
        Resting = 7,       // also on the way to his resting place
        WalkingUnseen = 8, // from the exit to the entry
        Away = 9,
        BringingOffers = 10,
    };

    static CourierMapObject* create(const std::string& name, const NQ::NQAmfCpp& settings);
    void setRest(engine::Point cell) { restPoint_ = cell; }

    // He places himself, as the player's state says.
    void start() override;
    void onClick(engine::Touch* touch) override;

    // He runs off, for offers or for what was bought.
    void showSearch();
    // The server has sent the offers.
    void onOrderCreated();
    void stopRest();

protected:
    void changeState() override;
    void loadSounds(const NQ::NQAmfCpp& settings) override;
    void onStepStart(engine::Point offset) override;
    void moveComplete(bool arrived) override;
    float getMoveSpeed() const override;

private:
    bool needRun() const { return state_ == Leaving || state_ == Delivering || state_ == BringingOffers; }
    static bool isOfferSelected();
    static void showDrop();
    void showOffers();
    void showDeliver();
    void handOverDelivery();
    void showRest();
    void checkRestTime();

    engine::Point restPoint_;
    bool isOrderCreated_ = false; // since he last ran off
    BoundCallPtr restTimer_;
    std::string waitSound_;
    std::string runSound_;
    std::string sleepSound_;
};
