#pragma once

#include "Classes/Alerts/AlertType.h"

// What both alert windows are made of.

struct AlertContent {
    const char* phrase = "error_unknown";
    const char* picture = nullptr; // of the group "AlertPics"; an unknown kind has none
};
AlertContent contentOfAlert(AlertType type);
