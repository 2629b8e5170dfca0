#include "Classes/Alerts/Alerts.h"

#include "Classes/Alerts/SilenceAlert.h"
#include "Classes/GameData/DataHolder.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeJava.h"
#include "tests/support/GameTables.h"
#include "tests/support/WindowStage.h"

#include <gmock/gmock.h>

namespace {

enum Way { CloseButton, ActionButton, BackKey };

class AlertsTest : public testing::Test {
protected:
    // Those that are scheduled; they are called off.
    int takeReconnects() {
        const int count = stage.root().getRunningActionCount();
        stage.root().stopAllActions();
        return count;
    }

    Alerts* open(AlertType type) {
        Alerts::instance()->initAlerts(type);
        stage.open(Alerts::instance());
        return Alerts::instance();
    }

    WindowStage stage{{"settings_btn.png", "loader.png"}};
};

}

TEST_F(AlertsTest, EachWayOutReconnectsOrNot) {
    const struct {
        AlertType type;
        Way way;
        int reconnects;
    } cases[] = {
        {AlertAnotherClient, CloseButton, 1},   {AlertMaintenance, CloseButton, 0},
        {AlertConnectionLost, ActionButton, 1}, {AlertServerError, BackKey, 1},
        {AlertClientLowVersion, BackKey, 1},
    };
    for (const auto& [type, way, reconnects] : cases) {
        SCOPED_TRACE(type);
        Alerts* const alert = open(type);
        if (way == BackKey) {
            alert->onBackKey();
        } else {
            stage.tap(alert, way);
            stage.run(0.5f);
        }
        EXPECT_EQ(WindowManager::instance()->lastStackWindow(), nullptr);
        EXPECT_EQ(Alerts::existing(), nullptr);
        EXPECT_EQ(takeReconnects(), reconnects);
    }
}

TEST_F(AlertsTest, AnOldVersionOnlyLeadsToTheStore) {
    FakeJava java({{"ru/quorvo/nqgservice/NQGSHelper.isSamsungBilling()Z", true}});
    java.record("ru/quorvo/games/mobile/utils/Utils");
    const Record links{{"lastVersionAndroidGooglePlayUrl", "https://one"},
                       {"lastVersionSamsungAppsUrl", "https://other"}};
    DataHolder::instance()->setTable(&DataHolder::settings, std::make_unique<NQ::NQAmfCpp>(links));
    Alerts* const alert = open(AlertClientLowVersion);
    alert->initAlerts(AlertConnectionLost);
    for (const Way way : {CloseButton, ActionButton}) {
        stage.tap(alert, way);
        stage.run(0.5f);
    }
    EXPECT_THAT(java.takeCalls(), testing::ElementsAre("openOurUrlWithKillProcess(https://other)"));
    EXPECT_EQ(Alerts::existing(), alert);
    EXPECT_EQ(takeReconnects(), 0);
}

TEST_F(AlertsTest, TheSilentOneIsBuiltOnceAndReconnectsEachTime) {
    SilenceAlert* const alert = SilenceAlert::instance();
    alert->initAlerts(AlertConnectionLost);
    const auto parts = alert->getChildren().count();
    alert->initAlerts(AlertMaintenance);
    stage.open(alert);
    EXPECT_EQ(alert->getChildren().count(), parts);
    EXPECT_EQ(takeReconnects(), 2);
    alert->onBackKey();
    EXPECT_TRUE(WindowManager::instance()->containsWindow(SilenceAlert::existing()))
        << "the player can't close it";
}

TEST_F(AlertsTest, TheSilentOneReportsOtherKindsAndStillReconnects) {
    const ErrorLog errors;
    SilenceAlert::instance()->initAlerts(AlertAnotherClient);
    EXPECT_THAT(errors.messages(), testing::Contains("Unsupported SilenceAlert type: -4"));
    EXPECT_EQ(takeReconnects(), 1);
}
