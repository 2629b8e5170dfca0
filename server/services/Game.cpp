/*
 * Takes requests from all links, one at a time, and turns each into a transaction, an answer to
 * the sender and events for the other players it touches. An "auth" request puts the link into
 * `logins_`, which holds one login for a uid; other requests are obeyed only from a link found
 * there. The answer to an obeyed request goes out after the commit, as do the events. The public
 * methods lock `mutex_` and the private ones rely on that, so a private one must not call a public
 * one: a thread can't lock this mutex twice.
 */
#include "server/services/Game.h"

#include "Classes/Network/DiskFull.h"
#include "server/Log.h"
#include "server/commands/Command.h"
#include "server/rules/Bank.h"
#include "server/rules/Chores.h"
#include "server/rules/DailyBonus.h"
#include "server/rules/JointFactory.h"
#include "server/rules/Leagues.h"
#include "server/rules/OldFarms.h"
#include "server/rules/Train.h"
#include "server/rules/Views.h"

namespace server {

// The longest id by which a request is told apart; its answer repeats it.
static constexpr int kLongestId = 64;

static Value confirmation(const Value& request, int now) {
    Value message = Members{{"rs", 1}, {"tm", now}};
    for (const char* key : {"uniqid", "sq"}) {
        if (request.isSet(key)) message[key] = request.at(key).toStr();
    }
    return message;
}

static Value eventAlone(const char* code) { return Members{{"ev", Elements{Members{{"ec", code}}}}}; }

// To a client that has none, or no longer. It then goes to the authorisation, which knows more.
static void demandPass(Link& link) {
    link.send(eventAlone("passEnded"));
    link.close();
}

// False when it was confirmed before. A request without an id can't be recognised.
static bool noteConfirmed(Transaction& transaction, const Pass& pass, const Value& request) {
    const std::string uniqid = request.at("uniqid").toStr();
    return uniqid.empty() || pass.noteConfirmed(transaction.database, uniqid);
}

static std::vector<int> farmsWithChores(World& world) {
    // A due_at of 0 lies outside the range, so such a farm isn't found. The transaction ends with
    // this function, before doWhatIsDue opens one for each farm.
    const Transaction transaction(world);
    std::vector<int> uids;
    for (const Database::Row& row :
         transaction.database.run("SELECT uid FROM farms WHERE due_at BETWEEN 1 AND ?", {transaction.now}))
        uids.push_back(row.number(0));
    return uids;
}

static void logFailure(const std::string& ofWhat, const std::function<void()>& work) {
    try {
        work();
    } catch (const std::exception& failure) {
        log(ofWhat + " failed: " + failure.what());
    }
}

void Game::receive(const std::shared_ptr<Link>& link, const Value& request) {
    const std::scoped_lock lock(mutex_);
    try {
        for (const char* key : {"uniqid", "sq"}) {
            // The error is sent with an empty Value in place of the request, so that the overlong
            // id isn't repeated.
            if (request.at(key).strLen() > kLongestId) return turnAway(*link, Value(), "Bad request");
        }
        if (request.at("rc").toStr() == "auth") return logIn(link, request);
        // Points into `logins_`, so the entry has to stay in place until obey returns.
        const Login* const login = loginOn(*link);
        login ? obey(*login, request) : turnAway(*link, request, "Not logged in");
    } catch (const std::exception& failure) {
        log(forLog(request.at("rc").toStr()) + " failed: " + failure.what());
        turnAway(*link, request, dynamic_cast<const DiskFull*>(&failure) ? kDiskFullError : "Internal error");
    }
}

// Checks the pass, brings the farm up to date, commits, and only then registers the login and
// answers. The chores run before handOverRecord, so the record that the client receives has their
// effects.
void Game::logIn(const std::shared_ptr<Link>& link, const Value& request) {
    Transaction transaction(world_);
    const std::optional<Pass> pass = Pass::shownIn(transaction.database, request);
    if (!pass) {
        demandPass(*link);
        return logOut(*link);
    }

    // What it still has to tell might count twice. After an error it begins anew.
    if (request.isSet("formerKeys") && !pass->takeOver(transaction.database, request.at("formerKeys")))
        return turnAway(*link, request, "Unknown keys");
    if (request.isSet("reconnectUniqid")) {
        for (const std::string& uniqid : pass->mayHaveMissed(
                 transaction.database, request.at("reconnectUniqid").toStr(), transaction.now))
            link->send(Members{{"rs", 1}, {"uniqid", uniqid}});
    }
    // The result isn't needed: a login is carried out even when its id was confirmed before.
    noteConfirmed(transaction, *pass, request);

    Farm& farm = transaction.farm(pass->uid);
    farm.record["login_time"] = transaction.now;
    renewOldFarm(farm);
    prepareDailyBonus(transaction, farm);
    prepareOffers(transaction.tables, farm);
    farm.isOwnerThere = false;
    doChores(transaction, farm);
    farm.tell("userInfo", handOverRecord(transaction, farm));
    tellOfLostWorkers(farm);
    handOverLeagueResults(farm);
    payForUnsentTrain(transaction, farm);
    Transaction::EventsByFarm events = transaction.commit();

    replaceLogin({link, *pass});
    Value reply = confirmation(request, transaction.now);
    // The userInfo told above gives this farm an entry to extract; without one, mapped() would be
    // undefined. Taking it out leaves deliver with the other farms' events only. In obey a request
    // may cause no events, so there the entry is checked.
    reply["ev"] = std::move(events.extract(pass->uid).mapped());
    link->send(reply);
    deliver(std::move(events), transaction.now);
}

void Game::replaceLogin(Login login) {
    // A link that logs in again is removed first, or it would be found below as its own
    // predecessor and closed. This also keeps one link from standing for two uids.
    logOut(*login.link);
    Login& current = logins_[login.pass.uid];
    if (current.link) {
        // The old link is closed in either case, but a player who has only reconnected isn't told
        // of another login. The same pass shows that, or the same device when the old link
        // lingers.
        const bool isSameClient =
            current.pass.id == login.pass.id ||
            (current.link->lingers() && current.pass.deviceHash == login.pass.deviceHash);
        if (!isSameClient) current.link->send(eventAlone("newLogin"));
        current.link->close();
    }
    current = std::move(login);
}

void Game::obey(const Login& login, const Value& request) {
    Transaction transaction(world_);
    Value reply = confirmation(request, transaction.now);
    // The id is noted in the transaction that holds the effects, so both go to disk in one commit.
    // If a client sends "a7" twice, the second is confirmed without being performed again.
    if (noteConfirmed(transaction, login.pass, request))
        reply.merge(perform(transaction, login.pass.uid, request));
    Transaction::EventsByFarm events = transaction.commit();

    if (auto own = events.extract(login.pass.uid)) reply["ev"] = std::move(own.mapped());
    login.link->send(reply);
    deliver(std::move(events), transaction.now);
}

void Game::turnAway(Link& link, const Value& request, const char* error) {
    link.send(Members{{"rs", 0}, {"err", error}, {"sq", request.at("sq").toStr()}});
    link.close();
    logOut(link);
}

// Events for an owner who isn't logged in are dropped; at his next login he is given the record
// instead.
void Game::deliver(Transaction::EventsByFarm events, int now) {
    for (auto& [uid, list] : events) {
        const auto login = logins_.find(uid);
        if (login != logins_.end()) login->second.link->send(Members{{"ev", std::move(list)}, {"tm", now}});
    }
}

const Game::Login* Game::loginOn(const Link& link) const {
    for (const auto& [uid, login] : logins_) {
        if (login.link.get() == &link) return &login;
    }
    return nullptr;
}

void Game::logOut(const Link& link) {
    std::erase_if(logins_, [&link](const auto& entry) { return entry.second.link.get() == &link; });
}

void Game::endLogins(const std::set<int>& passes) {
    const std::scoped_lock lock(mutex_);
    std::erase_if(logins_, [&](const auto& entry) {
        const Login& login = entry.second;
        if (!passes.contains(login.pass.id)) return false;
        demandPass(*login.link);
        return true;
    });
}

void Game::forget(const Link& link) {
    const std::scoped_lock lock(mutex_);
    logOut(link);
}

void Game::doWhatIsDue() {
    const std::scoped_lock lock(mutex_);
    std::vector<int> uids;
    logFailure("the search for chores", [&] { uids = farmsWithChores(world_); });
    // Each by itself: a farm whose chores fail doesn't keep the others from theirs.
    for (const int uid : uids) {
        logFailure("a chore of farm " + keyOf(uid), [&] {
            Transaction transaction(world_);
            Farm& farm = transaction.farm(uid);
            farm.isOwnerThere = logins_.contains(uid);
            doChores(transaction, farm);
            // Owners who are away get these two at their login, which makes the same calls.
            if (farm.isOwnerThere) {
                handOverLeagueResults(farm);
                payForUnsentTrain(transaction, farm);
            }
            deliver(transaction.commit(), transaction.now);
        });
    }
}

bool Game::happen(int uid, const std::string& what) {
    const std::scoped_lock lock(mutex_);
    Transaction transaction(world_);
    if (!transaction.hasFarm(uid)) return false;
    Farm& farm = transaction.farm(uid);
    farm.isOwnerThere = logins_.contains(uid);
    if (!makeHappen(transaction, farm, what)) return false;
    deliver(transaction.commit(), transaction.now);
    return true;
}

void Game::change(const std::function<void(Transaction&)>& work) {
    const std::scoped_lock lock(mutex_);
    Transaction transaction(world_);
    // This runs with the mutex held, so `work` must not call back into Game.
    work(transaction);
    deliver(transaction.commit(), transaction.now);
}

void Game::stop() {
    const std::scoped_lock lock(mutex_);
    // The exchange empties `logins_` before the links are told, so nobody counts as logged in any
    // more.
    for (const auto& [uid, login] : std::exchange(logins_, {})) {
        login.link->send(eventAlone("serverStop"));
        login.link->close();
    }
}

}
