/*
 * Builds a new courier window for each request and hands it to showOrDiscard. For a waiting
 * courier the window follows from his order and the hire time left.
 */
#include "Classes/Courier/CourierDialog.h"

#include "Classes/Courier/CourierHireWindow.h"
#include "Classes/Courier/CourierOfferWindow.h"
#include "Classes/Courier/CourierRestWindow.h"
#include "Classes/Courier/CourierSelectResourceWindow.h"
#include "Classes/FarmWindow/ShowNew.h"
#include "Classes/UserController/UserController.h"

static void show(CourierBaseWindow* window) {
    // One whose time is over closes while it is built.
    showOrDiscard(window, !window->getIsClosing());
}

void CourierDialog::showHireWindow() { show(new CourierHireWindow); }

void CourierDialog::showRestWindow() { show(new CourierRestWindow); }

void CourierDialog::showOfferWindow() { show(new CourierOfferWindow); }

void CourierDialog::showSelectResourceWindow() { show(new CourierSelectResourceWindow); }

void CourierDialog::showWindowOfWaitingCourier() {
    UserController& user = *UserController::instance();
    // The order is tested before the hire time, so offers already found are still shown when the
    // hire has run out.
    if (user.getCourier().order) return showOfferWindow();
    if (user.getCourierHireTime() < 1) return showHireWindow();
    showSelectResourceWindow();
}
