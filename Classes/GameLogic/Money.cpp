/*
 * Does the arithmetic on amounts of money and reads them from server or settings records. The
 * currency is fixed at construction, and the operations below change only the count. Where two
 * currencies meet, a report is made, and only the comparison gives up.
 */
#include "Classes/GameLogic/Money.h"

#include "Classes/GameData/Icons.h"
#include "NQ/ErrorReport.h"

Money::Money(const NQ::NQAmfCpp& record, const std::string& key)
    : Money(record.at(key).intValue(), record.at(key + "Type").intValue()) {}

Money Money::fromSettings(const NQ::NQAmfCpp* settings, const std::string& key) {
    return settings ? Money(*settings, key) : Money(0, Gold);
}

std::string Money::getLabel() const { return count_ == 0 ? "" : priceText(*this) + "  "; }

static constexpr const char* kTypesMismatch = "Money types mismatch";

Money& Money::add(const Money& other) {
    if (type_ != other.type_) reportError(kTypesMismatch);
    count_ += other.count_;
    return *this;
}

void Money::sub(const Money& other) {
    if (type_ != other.type_) reportError(kTypesMismatch);
    // The report doesn't stop the subtraction: 5 less 8 is reported and leaves -3.
    if (count_ < other.count_) reportError("substraction error : not enough money ");
    count_ -= other.count_;
}

void Money::set(const Money& other) {
    if (type_ != other.type_) reportError(kTypesMismatch);
    // Only the number is taken over: gold set from 10 brilliants is reported and becomes 10 gold.
    count_ = other.count_;
}

// The fraction is cut off, not rounded: 15 times 0.5 gives 7. Counts above 16777216 may lose
// accuracy as a float.
void Money::mult(float factor) { count_ = static_cast<int>(static_cast<float>(count_) * factor); }

bool Money::isEnough(const Money& price) const {
    if (type_ != price.type_) {
        reportError(kTypesMismatch);
        return false;
    }
    // An amount equal to the price is enough.
    return count_ >= price.count_;
}
