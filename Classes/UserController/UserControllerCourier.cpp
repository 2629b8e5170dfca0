/*
 * Holds the courier's two timeouts, his current order and what he bought; setCourier replaces all
 * of it from one record, while setCourierOrder sets only the order and tells the observers.
 */
#include "Classes/UserController/UserController.h"

#include <algorithm>

using NQ::NQAmfCpp;

void UserController::setCourier(const NQAmfCpp& record) {
    courier_.employTimeout = record.at("employTimeout").intValue();
    courier_.relaxTimeout = record.at("relaxTimeout").intValue();
    // After a reload the errand may be over, or never have reached the server.
    dropCourierOrder();
    if (record.isSet("order")) courier_.order.emplace(record.at("order"));
    if (record.isSet("bought")) courier_.bought.emplace(record.at("bought"));
}

void UserController::setCourierOrder(const NQAmfCpp& order) {
    courier_.order.emplace(order);
    notifyObservers<CourierProtocol>(&CourierProtocol::updateCourierOrder);
}

void UserController::dropCourierOrder() {
    courier_.order.reset();
    courier_.bought.reset();
}

// The timeout is a moment in server time: 500 at server time 440 gives 60, and from 500 on the
// result stays 0.
int UserController::getCourierHireTime() const { return std::max(0, courier_.employTimeout - serverTime_); }

int UserController::getCourierRestTime() const { return std::max(0, courier_.relaxTimeout - serverTime_); }
