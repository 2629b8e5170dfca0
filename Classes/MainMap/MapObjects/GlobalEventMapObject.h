#pragma once

#include "Classes/GlobalEvent/GlobalEventDescription.h"
#include "Classes/MainMap/MapObjects/NPCMapObject.h"
#include "NQ/AMF/NQAmfCpp.h"

// The visitor who invites the player to a global event, takes his goods and brings the prize.
class GlobalEventMapObject : public NPCMapObject {
public:
    // With the event's member of the event-state file, and its "id".
    static GlobalEventMapObject* create(const std::string& animationName,
                                        const GlobalEventDescription& description,
                                        const NQ::NQAmfCpp& templateEventAmf, int templateEventId);
    // There is one at most.
    static GlobalEventMapObject* getGuest() { return guest; }
    // For those who have kept a pointer: he may be gone by now.
    static bool isAlive(const GlobalEventMapObject* kept) { return kept && kept == guest; }

    GlobalEventMapObject() { guest = this; }
    ~GlobalEventMapObject() override;

    void start() override;
    void onClick(engine::Touch* touch) override;
    // The player takes part in no event from here on.
    void goAway();

    ACCESSORS(GlobalEventDescription, Event, event_)
    ACCESSORS(int, TemplateEventId, templateEventId_)
    ACCESSORS(NQ::NQAmfCpp, TemplateEventAmf, templateEventAmf_)

protected:
    void moveComplete(bool arrived) override;

private:
    std::string hasComeSetting() const;

    static inline GlobalEventMapObject* guest = nullptr;

    GlobalEventDescription event_;
    int templateEventId_ = 0;
    NQ::NQAmfCpp templateEventAmf_;
};
