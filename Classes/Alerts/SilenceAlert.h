#pragma once

#include "Classes/Alerts/AlertType.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "NQ/NQSingleton.h"

class Batch;

// Covers the game while it reconnects by itself. The player can't close it.
class SilenceAlert : public Window, public NQSingleton<SilenceAlert> {
public:
    // Every call schedules a reconnect; the first builds the window. The caller adds it.
    void initAlerts(AlertType type);
    bool onBackKey() override { return true; }

private:
    void addBackdrop();
    void addReconnectNote(Batch* batch, engine::Point position);

    bool isBuilt_ = false;
};
