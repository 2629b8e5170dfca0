/*
 * Ties proven accounts to farms, and remembers which of these ties hang on a portal account. A row
 * of accounts is one link; while is_open is 0 it opens nothing but is kept for later. Rows of
 * account_means name the portal users on whom a link depends. meansOf works these out, link stores
 * them, and takeBackLinks ends every link that names the given user. Whatever changes links also
 * rewrites the farm's "socialid" from the open rows.
 */
#include "server/services/Accounts.h"

#include "server/services/Portal.h"
#include "server/services/Secrets.h"
#include "server/storage/Transaction.h"

#include <algorithm>
#include <optional>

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

// Built anew from the open links each time, so that ended ones vanish. The device is left out.
static void showSocialIds(Transaction& transaction, Farm& farm) {
    Value& ids = farm.record["socialid"] = Members();
    for (const auto& [network, id] : publicIdsOf(transaction, farm.uid())) ids[network] = id;
    ids.unset("mob");
}

// The prefixed public id stands where other accounts have the hash of a secret.
Account Account::madeUp(const std::string& network, const std::string& publicId) {
    return {network, "none:" + publicId, publicId};
}

// The user's id fills both fields, so links don't depend on which token was shown, and meansOf can
// use publicId as the portal id.
Account Account::ofPortal(const std::string& userId) { return {"kt", userId, userId}; }

std::vector<Account> provenAccounts(Transaction& transaction, const Value& credentials) {
    std::vector<Account> accounts;
    for (const auto& [network, key] : secretPlaces) {
        const std::string secret = credentials.at(network).at(key).toStr();
        // Others know a mail address, however long it is.
        if (secret.size() < kShortestSecret || secret.find('@') != std::string::npos) continue;
        // This comes after the length check, so a first place with too short a secret leaves the
        // second its turn.
        if (!accounts.empty() && accounts.back().network == network) continue;
        const std::string hash = hashOf(secret);
        accounts.push_back({network, hash, hash.substr(0, kPublicIdLength)});
    }
    // The portal's account goes last, and decide looks for it there.
    if (const auto user = portalUserOf(transaction, credentials.at("kt").at("access_token").toStr()))
        accounts.push_back(Account::ofPortal(*user));
    return accounts;
}

// Closed links don't count here, so an account whose farm was closed to it appears to have none.
std::set<int> farmsOf(Transaction& transaction, const Account& account) {
    return uidsOf(
        transaction.database.run("SELECT uid FROM accounts WHERE network = ? AND secret_hash = ? AND is_open",
                                 {account.network, account.secretHash}));
}

std::set<int> farmsWithPublicId(Transaction& transaction, const std::string& network, const std::string& id) {
    return uidsOf(transaction.database.run(
        "SELECT uid FROM accounts WHERE network = ? AND public_id = ? AND is_open", {network, id}));
}

std::map<std::string, std::string> publicIdsOf(Transaction& transaction, int uid) {
    std::map<std::string, std::string> ids;
    for (const Database::Row& row : transaction.database.run(
             "SELECT network, public_id FROM accounts WHERE uid = ? AND is_open ORDER BY id", {uid}))
        ids[row.text(0)] = row.text(1);
    return ids;
}

// Each way in is enough by itself, so the one that needs the fewest counts.
std::set<std::string> meansOf(Transaction& transaction, const std::vector<Account>& accounts, int uid) {
    std::optional<std::set<std::string>> fewest;
    for (const Account& account : accounts) {
        // An account that doesn't open the farm is passed over, or its empty set would make the
        // farm look free of any portal account.
        if (!farmsOf(transaction, account).contains(uid)) continue;
        std::set<std::string> means;
        // A portal account needs itself. If user 7 opens the farm through the portal and a device
        // opens it without means, the sets are {7} and {}, and the empty one is the answer.
        if (account.isOfPortal()) means.insert(account.publicId);
        for (const Database::Row& row :
             transaction.database.run("SELECT portal_id FROM account_means JOIN accounts ON id = account "
                                      "WHERE network = ? AND secret_hash = ? AND uid = ?",
                                      {account.network, account.secretHash, uid}))
            means.insert(row.text(0));
        if (!fewest || means.size() < fewest->size()) fewest = means;
    }
    // Empty also when none of the accounts opens the farm, so callers that must tell the two apart
    // have to check farmsOf.
    return fewest.value_or(std::set<std::string>());
}

void link(Transaction& transaction, Farm& farm, const Account& account, const std::set<std::string>& means) {
    const auto added =
        transaction.database.run("INSERT INTO accounts (network, secret_hash, public_id, uid) "
                                 "VALUES (?, ?, ?, ?) ON CONFLICT DO NOTHING RETURNING id",
                                 {account.network, account.secretHash, account.publicId, farm.uid()});
    // No id comes back when the link is there already. It is then opened again if it was closed,
    // and keeps the means that it had.
    if (added.empty()) {
        transaction.database.run(
            "UPDATE accounts SET is_open = 1 WHERE network = ? AND secret_hash = ? AND uid = ?",
            {account.network, account.secretHash, farm.uid()});
    } else {
        for (const std::string& id : means) {
            // A portal account isn't written down as its own means, or takeBackLinks would delete
            // its own link too.
            if (id != account.publicId)
                transaction.database.run("INSERT INTO account_means VALUES (?, ?)", {added[0].number(0), id});
        }
    }
    showSocialIds(transaction, farm);

    const auto items = elementsOf(transaction.tables["socNet"].at(account.network).at("bonusItems"));
    if (items.empty() || farm.record.at("socialLinkBonuses").isSet(account.network)) return;
    // The mark belongs to the farm and the network, so ending a link and making it again, or
    // linking a second account of that network, earns nothing more.
    farm.record["socialLinkBonuses"][account.network] = 1;
    farm.earn(moneyOf(items.front().at("bonus"), "money"));
}

// With forGood the row goes even if it is closed. Otherwise a portal account's own farm is closed
// and kept: of link 4 with means and link 9 without, 9 is the own one, as the rows without means
// sort first.
static void unlink(Transaction& transaction, Farm& farm, const Account& account, bool forGood) {
    // The own farm of a portal's account is the first that it opened without another's password, if there is
    // one, or else its first.
    if (account.isOfPortal() && !forGood)
        transaction.database.run("UPDATE accounts SET is_open = 0 WHERE uid = ? AND id = "
                                 "(SELECT id FROM accounts WHERE network = ? AND secret_hash = ? "
                                 "ORDER BY id IN (SELECT account FROM account_means), id LIMIT 1)",
                                 {farm.uid(), account.network, account.secretHash});
    // This must follow the update above, since the row just closed is spared here by no longer
    // being open.
    transaction.database.run(
        "DELETE FROM accounts WHERE network = ? AND secret_hash = ? AND uid = ? AND (is_open OR ?)",
        {account.network, account.secretHash, farm.uid(), forGood});
    showSocialIds(transaction, farm);
}

// Accounts with slots are left alone on both sides: they name no farms to replace and lose no
// links.
void replaceOtherFarms(Transaction& transaction, const std::vector<Account>& accounts, int uid) {
    std::set<int> others;
    for (const Account& account : accounts) {
        if (!account.hasSlots()) others.merge(farmsOf(transaction, account));
    }
    others.erase(uid);
    for (const int other : others) {
        // Who needs no account of the portal to get in may give the farm up for all his accounts.
        const bool forGood = meansOf(transaction, accounts, other).empty();
        for (const Account& account : accounts) {
            if (!account.hasSlots()) unlink(transaction, transaction.farm(other), account, forGood);
        }
    }
}

void takeBackLinks(Transaction& transaction, const Account& account) {
    Database& database = transaction.database;
    // The secrets are noted before the delete, which takes away the rows they are read from. One
    // that is noted already is ignored.
    database.run("INSERT OR IGNORE INTO logged_out "
                 "SELECT secret_hash FROM accounts JOIN account_means ON account = id WHERE portal_id = ?",
                 {account.publicId});
    std::set<int> changed =
        uidsOf(database.run("DELETE FROM accounts WHERE id IN "
                            "(SELECT account FROM account_means WHERE portal_id = ?) RETURNING uid",
                            {account.publicId}));
    // Others whose farm has ended with that get their own back as well.
    changed.merge(uidsOf(database.run("UPDATE accounts SET is_open = 1 WHERE NOT is_open AND (public_id = ? "
                                      "OR public_id NOT IN (SELECT public_id FROM accounts WHERE is_open)) "
                                      "RETURNING uid",
                                      {account.publicId})));
    // Both the farms that lost a link and those that got one back are shown anew.
    for (const int uid : changed) showSocialIds(transaction, transaction.farm(uid));
}

// One noted account is enough, though the others may never have been put out.
bool isLoggedOut(Transaction& transaction, const std::vector<Account>& accounts) {
    return std::ranges::any_of(accounts, [&](const Account& account) {
        return !transaction.database
                    .run("SELECT 1 FROM logged_out WHERE secret_hash = ?", {account.secretHash})
                    .empty();
    });
}

void endLogout(Transaction& transaction, const std::vector<Account>& accounts) {
    for (const Account& account : accounts)
        transaction.database.run("DELETE FROM logged_out WHERE secret_hash = ?", {account.secretHash});
}

}
