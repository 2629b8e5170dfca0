#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

class SkeletAnimation;

// Offers to rebuild the ruined station, for one of two prices.
class StationBuildWindow : public HeaderWindow, public NQSingleton<StationBuildWindow> {
public:
    StationBuildWindow();

    // The button's tag tells the price.
    void onClick(Node* button);
    void windowOpened() override;
    void clcClose(Node* sender) override;

private:
    enum Offer { MainPrice, AlterPrice };

    void addStation(engine::Point position);
    void addOffer(Offer offer, engine::Point position);
    void addDuration(engine::Point position); // the same for both offers

    SkeletAnimation* station_ = nullptr;
};
