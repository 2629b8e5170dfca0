/*
 * Opens the SQLite file, makes sure that it is intact and ours, brings its tables up to date, and
 * then runs the server's statements on one shared connection. The constructor changes nothing
 * until its checks have passed. After that it runs the scripts that the file still lacks, judging
 * by the version that the file itself records. Statements with values go through run(), which
 * prepares, binds, steps and collects the rows, while check() turns SQLite's result codes into
 * exceptions.
 */
#include "server/storage/Database.h"

#include <sqlite3.h>

#include <cerrno>
#include <iterator>

namespace server {

// Each brings the database from the version before to its own, beginning with an empty one.
static const char* const kUpgrades[] = {R"(
    BEGIN;
    CREATE TABLE farms (uid INTEGER PRIMARY KEY, due_at INTEGER NOT NULL, record BLOB NOT NULL);
    CREATE INDEX farms_by_due_time ON farms (due_at);

    -- The devices and the networks' accounts that open a farm.
    CREATE TABLE accounts (
        network BLOB NOT NULL, secret_hash BLOB NOT NULL, public_id BLOB NOT NULL,
        uid INTEGER NOT NULL REFERENCES farms, PRIMARY KEY (network, secret_hash, uid));
    CREATE INDEX accounts_by_public_id ON accounts (network, public_id);
    CREATE INDEX accounts_by_farm ON accounts (uid);

    -- One for each authorisation. Its key serves for any number of logins.
    CREATE TABLE passes (
        id INTEGER PRIMARY KEY AUTOINCREMENT, key_hash BLOB NOT NULL UNIQUE,
        uid INTEGER NOT NULL REFERENCES farms, device_hash BLOB NOT NULL);
    CREATE INDEX passes_by_farm ON passes (uid);

    -- The requests that have been dealt with.
    CREATE TABLE confirmed (
        pass INTEGER NOT NULL REFERENCES passes ON DELETE CASCADE, uniqid BLOB NOT NULL,
        counter INTEGER NOT NULL, PRIMARY KEY (pass, uniqid)) WITHOUT ROWID;

    CREATE TABLE settings (name BLOB PRIMARY KEY, value INTEGER NOT NULL);
    PRAGMA user_version = 1;
    COMMIT;
)",
                                        R"(
    BEGIN;
    CREATE TABLE clients (
        cid_hash BLOB PRIMARY KEY, pass INTEGER NOT NULL UNIQUE REFERENCES passes ON DELETE CASCADE);

    CREATE TABLE promo_codes (
        id INTEGER PRIMARY KEY, code BLOB NOT NULL UNIQUE, uid INTEGER NOT NULL REFERENCES farms,
        promo_level INTEGER NOT NULL, is_used INTEGER NOT NULL DEFAULT 0, UNIQUE (uid, promo_level));

    -- Without a rating there are 0 stars.
    CREATE TABLE feedback (
        sent_at INTEGER NOT NULL, stars INTEGER NOT NULL, email BLOB NOT NULL, message BLOB NOT NULL);
    PRAGMA user_version = 2;
    COMMIT;
)",
                                        R"(
    BEGIN;
    -- The account portal. Failures are the wrong passwords since the last right one.
    CREATE TABLE portal_users (
        id BLOB PRIMARY KEY, name BLOB NOT NULL UNIQUE, password_hash BLOB NOT NULL,
        recovery_hash BLOB NOT NULL, failures INTEGER NOT NULL, locked_until INTEGER NOT NULL);
    CREATE TABLE portal_tokens (token_hash BLOB PRIMARY KEY, user_id BLOB NOT NULL REFERENCES portal_users);
    PRAGMA user_version = 3;
    COMMIT;
)",
                                        R"(
    BEGIN;
    -- What each player has handed in for a global event.
    CREATE TABLE event_scores (
        event INTEGER NOT NULL, uid INTEGER NOT NULL REFERENCES farms, score INTEGER NOT NULL,
        PRIMARY KEY (event, uid)) WITHOUT ROWID;
    PRAGMA user_version = 4;
    COMMIT;
)",
                                        R"(
    BEGIN;
    -- What the others see of a player in a rating: his points in the last round in which he had any.
    CREATE TABLE scores (
        rating INTEGER NOT NULL, uid INTEGER NOT NULL REFERENCES farms, start INTEGER NOT NULL,
        name BLOB NOT NULL, level INTEGER NOT NULL, points INTEGER NOT NULL, PRIMARY KEY (rating, uid));
    PRAGMA user_version = 5;
    COMMIT;
)",
                                        R"(
    BEGIN;
    -- What the store has reported.
    CREATE TABLE orders (id BLOB PRIMARY KEY, uid INTEGER NOT NULL REFERENCES farms) WITHOUT ROWID;
    PRAGMA user_version = 6;
    COMMIT;
)",
                                        R"(
    BEGIN;
    -- The ids of the portal's accounts by means of which a link, or a pass, has come about: it ends with the
    -- password of each. Any that had the farm before an older link may have helped it.
    ALTER TABLE accounts ADD COLUMN means BLOB NOT NULL DEFAULT x'';
    ALTER TABLE passes ADD COLUMN means BLOB NOT NULL DEFAULT x'';
    CREATE TEMP TABLE portal_ids AS
        SELECT rowid AS link, uid, public_id || ' ' AS id FROM accounts WHERE network = CAST('kt' AS BLOB);
    UPDATE accounts SET means = (SELECT CAST(ifnull(group_concat(id, ''), '') AS BLOB) FROM portal_ids
        WHERE portal_ids.uid = accounts.uid AND link < accounts.rowid);
    UPDATE passes SET means = (SELECT CAST(ifnull(group_concat(id, ''), '') AS BLOB) FROM portal_ids
        WHERE portal_ids.uid = passes.uid);
    DROP TABLE portal_ids;

    -- The devices that a new password has put out of their farm, until they open one.
    CREATE TABLE logged_out (device_hash BLOB PRIMARY KEY) WITHOUT ROWID;
    -- The links of the portal's accounts that have been moved away from a farm.
    CREATE TABLE left_farms (
        portal_id BLOB NOT NULL, uid INTEGER NOT NULL REFERENCES farms, means BLOB NOT NULL,
        PRIMARY KEY (portal_id, uid)) WITHOUT ROWID;
    PRAGMA user_version = 7;
    COMMIT;
)",
                                        R"(
    BEGIN;
    -- A portal's account that has been moved away from its own farm keeps that link, but it isn't open.
    CREATE TABLE links (
        id INTEGER PRIMARY KEY, network BLOB NOT NULL, secret_hash BLOB NOT NULL, public_id BLOB NOT NULL,
        uid INTEGER NOT NULL REFERENCES farms, is_open INTEGER NOT NULL DEFAULT 1, means BLOB,
        UNIQUE (network, secret_hash, uid));
    -- The portal's accounts by means of which a link, or a pass, has come about: it ends with the password of each.
    CREATE TABLE account_means (
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        portal_id BLOB NOT NULL REFERENCES portal_users, PRIMARY KEY (account, portal_id)) WITHOUT ROWID;
    CREATE TABLE pass_means (
        pass INTEGER NOT NULL REFERENCES passes ON DELETE CASCADE,
        portal_id BLOB NOT NULL REFERENCES portal_users, PRIMARY KEY (pass, portal_id)) WITHOUT ROWID;
    CREATE INDEX account_means_by_portal_id ON account_means (portal_id);
    CREATE INDEX pass_means_by_portal_id ON pass_means (portal_id);

    -- Not every file of version 7 has this table. An account that is back on a farm that it had left forgets the rest.
    CREATE TABLE IF NOT EXISTS left_farms (portal_id BLOB, uid INTEGER, means BLOB);
    INSERT INTO links (network, secret_hash, public_id, uid, is_open, means)
        SELECT CAST('kt' AS BLOB), portal_id, portal_id, uid, 0, means FROM left_farms WHERE portal_id NOT IN
            (SELECT portal_id FROM left_farms JOIN accounts USING (uid) WHERE public_id = portal_id);
    INSERT INTO links (network, secret_hash, public_id, uid, means)
        SELECT network, iif(network = CAST('kt' AS BLOB), public_id, secret_hash), public_id, uid, means
        FROM accounts ORDER BY rowid;
    UPDATE links SET is_open = 1 WHERE public_id NOT IN (SELECT public_id FROM links WHERE is_open);
    DROP TABLE left_farms;
    DROP TABLE accounts;
    ALTER TABLE links RENAME TO accounts;
    CREATE INDEX accounts_by_public_id ON accounts (network, public_id);
    CREATE INDEX accounts_by_farm ON accounts (uid);

    -- In some files of version 7 an older account names all accounts of its farm, also itself. Those that were linked
    -- after it can't have helped.
    INSERT INTO account_means
        SELECT accounts.id, portal_users.id FROM accounts JOIN portal_users ON instr(means, portal_users.id)
        WHERE portal_users.id != public_id AND NOT (instr(means, public_id) AND EXISTS
            (SELECT 1 FROM accounts AS later WHERE later.public_id = portal_users.id AND later.uid = accounts.uid
             AND later.id > accounts.id));
    INSERT INTO pass_means
        SELECT passes.id, portal_users.id FROM passes JOIN portal_users ON instr(means, portal_users.id);
    ALTER TABLE accounts DROP COLUMN means;
    ALTER TABLE passes DROP COLUMN means;
    ALTER TABLE logged_out RENAME COLUMN device_hash TO secret_hash;
    PRAGMA user_version = 8;
    COMMIT;
)"};
// The version of a file is also the index of the next script: one of version 6 still gets
// kUpgrades[6] and kUpgrades[7]. So new scripts go to the end, and a change to an old one never
// reaches the files that are past it. Order counts within a script too: the last one fills
// account_means only after links has become accounts, as it refers to the new ids, and drops the
// means columns after reading them.
static constexpr int kSchemaVersion = std::size(kUpgrades);

// Where to look for adverts; the farms tell the rest. Older files of this version get it when they are
// opened.
static const char* const kAdvertisers = "CREATE TABLE IF NOT EXISTS advertisers (uid INTEGER PRIMARY KEY "
                                        "REFERENCES farms, until INTEGER NOT NULL)";

// Gives back SQLite's result for check(). Texts are bound as blobs, and to SQLite a blob never
// equals a text, even with the same bytes. A literal that is compared with such a value therefore
// needs a cast, like CAST('kt' AS BLOB) in the upgrades.
static int bind(sqlite3_stmt* statement, int place, const Database::Cell& value) {
    const std::string* const text = std::get_if<std::string>(&value);
    if (!text) return sqlite3_bind_int64(statement, place, std::get<std::int64_t>(value));
    // SQLITE_STATIC makes no copy, so the bytes have to stay where they are until the statement is
    // finished; in run() the caller's list outlives it. An empty string still has a pointer and
    // becomes an empty blob, not NULL, which the NOT NULL columns would refuse.
    return sqlite3_bind_blob64(statement, place, text->data(), text->size(), SQLITE_STATIC);
}

static Database::Row readRow(sqlite3_stmt* statement) {
    Database::Row row;
    for (int column = 0; column < sqlite3_column_count(statement); ++column) {
        // Whatever isn't an integer becomes a string, so Row::number() throws on a NULL and
        // Row::text() gives an empty text for it.
        if (sqlite3_column_type(statement, column) == SQLITE_INTEGER) {
            row.cells.emplace_back(sqlite3_column_int64(statement, column));
        } else {
            // For NULL and for an empty blob the pointer is null and the length 0, which makes an
            // empty string.
            const auto* const bytes = static_cast<const char*>(sqlite3_column_blob(statement, column));
            row.cells.emplace_back(std::string(bytes, bytes + sqlite3_column_bytes(statement, column)));
        }
    }
    return row;
}

Database::Database(const std::filesystem::path& file) : file_(file), connection_(nullptr, sqlite3_close) {
    std::error_code noFile;
    // A missing file sets the error and counts as empty. This is asked before opening, which may
    // create the file.
    const bool wasEmpty = std::filesystem::file_size(file, noFile) == 0 || noFile;
    sqlite3* opened = nullptr;
    const int result = sqlite3_open(file_.c_str(), &opened);
    // Even a failed opening usually leaves a handle. It is owned before the check, so that it gets
    // closed when check() throws, and check() needs it for the message.
    connection_.reset(opened);
    check(result);
    // Waits up to two seconds for a lock that another process holds, before a statement fails.
    sqlite3_busy_timeout(opened, 2000);

    // Closing would move the journal into the file, which must not happen to a damaged one.
    sqlite3_db_config(opened, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    // An intact file gives the single row "ok", a damaged one a list of what is wrong. A file that
    // isn't a database at all already fails inside run(), through check().
    if (run("PRAGMA quick_check").at(0).text(0) != "ok") failAsDamaged();
    const int version = run("PRAGMA user_version").at(0).number(0);
    // SQLite takes a file of one byte for an empty one, and empties a file whose making was cut short.
    const bool isNew = version == 0 && (wasEmpty || std::filesystem::file_size(file) == 0);
    if (version > kSchemaVersion) throw StorageError("The database " + file_ + " is of a newer version.");
    // Version 0 with something in the file means tables that none of the scripts has made, so they
    // must not be run on it.
    if (version < 1 && !isNew) failAsDamaged();
    // The file has passed, so closing may tidy up the journal again.
    sqlite3_db_config(opened, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);

    run("PRAGMA synchronous = FULL");
    // SQLite leaves this off for each new connection. Without it REFERENCES isn't enforced, and ON
    // DELETE CASCADE removes nothing. Inside a transaction the setting would have no effect.
    run("PRAGMA foreign_keys = ON");
    // Each script sets user_version before its own COMMIT. If one fails, the exception closes the
    // connection, which rolls the script back, and the next start begins with the same one. They
    // need sqlite3_exec(), as run() executes a single statement.
    for (int step = version; step < kSchemaVersion; ++step)
        check(sqlite3_exec(opened, kUpgrades[step], nullptr, nullptr, nullptr));
    run(kAdvertisers);
    run("PRAGMA journal_mode = WAL");
}

// Executes only the first statement of the text. One that yields nothing, such as an INSERT,
// returns no rows.
std::vector<Database::Row> Database::run(const char* statement, std::initializer_list<Cell> values) {
    sqlite3_stmt* prepared = nullptr;
    check(sqlite3_prepare_v2(connection_.get(), statement, -1, &prepared, nullptr));
    // Finalizes the statement also when binding or stepping throws; sqlite3_close() refuses to
    // close a connection with statements left over.
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> owner(prepared, sqlite3_finalize);
    int place = 0;
    // SQLite counts places from 1. A value too many is an error, while a question mark without a
    // value stands for NULL.
    for (const Cell& value : values) check(bind(prepared, ++place, value));

    // All rows are fetched before returning, so callers can run other statements while they go
    // through them, as the redating of the farms does.
    std::vector<Row> rows;
    int result = 0;
    while ((result = sqlite3_step(prepared)) == SQLITE_ROW) rows.push_back(readRow(prepared));
    // The loop ends with SQLITE_DONE or with an error, and after an error the rows read so far are
    // dropped.
    check(result);
    return rows;
}

// Autocommit is off only inside a transaction, so this does nothing after a COMMIT, or when SQLite
// has already rolled back by itself after an error. The result is ignored, because the destructor
// of Transaction calls this and must not throw.
void Database::rollBack() noexcept {
    if (!sqlite3_get_autocommit(connection_.get()))
        sqlite3_exec(connection_.get(), "ROLLBACK", nullptr, nullptr, nullptr);
}

// Public because Transaction reports records with a wrong checksum through it.
void Database::failAsDamaged() const {
    throw StorageError("The database " + file_ + " is damaged and has been left as it is.");
}

// Has to follow directly on the call that gave the result, since the message and the system's
// error are those of the connection's latest failure. It compares with the primary codes, so
// extended result codes must stay switched off.
void Database::check(int result) const {
    if (result == SQLITE_OK || result == SQLITE_DONE) return;
    if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) failAsDamaged();
    // A full disk can also show as a failed write or a file that can't be opened; only the
    // system's error tells it from other causes.
    const bool isOfSystem = result == SQLITE_IOERR || result == SQLITE_CANTOPEN;
    if (result == SQLITE_FULL || (isOfSystem && sqlite3_system_errno(connection_.get()) == ENOSPC))
        throw DiskFull("There is no room left on the disk for " + file_ + ".");
    throw StorageError("The database " + file_ + " can't be used: " + sqlite3_errmsg(connection_.get()) +
                       ".");
}

}
