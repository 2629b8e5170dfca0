#pragma once

#include "Classes/UserController/UserControllerProtocols.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "EngineExtensions/Windows/WindowManager/WindowManagerProtocol.h"
#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"

#include <string>

class GlobalEventMapObject;
class Task;
struct GlobalEventDescription;

// Brings the guest of a global event to the farm, sends him away, and opens the event's windows. How the
// events stand is in the event-state file of the content server, a member for each by its id.
class GlobalEventController : public NQSingleton<GlobalEventController>,
                              public CallerProtocol,
                              public WindowManagerProtocol,
                              public LevelProtocol {
public:
    struct GlobalEventParams {
        std::string url;
        int eventId = 0;
        GlobalEventMapObject* guest = nullptr;

        bool operator==(const GlobalEventParams&) const = default;
    };

    GlobalEventController();

    void setEventAmf(const NQ::NQAmfCpp* table);
    // When a map has loaded.
    void checkGlobalEvent();
    void openGlobalEvent(int eventId, GlobalEventMapObject* guest);
    // Forgets the times at which the guest is to leave.
    void breakChecks();
    void updateLevel(int level) override;

    // What the two downloads end in.
    void downloadGuestsEventDataAmfComplete(NQ::NQAmfCpp data);
    void eventConfigDownloadSuccess(bool success, NQ::NQAmfCpp data, int eventId,
                                    GlobalEventMapObject* guest);

private:
    // On threads of their own.
    void downloadGuestsEventDataAmf(Task* task, std::string url);
    void downloadEventConfigInThread(Task* task, GlobalEventParams params);

    void addEventGuest(const GlobalEventDescription& event, int id, const NQ::NQAmfCpp& entry);
    void checkTime();
    void checkGuestAccept();
    void checkGuestReward();
    void showLoadingCircle();

    int guestLevelMax_ = 0;
    bool isInvitationOpen_ = false;
    Listening<LevelProtocol> levelListening_{this};
};
