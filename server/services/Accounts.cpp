#include "server/services/Accounts.h"

#include "server/services/Portal.h"
#include "server/services/Secrets.h"
#include "server/storage/Transaction.h"

#include <limits>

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

static void addPortalId(std::string& means, const Account& account) {
    if (account.isOfPortal() && means.find(account.publicId) == std::string::npos)
        means += account.publicId + ' ';
}

// The oldest link counts, as it has come about without the others.
std::string meansOf(Transaction& transaction, const std::vector<Account>& accounts, int uid) {
    int oldest = std::numeric_limits<int>::max();
    std::string means;
    for (const Account& account : accounts) {
        for (const Database::Row& row : transaction.database.run(
                 "SELECT rowid, means FROM accounts WHERE network = ? AND secret_hash = ? AND uid = ?",
                 {account.network, account.secretHash, uid})) {
            if (row.number(0) > oldest) continue;
            oldest = row.number(0);
            means = row.text(1);
            addPortalId(means, account);
        }
    }
    return means;
}

void link(Transaction& transaction, Farm& farm, const Account& account, const std::string& means) {
    transaction.database.run("INSERT OR IGNORE INTO accounts VALUES (?, ?, ?, ?, ?)",
                             {account.network, account.secretHash, account.publicId, farm.uid(), means});
    showSocialIds(transaction, farm);

    const auto items = elementsOf(transaction.tables["socNet"].at(account.network).at("bonusItems"));
    if (items.empty() || farm.record.at("socialLinkBonuses").isSet(account.network)) return;
    farm.record["socialLinkBonuses"][account.network] = 1;
    farm.earn(moneyOf(items.front().at("bonus"), "money"));
}

void unlink(Transaction& transaction, Farm& farm, const Account& account) {
    const auto ended = transaction.database.run(
        "DELETE FROM accounts WHERE network = ? AND secret_hash = ? AND uid = ? RETURNING means",
        {account.network, account.secretHash, farm.uid()});
    if (account.isOfPortal() && !ended.empty())
        transaction.database.run("INSERT OR IGNORE INTO left_farms VALUES (?, ?, ?)",
                                 {account.publicId, farm.uid(), ended[0].text(0)});
    showSocialIds(transaction, farm);
}

void takeBackLinks(Transaction& transaction, const Account& account) {
    Database& database = transaction.database;
    database.run("INSERT OR IGNORE INTO logged_out "
                 "SELECT secret_hash FROM accounts WHERE network = ? AND instr(means, ?)",
                 {"mob", account.publicId});
    // What came before the account keeps its say over the account's own link.
    database.run("INSERT OR IGNORE INTO accounts "
                 "SELECT ?1, ?2, ?3, uid, substr(means, 1, instr(means, ?3) - 1) FROM accounts "
                 "WHERE instr(means, ?3)",
                 {account.network, account.secretHash, account.publicId});
    database.run("DELETE FROM left_farms WHERE instr(means, ?)", {account.publicId});
    for (const Database::Row& left :
         database.run("DELETE FROM left_farms WHERE portal_id = ? RETURNING uid, means", {account.publicId}))
        link(transaction, transaction.farm(left.number(0)), account, left.text(1));
    const auto ended =
        database.run("DELETE FROM accounts WHERE instr(means, ?) AND secret_hash != ? RETURNING uid",
                     {account.publicId, account.secretHash});
    for (const int uid : uidsOf(ended)) showSocialIds(transaction, transaction.farm(uid));
}

bool isLoggedOut(Transaction& transaction, const Account& device) {
    return !transaction.database.run("SELECT 1 FROM logged_out WHERE device_hash = ?", {device.secretHash})
                .empty();
}

void endLogout(Transaction& transaction, const Account& device) {
    transaction.database.run("DELETE FROM logged_out WHERE device_hash = ?", {device.secretHash});
}

}
