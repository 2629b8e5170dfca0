#pragma once

#include "NQ/AMF/NQAmfCpp.h"

// How long an action of the bank lasts whose table names no end.
inline constexpr int kUsualActionSeconds = 30 * 24 * 3600;

// The last step of the sale, which never ends.
inline constexpr int firstPaymentActionMaxStep = 2;

// Which of those steps runs so many seconds after the sale's start; -1 for none.
inline int saleStepAt(const NQ::NQAmfCpp& steps, int seconds) {
    for (int i = 0; i < steps.size(); ++i) {
        seconds -= steps[i].at("duration").intValue();
        if (seconds < 0) return i;
    }
    return steps.size() > firstPaymentActionMaxStep ? firstPaymentActionMaxStep : -1;
}
