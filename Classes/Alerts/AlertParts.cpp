/*
 * Maps each kind of alert to the phrase and the picture that the alert windows show.
 */
#include "Classes/Alerts/AlertParts.h"

static constexpr char kLostConnection[] = "alert_picture_lost_connection.png";
static constexpr char kUnderConstruction[] = "alert_picture_under_construction.png";

AlertContent contentOfAlert(AlertType type) {
    switch (type) {
    case AlertConnectionLost:
        return {"error_connect", kLostConnection};
    case AlertMaintenance:
        return {"error_maint", kUnderConstruction};
    case AlertServerError:
        return {"error_server_error", kUnderConstruction};
    case AlertAnotherClient:
        return {"error_another_client", kLostConnection};
    case AlertClientLowVersion:
        return {"error_client_low_version", kUnderConstruction};
    case AlertDiskFull:
        return {"error_disk_full", kUnderConstruction};
    }
    // A number outside the enum, such as -7, ends here with the default phrase and no picture. As
    // the switch has no default label, compilers can warn of a kind left out.
    return {};
}
