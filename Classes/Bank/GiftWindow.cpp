/*
 * Ends a gift in one of two ways, by flight in getDrop or by plain credit in safeRemove;
 * isHandedOut_ lets only the first of them happen.
 */
#include "Classes/Bank/GiftWindow.h"

#include "Classes/FarmWindow/Sunbeams.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"

#include <utility>

GiftWindow::GiftWindow() {
    setCascadeOpacityEnabled(true);
    addSunbeams(this, 0);
}

void GiftWindow::getDrop() {
    if (std::exchange(isHandedOut_, true)) return;
    flyOff();
    clcClose(this);
}

void GiftWindow::safeRemove() {
    if (!std::exchange(isHandedOut_, true)) creditUnseen();
    FarmWindow::safeRemove();
}

void GiftWindow::touchesBegan(const engine::TouchSet&) {
    if (buttonsController->getIsActive() && takesTaps()) getDrop();
}

bool GiftWindow::onBackKey() {
    if (!buttonsController->getIsActive()) return false;
    // The key counts as handled even while taps aren't taken yet.
    if (takesTaps()) getDrop();
    return true;
}
