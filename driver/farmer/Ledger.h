#pragma once

#include <array>
#include <string>

namespace driver::farmer {

// What the farmer's coins come from, and then what they go to.
enum class Account {
    Orders,
    Guests,
    Trains,
    Stall,
    OtherIncome,
    Buildings,
    Animals,
    Plants,
    Upgrades,
    Land,
    Goods,
    OtherExpenses,
};

// The coins that he earned and spent on one level.
class Ledger {
public:
    // Less than 0 coins are an expense. Under OtherIncome, that counts to OtherExpenses.
    void book(Account account, int coins);

    static std::string heading();
    std::string line() const;

private:
    std::array<int, static_cast<int>(Account::OtherExpenses) + 1> sums_{};
};

}
