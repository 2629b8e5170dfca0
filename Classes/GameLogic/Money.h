#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <string>

// An amount of one currency, which never changes its currency. Amounts of different currencies are
// reported and reckoned with all the same.
class Money {
public:
    enum Type : int { Gold = 1, Brilliants = 2 };

    Money(int count, int type) : count_(count), type_(type) {}
    // The amount under that key, in the currency under the key with "Type" after it.
    explicit Money(const NQ::NQAmfCpp& record, const std::string& key = "price");
    // The same from a table that may not be loaded yet: no coins then.
    static Money fromSettings(const NQ::NQAmfCpp* settings, const std::string& key);

    int getCount() const { return count_; }
    int getType() const { return type_; }
    void setCount(int count) { count_ = count; }
    std::string getCountStr() const { return std::to_string(count_); }
    // To put before a caption: the count and the currency's picture. Empty for 0.
    std::string getLabel() const;
    bool isGold() const { return type_ == Gold; }
    bool isBrilliant() const { return type_ == Brilliants; }

    Money& add(const Money& other);
    // Goes below zero if need be.
    void sub(const Money& other);
    void set(const Money& other);
    void mult(float factor);
    // False for another currency.
    bool isEnough(const Money& price) const;

    bool operator==(const Money&) const = default;

private:
    int count_;
    int type_;
};
