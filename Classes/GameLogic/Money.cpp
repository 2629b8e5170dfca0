#include "Classes/GameLogic/Money.h"

#include "NQ/ErrorReport.h"

Money::Money(const NQ::NQAmfCpp& record)
    : Money(record.at("price").intValue(), record.at("priceType").intValue()) {}

static constexpr const char* kTypesMismatch = "Money types mismatch";

Money& Money::add(const Money& other) {
    if (type_ != other.type_) reportError(kTypesMismatch);
    count_ += other.count_;
    return *this;
}

void Money::sub(const Money& other) {
    if (type_ != other.type_) reportError(kTypesMismatch);
    if (count_ < other.count_) reportError("substraction error : not enough money ");
    count_ -= other.count_;
}

void Money::set(const Money& other) {
    if (type_ != other.type_) reportError(kTypesMismatch);
    count_ = other.count_;
}

void Money::mult(float factor) { count_ = static_cast<int>(static_cast<float>(count_) * factor); }

bool Money::isEnough(const Money& price) const {
    if (type_ != price.type_) {
        reportError(kTypesMismatch);
        return false;
    }
    return count_ >= price.count_;
}
