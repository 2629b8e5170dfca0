#pragma once

#include "Classes/Alerts/AlertType.h"
#include "Classes/FarmWindow/FarmWindow.h"
#include "NQ/NQSingleton.h"

// Says why the game can't go on, and offers to reconnect or to fetch the new version.
class Alerts : public FarmWindow, public NQSingleton<Alerts> {
public:
    // Only the first call counts. The caller adds the window.
    void initAlerts(AlertType type);

    // Both buttons reconnect.
    void closeClick(Node* sender) { onClose(sender); }
    void onClose(Node* sender);
    // Opens the store and ends the process.
    void updateVersion(Node* sender);
    // Reconnects, too.
    void safeRemove() override;

private:
    bool isBuilt_ = false;
};
