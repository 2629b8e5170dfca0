/*
 * Draws four alerts, two of each window class. The window is filled for its type before it is
 * added, and the stage then runs on for a moment.
 */
#include "Classes/Alerts/Alerts.h"

#include "Classes/Alerts/SilenceAlert.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/pictures/Picture.h"

template <class Alert>
static Picture::Draw showing(AlertType type) {
    // The type is captured by value because the function is called after showing has returned.
    return [type](Stage& stage) {
        stage.root().addChild(WindowManager::instance());
        Alert::instance()->initAlerts(type);
        WindowManager::instance()->addWindow(Alert::instance());
        stage.run(0.65f);
    };
}

static const Picture anotherDevice("alert-another-device", showing<Alerts>(AlertAnotherClient));
static const Picture oldVersion("alert-old-version", showing<Alerts>(AlertClientLowVersion));
static const Picture connectionLost("silent-alert-connection", showing<SilenceAlert>(AlertConnectionLost));
static const Picture serverError("silent-alert-server", showing<SilenceAlert>(AlertServerError));
