#pragma once

#include "server/Value.h"

#include <set>
#include <string>
#include <vector>

namespace server {

class Farm;
class Transaction;

// A device, or an account in a social network. But for the portal there is no network to ask, so whoever
// knows an account's secret is its owner.
struct Account {
    std::string network; // "mob" for a device
    std::string secretHash;
    std::string publicId;

    // One that has no secret, and so opens nothing.
    static Account madeUp(const std::string& network, const std::string& publicId);
    // Each device has a token of its own for the same user.
    static Account ofPortal(const std::string& userId);

    bool isDevice() const { return network == "mob"; }
    bool isOfPortal() const { return network == "kt"; }
    // An account of a games service holds several farms side by side.
    bool hasSlots() const { return network == "gp" || network == "gc"; }
};

// The accounts that a request's "auth" proves. A secret short enough to be guessed proves nothing.
std::vector<Account> provenAccounts(Transaction& transaction, const Value& credentials);

std::set<int> farmsOf(Transaction& transaction, const Account& account);
std::set<int> farmsWithPublicId(Transaction& transaction, const std::string& network, const std::string& id);
// The public ids of the accounts that open the farm, by their networks.
std::map<std::string, std::string> publicIdsOf(Transaction& transaction, int uid);

// The ids of the portal's accounts without which these would not open the farm.
std::set<std::string> meansOf(Transaction& transaction, const std::vector<Account>& accounts, int uid);

// What the account opens by such means ends with their passwords. The first link with a network brings its
// bonus.
void link(Transaction& transaction, Farm& farm, const Account& account,
          const std::set<std::string>& means = {});
// The player has chosen this farm in place of the others, which keep only the accounts that he didn't show.
// A portal's account that others may have moved keeps its own farm in mind.
void replaceOtherFarms(Transaction& transaction, const std::vector<Account>& accounts, int uid);
// Ends all links that have come about by means of the portal's account, and opens its own farm to it again.
void takeBackLinks(Transaction& transaction, const Account& account);

// Whether that has put one of them out of its farm. It stays so until it gets into one.
bool isLoggedOut(Transaction& transaction, const std::vector<Account>& accounts);
void endLogout(Transaction& transaction, const std::vector<Account>& accounts);

}
