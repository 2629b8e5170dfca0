/*
 * Keeps the passes of farms in the database. A pass is found by the hash of its three keys
 * together, or by the hash of its "cid" alone; the keys themselves leave in the reply of issue()
 * and are not stored. takeBack() spoils the key hash but leaves the row, so that takeOver() can
 * still carry its confirmations to a newer pass. noteConfirmed() fills the table that
 * mayHaveMissed() reads.
 */
#include "server/services/Passes.h"

#include "Classes/GameData/ById.h"
#include "server/services/Secrets.h"
#include "server/storage/Database.h"

namespace server {

static constexpr int kPassesKept = 8;
// Seconds for which a client waits for a confirmation.
static constexpr int kLongestWait = 120;

// Before the hash of keys that open nothing any more.
static const std::string kEnded = "ended ";

// What is stored and what is searched for must both be built here: another order or separator
// would leave the passes that are already stored unfindable.
static std::string keyHashOf(const Value& keys) {
    return hashOf(keys.at("cid").toStr() + ' ' + keys.at("eid").toStr() + ' ' + keys.at("key").toStr());
}

// "1700000000;7" has the counter 7.
static int counterOf(std::string_view uniqid) {
    // Without a ';', npos + 1 wraps to 0 and the whole text is read. What can't be read counts as
    // -1, so that mayHaveMissed() then returns confirmations from counter 0 on.
    return readId(uniqid.substr(uniqid.find(';') + 1)).value_or(-1);
}

Value Pass::issue(Database& database, int uid, const std::string& deviceHash,
                  const std::set<std::string>& means) {
    const Value keys = Members{{"cid", newSecret()}, {"eid", keyOf(uid)}, {"key", newSecret()}};
    const int id = database
                       .run("INSERT INTO passes (key_hash, uid, device_hash) VALUES (?, ?, ?) RETURNING id",
                            {keyHashOf(keys), uid, deviceHash})[0]
                       .number(0);
    database.run("INSERT INTO clients VALUES (?, ?)", {hashOf(keys.at("cid").toStr()), id});
    for (const std::string& portalId : means)
        database.run("INSERT INTO pass_means VALUES (?, ?)", {id, portalId});
    // Runs after the insertion, so the new pass is one of the eight kept; a ninth pushes out the
    // lowest id. LIMIT -1 means no limit in SQLite, which wants a LIMIT before an OFFSET. Rows
    // ended by takeBack() count, too.
    database.run("DELETE FROM passes WHERE id IN "
                 "(SELECT id FROM passes WHERE uid = ? ORDER BY id DESC LIMIT -1 OFFSET ?)",
                 {uid, kPassesKept});
    return keys;
}

std::set<int> Pass::takeBack(Database& database, const std::string& portalId) {
    std::set<int> ids;
    // The prefix keeps shownIn() from matching the row. SQLite never finds TEXT equal to a BLOB,
    // so the type given by the cast matters to the lookup in takeOver().
    for (const Database::Row& row :
         database.run("UPDATE passes SET key_hash = CAST(? || key_hash AS BLOB) "
                      "WHERE id IN (SELECT pass FROM pass_means WHERE portal_id = ?) RETURNING id",
                      {kEnded, portalId})) {
        ids.insert(row.number(0));
        for (const char* const end :
             {"DELETE FROM clients WHERE pass = ?", "DELETE FROM pass_means WHERE pass = ?"})
            database.run(end, {row.number(0)});
    }
    return ids;
}

static std::optional<Pass> firstOf(const std::vector<Database::Row>& rows) {
    if (rows.empty()) return std::nullopt;
    return Pass{rows[0].number(0), rows[0].number(1), rows[0].text(2)};
}

std::optional<Pass> Pass::shownIn(Database& database, const Value& request) {
    return firstOf(
        database.run("SELECT id, uid, device_hash FROM passes WHERE key_hash = ?", {keyHashOf(request)}));
}

std::optional<Pass> Pass::ofClient(Database& database, const std::string& cid) {
    return firstOf(
        database.run("SELECT id, uid, device_hash FROM passes JOIN clients ON pass = id WHERE cid_hash = ?",
                     {hashOf(cid)}));
}

bool Pass::takeOver(Database& database, const Value& formerKeys) const {
    const std::string keyHash = keyHashOf(formerKeys);
    // Matches the former pass whether it is live or ended, but only one of the same farm.
    const auto former = database.run("SELECT id FROM passes WHERE uid = ? AND key_hash IN (?, ?)",
                                     {uid, keyHash, kEnded + keyHash});
    if (former.empty()) return false;
    database.run("INSERT OR IGNORE INTO confirmed SELECT ?, uniqid, counter FROM confirmed WHERE pass = ?",
                 {id, former[0].number(0)});
    return true;
}

bool Pass::noteConfirmed(Database& database, const std::string& uniqid) const {
    return !database
                .run("INSERT OR IGNORE INTO confirmed VALUES (?, ?, ?) RETURNING 1",
                     {id, uniqid, counterOf(uniqid)})
                .empty();
}

// Only the counter of the last known id counts: the client moves its time.
std::vector<std::string> Pass::mayHaveMissed(Database& database, const std::string& lastKnown,
                                             int now) const {
    std::vector<std::string> ids;
    // The cast reads the digits before the ';'. With now = 1700000100, ids from 1699999980 on are
    // included, so "1700000000;7" comes back even if the last known counter is 9.
    for (const Database::Row& row :
         database.run("SELECT uniqid FROM confirmed WHERE pass = ? AND "
                      "(counter > ? OR CAST(uniqid AS INTEGER) >= ?) ORDER BY counter",
                      {id, counterOf(lastKnown), now - kLongestWait}))
        ids.push_back(row.text(0));
    return ids;
}

}
