#pragma once

#include "NQ/NQSingleton.h"

#include <map>
#include <string>

class MapObjectDataBase;

// Calls the player back while he is away: when all of one kind is ready to be collected, and after two days.
class LocalPushHandler : public NQSingleton<LocalPushHandler> {
public:
    // The player's switch in the settings.
    static constexpr const char* kEnabledKey = "LocalPushNotificationIsEnable";

    // Schedules the notifications, and withdraws them all.
    void applicationDidEnterBackground();
    void applicationWillEnterForeground();

    // The UNIX time of each notification that is due some time, by its id.
    static std::map<int, int> getDueTimes();
    // The id of the notification for an object; 0 for none.
    static int getObjectType(const MapObjectDataBase& record);
    // Its phrase id; empty for an unknown one.
    static std::string getNotifyMsgById(int id);

private:
    static void handleNotification(const std::map<int, int>& dueTimes);
};
