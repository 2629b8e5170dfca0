/*
 * Sums up coins by account and prints them as columns under a matching heading, income first and
 * expenses after it.
 */
#include "driver/farmer/Ledger.h"

#include "NQ/FormatString.h"

namespace driver::farmer {

static constexpr std::array kTitles{"orders",  "guests", "trains",   "stall", "other", "buildings",
                                    "animals", "plants", "upgrades", "land",  "goods", "other"};

// Relies on the order of Account, where all income stands before the expenses; kTitles must follow
// the same order.
static bool isIncome(int account) { return account <= static_cast<int>(Account::OtherIncome); }

void Ledger::book(Account account, int coins) {
    if (account == Account::OtherIncome && coins < 0) account = Account::OtherExpenses;
    sums_[static_cast<int>(account)] += coins;
}

// Both begin each half with a sign.
std::string Ledger::heading() {
    std::string heading;
    for (int account = 0; account < std::ssize(kTitles); ++account) {
        if (account == 0 || isIncome(account) != isIncome(account - 1))
            heading += isIncome(account) ? " +" : " -";
        heading += formatString("%9s", kTitles[account]);
    }
    return heading;
}

std::string Ledger::line() const {
    std::string line;
    for (int account = 0; account < std::ssize(sums_); ++account) {
        if (account == 0 || isIncome(account) != isIncome(account - 1)) line += "  ";
        // Expenses are booked below 0 and shown without the minus: -50 appears as 50 in its half.
        line += formatString("%9d", isIncome(account) ? sums_[account] : -sums_[account]);
    }
    return line;
}

}
