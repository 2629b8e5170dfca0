#pragma once

// Opens the courier's windows, a new one with each call.
class CourierDialog {
public:
    static void showHireWindow();
    static void showRestWindow();
    static void showOfferWindow();
    static void showSelectResourceWindow();
    // His offers, or else the terms of hire or the choice of goods.
    static void showWindowOfWaitingCourier();
};
