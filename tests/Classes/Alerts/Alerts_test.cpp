/*
 * Opens the loud and the silent alert on a window stage and checks what their buttons, the back
 * key and a second initAlerts do. Both are singletons, given their kind by initAlerts before they
 * are opened.
 */
#include "Classes/Alerts/Alerts.h"

#include "Classes/Alerts/SilenceAlert.h"
#include "Classes/GameData/DataHolder.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeJava.h"
#include "tests/support/GameTables.h"
#include "tests/support/WindowStage.h"

#include <gmock/gmock.h>

class AlertsTest : public testing::Test {
protected:
    WindowStage stage{{"settings_btn.png", "loader.png"}};
};

TEST_F(AlertsTest, AnOldVersionOnlyLeadsToTheStore) {
    // Samsung billing selects the second of the two store links.
    FakeJava java({{"ru/quorvo/nqgservice/NQGSHelper.isSamsungBilling()Z", true}});
    java.record("ru/quorvo/games/mobile/utils/Utils");
    const Record links{{"lastVersionAndroidGooglePlayUrl", "https://one"},
                       {"lastVersionSamsungAppsUrl", "https://other"}};
    DataHolder::instance()->setTable(&DataHolder::settings, std::make_unique<NQ::NQAmfCpp>(links));
    Alerts* const alert = Alerts::instance();
    alert->initAlerts(AlertClientLowVersion);
    // The later kind must not displace the demand to update: the one Java call below still leads
    // to the store. Both buttons are tapped, so one of them has to do nothing, and the window
    // outlives the taps.
    alert->initAlerts(AlertConnectionLost);
    stage.open(alert);
    for (const int button : {0, 1}) {
        stage.tap(alert, button);
        stage.run(0.5f);
    }
    EXPECT_THAT(java.takeCalls(), testing::ElementsAre("openOurUrlWithKillProcess(https://other)"));
    EXPECT_EQ(Alerts::existing(), alert);
}

TEST_F(AlertsTest, TheSilentOneIsBuiltOnceAndCannotBeClosed) {
    SilenceAlert* const alert = SilenceAlert::instance();
    alert->initAlerts(AlertConnectionLost);
    // The count is taken after the first build; a second build would add the same parts again.
    const auto parts = alert->getChildren().count();
    alert->initAlerts(AlertMaintenance);
    stage.open(alert);
    EXPECT_EQ(alert->getChildren().count(), parts);
    alert->onBackKey();
    EXPECT_TRUE(WindowManager::instance()->containsWindow(SilenceAlert::existing()));
}

TEST_F(AlertsTest, TheSilentOneReportsOtherKinds) {
    const ErrorLog errors;
    SilenceAlert::instance()->initAlerts(AlertAnotherClient);
    EXPECT_THAT(errors.messages(), testing::Contains("Unsupported SilenceAlert type: -4"));
}
