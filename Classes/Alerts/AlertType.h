#pragma once

enum AlertType : int {
    AlertConnectionLost = -1,
    AlertMaintenance = -2,
    AlertServerError = -3,
    AlertAnotherClient = -4, // another device has logged in to this farm
    AlertClientLowVersion = -5,
    AlertDiskFull = -6,
};
