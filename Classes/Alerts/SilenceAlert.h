#pragma once

#include "Classes/Alerts/AlertType.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "NQ/NQSingleton.h"

#include <optional>

class Batch;

// Covers the game while it reconnects by itself. The player can't close it.
class SilenceAlert : public Window, public NQSingleton<SilenceAlert> {
public:
    // Every call orders a reconnect; the first builds the window. The caller adds it.
    void initAlerts(AlertType type);
    bool shows(AlertType type) const { return type_ == type; }
    bool onBackKey() override { return true; }

private:
    void addBackdrop();
    void addReconnectNote(Batch* batch, engine::Point position);

    // None until the window is built.
    std::optional<AlertType> type_;
};
