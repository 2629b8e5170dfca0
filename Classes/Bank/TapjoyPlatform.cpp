/*
 * Marks the installation as reported in the settings, so that later calls return early.
 */
#include "Classes/Bank/TapjoyPlatform.h"

#include "NQ/NQSettings.h"

static constexpr const char* kInstallReportedKey = "TapjoyAppInstallAction";

void TapjoyPlatform::sendInstallActionToTapJoy() {
    NQ::NQSettings& settings = *NQ::NQSettings::instance();
    if (settings.boolForKey(kInstallReportedKey)) return;
    actionComplete(TJC_APP_INSTALL);
    settings.setBool(true, kInstallReportedKey);
}
