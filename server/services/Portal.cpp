/*
 * Signs accounts up, resets passwords by recovery code and trades a password for a token that
 * portalUserOf() later turns into the account's id. Passwords, codes and tokens reach the database
 * only as hashes. Each method that hashes a password holds hashing_ until it returns, so these
 * methods run one after another within a Portal.
 */
#include "server/services/Portal.h"

#include "server/services/Accounts.h"
#include "server/services/Game.h"
#include "server/services/Secrets.h"

#include <sodium.h>

#include <algorithm>
#include <stdexcept>

namespace server {

static constexpr int kFreeAttempts = 3;
static constexpr int kMostDoublings = 10; // of a pause of one second

// The game drops the plus of a phone number, and phones begin words with a capital.
static std::string plainName(std::string name) {
    // Drops one plus only: "++49" becomes "+49", which isGoodName() refuses.
    if (name.starts_with('+')) name.erase(0, 1);
    // Changes ASCII letters alone, so the bytes of other UTF-8 letters stay whole. Every lookup by
    // name has to pass through here, as signUp() stores the result.
    for (char& letter : name) {
        if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
    }
    return name;
}

static bool isGoodName(const std::string& name) {
    // The length is in bytes, not letters. The byte must be unsigned: as a negative char, each
    // byte of a non-ASCII letter would count as a blank or control character and be refused.
    return name.size() >= 3 && name.size() <= 64 && !name.starts_with('+') &&
           std::ranges::none_of(name, [](unsigned char byte) { return byte <= ' '; });
}

static bool isGoodPassword(const std::string& password) {
    return password.size() >= 8 && password.size() <= 128 && password.find('\n') == std::string::npos;
}

// With its salt and its costs.
static std::string slowHashOf(const std::string& password) {
    char hash[crypto_pwhash_STRBYTES];
    if (crypto_pwhash_str(hash, password.data(), password.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                          crypto_pwhash_MEMLIMIT_INTERACTIVE) != 0)
        throw std::runtime_error("no memory to hash a password");
    return hash;
}

static bool fits(const std::string& password, std::string hash) {
    // The stored text ends at its first zero and can be shorter than crypto_pwhash_STRBYTES; this
    // fills the rest with zeros. That is why the hash is taken by value.
    hash.resize(crypto_pwhash_STRBYTES);
    return crypto_pwhash_str_verify(hash.data(), password.data(), password.size()) == 0;
}

Portal::Portal(World& world, Game& game) : world_(world), game_(game) {
    // A result of 1 means that the library had been started before, which is no failure.
    if (sodium_init() < 0) throw std::runtime_error("The library that hashes passwords can't be started.");
}

Portal::Outcome Portal::signUp(const std::string& name, const std::string& password) {
    if (!isGoodName(plainName(name))) return {Problem::BadName, ""};
    if (!isGoodPassword(password)) return {Problem::BadPassword, ""};
    const std::scoped_lock turn(hashing_);
    const std::string hash = slowHashOf(password);
    const std::string code = newSecret();

    Transaction transaction(world_);
    // A name that exists makes the insertion yield no row instead of an error, so there is no gap
    // between looking for the name and taking it.
    const auto added =
        transaction.database.run("INSERT OR IGNORE INTO portal_users VALUES (?, ?, ?, ?, 0, 0) RETURNING id",
                                 {newSecret(), plainName(name), hash, hashOf(code)});
    if (added.empty()) return {Problem::NameTaken, ""};
    transaction.commit();
    return {Problem::None, code};
}

Portal::Outcome Portal::resetPassword(const std::string& name, const std::string& recoveryCode,
                                      const std::string& password) {
    if (!isGoodPassword(password)) return {Problem::BadPassword, ""};
    const std::scoped_lock turn(hashing_);
    const std::string hash = slowHashOf(password);
    const std::string code = newSecret();

    bool isChanged = false;
    std::set<int> endedPasses;
    game_.change([&](Transaction& transaction) {
        // Name and code are checked by the same statement that replaces the code, so a code can't
        // work twice. An unknown name and a wrong code look alike: no row, and nothing changed.
        const auto changed = transaction.database.run(
            "UPDATE portal_users SET password_hash = ?, recovery_hash = ?, failures = 0, locked_until = 0 "
            "WHERE name = ? AND recovery_hash = ? RETURNING id",
            {hash, hashOf(code), plainName(name), hashOf(recoveryCode)});
        if (changed.empty()) return;
        isChanged = true;
        const std::string& id = changed[0].text(0);
        transaction.database.run("DELETE FROM portal_tokens WHERE user_id = ?", {id});
        takeBackLinks(transaction, Account::ofPortal(id));
        endedPasses = Pass::takeBack(transaction.database, id);
    });
    if (!isChanged) return {Problem::WrongCode, ""};
    // Comes after change() has returned, and only for a reset that succeeded.
    game_.endLogins(endedPasses);
    return {Problem::None, code};
}

std::optional<std::string> Portal::issueToken(const std::string& name, const std::string& password) {
    const std::scoped_lock turn(hashing_);
    std::vector<Database::Row> users;
    {
        Transaction transaction(world_);
        // No row comes for an unknown name or a locked one. Both end before the password is
        // checked, so attempts during a pause neither count as failures nor lengthen it.
        users = transaction.database.run(
            "SELECT id, password_hash, failures FROM portal_users WHERE name = ? AND locked_until <= ?",
            {plainName(name), transaction.now});
    }
    if (users.empty()) return std::nullopt;
    const std::string& id = users[0].text(0);
    const bool isRight = fits(password, users[0].text(1));
    const int failures = isRight ? 0 : users[0].number(2) + 1;
    // The first two failures cost nothing. The third gives 1 << 0 = 1 second, the fourth 2, the
    // fifth 4, and from the thirteenth on it stays at 1024.
    const int pause = failures < kFreeAttempts ? 0 : 1 << std::min(failures - kFreeAttempts, kMostDoublings);

    // A second transaction, as hashing lay in between. The lock held since the start keeps another
    // attempt or a reset through this Portal from changing the row meanwhile, so the count of
    // failures is still right.
    Transaction transaction(world_);
    transaction.database.run("UPDATE portal_users SET failures = ?, locked_until = ? WHERE id = ?",
                             {failures, pause == 0 ? 0 : transaction.now + pause, id});
    std::optional<std::string> token;
    if (isRight) {
        token = newSecret();
        transaction.database.run("INSERT INTO portal_tokens VALUES (?, ?)", {hashOf(*token), id});
    }
    transaction.commit();
    return token;
}

std::optional<std::string> Portal::check(const std::string& token) {
    Transaction transaction(world_);
    return portalUserOf(transaction, token);
}

std::optional<std::string> portalUserOf(Transaction& transaction, const std::string& token) {
    const auto rows =
        transaction.database.run("SELECT user_id FROM portal_tokens WHERE token_hash = ?", {hashOf(token)});
    return rows.empty() ? std::nullopt : std::optional(rows[0].text(0));
}

}
