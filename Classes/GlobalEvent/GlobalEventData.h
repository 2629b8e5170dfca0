#pragma once

#include "Classes/GlobalEvent/GlobalEventDescription.h"
#include "NQ/NQSingleton.h"

#include <string>
#include <vector>

class HintButton;
namespace engine {
class Node;
}
namespace NQ {
class NQAmfCpp;
}

// The templates of the global events, from the table "guestEvents".
class GlobalEventData : public NQSingleton<GlobalEventData> {
public:
    // What shows a reward, and what flies when it is paid. Node and hint stand nowhere yet, and are null
    // without a picture.
    struct BoxRewardRect {
        static constexpr int kNoDrop = 9;

        engine::Node* node = nullptr;
        std::string pictureName; // none for money
        Money money{0, Money::Gold};
        int dropType = kNoDrop; // a _DropType
        int count = 0;
        HintButton* hint = nullptr;
    };

    void updateEvents(const NQ::NQAmfCpp* table);
    bool hasEvents() const { return !events_.empty(); }
    // The empty record, whose id is 0, for an unknown one.
    GlobalEventDescription getEventById(int id) const;

    static GlobalEventBox fillBoxFromAmf(const NQ::NQAmfCpp& reward);
    // The picture of a box's reward. Of several kinds it shows the last: item, experience, money,
    // goods. The parent gets the atlas groups.
    static BoxRewardRect getRewardSpriteForBox(engine::Node* parent, const GlobalEventBox& box);

    // Until the event of that member of the event-state file is over; below 0 after that.
    int secondsLeft(const NQ::NQAmfCpp& entry) const;
    // The setting that says that the player is done with the event.
    static std::string completedSetting(int eventId);

private:
    std::vector<GlobalEventDescription> events_;
};
