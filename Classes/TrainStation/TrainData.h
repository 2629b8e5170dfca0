#pragma once

#include "Classes/GameLogic/Money.h"
#include "NQ/AMF/NQAmfCpp.h"

#include <vector>

struct TrainBox {
    int id = 0;
    int resourceId = 0; // what it is to be filled with
    int count = 0;
    int exp = 0; // what filling it earns
    Money money{0, Money::Gold};
    bool helpMe = false; // its owner has asked his friends
    bool done = false;   // filled by the player or by a friend
    int helpedUid = 0;   // that friend
    NQ::NQAmfCpp helpedSocialId;

    TrainBox() = default;
    explicit TrainBox(const NQ::NQAmfCpp& record);
    void setHelped(const NQ::NQAmfCpp& helper);
    bool isAskingForHelp() const { return helpMe && !done; }
};

// One visit of the train. Times are server times.
struct TrainData {
    // For sending it off full.
    struct Reward {
        int exp = 0;
        Money money{0, Money::Gold};
        int resourceId = 0;
        int resourceAmount = 0;
        int rating = 0;

        Reward() = default;
        explicit Reward(const NQ::NQAmfCpp& record);
        bool hasResource() const { return resourceId > 0 && resourceAmount > 0; }
    };

    Reward reward;
    int arriving = 0;
    int leaving = 0;
    int buildingTime = 0; // the station's building end
    std::vector<TrainBox> boxes;

    TrainData() = default;
    explicit TrainData(const NQ::NQAmfCpp& record);

    bool haveBox(int id) const;
    TrainBox& getBoxById(int id); // a blank one for none
    bool isAskingForHelp() const;

private:
    TrainBox blankBox_;
};
