#pragma once

#include <mutex>
#include <optional>
#include <string>

namespace server {

class Game;
class Transaction;
class World;

// The accounts of the maker's portal: a name and a password, for which a device gets a token. The portal can
// send no mail, so a forgotten password is replaced with a recovery code.
class Portal {
public:
    enum class Problem { None, BadName, BadPassword, NameTaken, WrongCode };
    struct Outcome {
        Problem problem = Problem::None;
        std::string recoveryCode; // the only time that it is told
    };

    Portal(World& world, Game& game);

    Outcome signUp(const std::string& name, const std::string& password);
    // Uses the code up, and ends whatever came of the old password: the account's tokens, and all logins and
    // links that have come about by means of them, whichever farm they lead to.
    Outcome resetPassword(const std::string& name, const std::string& recoveryCode,
                          const std::string& password);

    // After a few wrong passwords even the right one gets nothing, for a time that doubles with each further.
    std::optional<std::string> issueToken(const std::string& name, const std::string& password);
    // The id of its account.
    std::optional<std::string> check(const std::string& token);

private:
    World& world_;
    Game& game_;
    // Hashing is slow and takes much memory: one at a time, and outside the transactions.
    std::mutex hashing_;
};

std::optional<std::string> portalUserOf(Transaction& transaction, const std::string& token);

}
