#include "server/services/Accounts.h"

#include "server/services/Portal.h"
#include "server/services/Secrets.h"
#include "server/storage/Transaction.h"

namespace server {

static constexpr std::size_t kShortestSecret = 16;
static constexpr std::size_t kPublicIdLength = 16;

// Where each network's secret stands in the credentials. Of two places the first that has one counts.
static const std::pair<const char*, const char*> secretPlaces[] = {
    {"mob", "nqgsId"},      {"mob", "device_android_id"}, {"fb", "access_token"}, {"tw", "oauth_token"},
    {"zr", "access_token"}, {"qv", "access_token"},       {"gp", "id"},           {"gc", "id"},
};

static std::set<int> uidsOf(const std::vector<Database::Row>& rows) {
    std::set<int> uids;
    for (const Database::Row& row : rows) uids.insert(row.number(0));
    return uids;
}

static void showSocialIds(Transaction& transaction, Farm& farm) {
    Value& ids = farm.record["socialid"] = Members();
    for (const auto& [network, id] : publicIdsOf(transaction, farm.uid())) ids[network] = id;
    ids.unset("mob");
}

Account Account::madeUp(const std::string& network, const std::string& publicId) {
    return {network, "none:" + publicId, publicId};
}

Account Account::ofPortal(const std::string& userId) { return {"kt", hashOf(userId), userId}; }

std::vector<Account> provenAccounts(Transaction& transaction, const Value& credentials) {
    std::vector<Account> accounts;
    for (const auto& [network, key] : secretPlaces) {
        const std::string secret = credentials.at(network).at(key).toStr();
        // Others know a mail address, however long it is.
        if (secret.size() < kShortestSecret || secret.find('@') != std::string::npos) continue;
        if (!accounts.empty() && accounts.back().network == network) continue;
        const std::string hash = hashOf(secret);
        accounts.push_back({network, hash, hash.substr(0, kPublicIdLength)});
    }
    if (const auto user = portalUserOf(transaction, credentials.at("kt").at("access_token").toStr()))
        accounts.push_back(Account::ofPortal(*user));
    return accounts;
}

std::set<int> farmsOf(Transaction& transaction, const Account& account) {
    return uidsOf(transaction.database.run("SELECT uid FROM accounts WHERE network = ? AND secret_hash = ?",
                                           {account.network, account.secretHash}));
}

std::set<int> farmsWithPublicId(Transaction& transaction, const std::string& network, const std::string& id) {
    return uidsOf(transaction.database.run("SELECT uid FROM accounts WHERE network = ? AND public_id = ?",
                                           {network, id}));
}

std::map<std::string, std::string> publicIdsOf(Transaction& transaction, int uid) {
    std::map<std::string, std::string> ids;
    for (const Database::Row& row : transaction.database.run(
             "SELECT network, public_id FROM accounts WHERE uid = ? ORDER BY rowid", {uid}))
        ids[row.text(0)] = row.text(1);
    return ids;
}

void link(Transaction& transaction, Farm& farm, const Account& account) {
    transaction.database.run("INSERT OR IGNORE INTO accounts VALUES (?, ?, ?, ?)",
                             {account.network, account.secretHash, account.publicId, farm.uid()});
    showSocialIds(transaction, farm);

    const auto items = elementsOf(transaction.tables["socNet"].at(account.network).at("bonusItems"));
    if (items.empty() || farm.record.at("socialLinkBonuses").isSet(account.network)) return;
    farm.record["socialLinkBonuses"][account.network] = 1;
    farm.earn(moneyOf(items.front().at("bonus"), "money"));
}

void unlink(Transaction& transaction, Farm& farm, const Account& account) {
    transaction.database.run("DELETE FROM accounts WHERE network = ? AND secret_hash = ? AND uid = ?",
                             {account.network, account.secretHash, farm.uid()});
    showSocialIds(transaction, farm);
}

std::string keepOnly(Transaction& transaction, Farm& farm, const Account& account) {
    std::string firstDevice;
    bool isLater = false;
    for (const Database::Row& row : transaction.database.run(
             "SELECT network, secret_hash, public_id FROM accounts WHERE uid = ? ORDER BY rowid",
             {farm.uid()})) {
        const Account other{row.text(0), row.text(1), row.text(2)};
        if (other.network == account.network && other.secretHash == account.secretHash)
            isLater = true;
        else if (other.isDevice() && firstDevice.empty() && !isLater)
            firstDevice = other.secretHash;
        else
            unlink(transaction, farm, other);
    }
    return firstDevice;
}

}
