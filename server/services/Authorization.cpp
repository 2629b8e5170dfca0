/*
 * Decides what a client may do with the accounts it proves: register a farm, choose one, or enter
 * one with a pass. Each request runs in one transaction, from answer through decide to either a
 * refusal, an offer of farms, registerFarm or admit. decide rests on the order that provenAccounts
 * gives, with the device first and the portal last. Registering issues no pass, so the client has
 * to come back with "login" or "select_user" to get in.
 */
#include "server/services/Authorization.h"

#include "server/farms/Neighbours.h"
#include "server/services/Accounts.h"
#include "server/services/Passes.h"
#include "server/services/Portal.h"
#include "server/services/Secrets.h"
#include "server/storage/Transaction.h"

#include <cstring>
#include <set>

namespace server {

using Accounts = std::vector<Account>;

// The most farms of one player: he gets a card of each whenever he asks.
static constexpr std::size_t kMostFarms = 8;

static Value failure(const char* error) { return Members{{"error", error}}; }

// strverscmp compares runs of digits as numbers, so 1.9 is older than 1.10. A client that names no
// version is let through.
static bool isTooOld(const Tables& tables, const std::string& version) {
    return !version.empty() &&
           strverscmp(version.c_str(), tables["settings"].at("oldestClientVersion").toStr().c_str()) < 0;
}

static Value demandUpdate(const Tables& tables) {
    Value reply = failure("ERROR_BAD_CLIENT_VERSION");
    reply["settings"] = Members();
    for (const auto& [name, value] : tables["settings"]) {
        // Just these settings go out, not the whole table.
        if (name.starts_with("lastVersion")) reply["settings"][name] = value;
    }
    return reply;
}

// What the window for choosing a farm shows of one.
static Value cardOf(Transaction& transaction, int uid) {
    const Farm& farm = transaction.farm(uid);
    Value card = Members{{"uid", uid},
                         {"name", farm.record.at("name")},
                         {"level", farm.level()},
                         {"reg_time", farm.record.at("registerTime")}};
    // Unlike "socialid" in the farm's record, a card names the device as well, as "mob_id".
    for (const auto& [network, id] : publicIdsOf(transaction, uid)) card[network + "_id"] = id;
    return card;
}

// No farms means an offer to register. decide also comes here when there are too many farms and
// when a login meets a rival.
static Value offerFarms(Transaction& transaction, const std::set<int>& farms) {
    if (farms.empty()) return Members{{"action", "register"}};
    Value reply = Members{{"action", "login"}};
    for (const int uid : farms) reply["users"].add(cardOf(transaction, uid));
    return reply;
}

// A network's account stays with the farm that it has, until the player chooses another.
static bool isFreeFor(Transaction& transaction, const Account& account) {
    const std::set<int> farms = farmsOf(transaction, account);
    return account.hasSlots() ? farms.size() < kMostFarms : farms.empty();
}

static Value registerFarm(Transaction& transaction, const Accounts& accounts, const FarmPlan& plan) {
    // Without any farm max(uid) is null and counts as 0, so the first player gets kFirstPlayerUid.
    // After that it is one more than the highest uid.
    const int uid =
        transaction.database.run("SELECT max(ifnull(max(uid) + 1, 0), ?) FROM farms", {kFirstPlayerUid})[0]
            .number(0);
    Farm& farm = transaction.addFarm(uid, plan.build(transaction.tables, transaction.now));
    for (const Account& account : accounts) {
        // The device is linked even if it has farms already, so one device can open several. The
        // links get no means, so they don't end with a portal password.
        if (account.isDevice() || isFreeFor(transaction, account)) link(transaction, farm, account);
    }
    return Members{{"user_created", cardOf(transaction, uid)}};
}

// Another farm than `uid` that one of the networks' accounts belongs to.
static std::optional<int> rivalOf(Transaction& transaction, const Accounts& accounts, int uid) {
    for (const Account& account : accounts) {
        // Devices and accounts with slots may open several farms, so another farm of theirs is no
        // conflict.
        if (account.isDevice() || account.hasSlots()) continue;
        const std::set<int> farms = farmsOf(transaction, account);
        // The set is sorted, so of several farms the lowest uid is named.
        if (!farms.empty() && !farms.contains(uid)) return *farms.begin();
    }
    return std::nullopt;
}

static Value admit(Transaction& transaction, const Accounts& accounts, Farm& farm,
                   const Addresses& addresses) {
    // If portal user 7 is the one way into this farm, a device linked below gets the means {7},
    // and takeBackLinks for 7 puts it out again. If another shown account opens the farm by
    // itself, the new links depend on nobody.
    const std::set<std::string> means = meansOf(transaction, accounts, farm.uid());
    std::set<std::string> meansOfPass = means;
    for (const Account& account : accounts) {
        if (isFreeFor(transaction, account)) link(transaction, farm, account, means);
        // The client is to hear that its token has ended, even if it gets in without.
        if (account.isOfPortal()) meansOfPass.insert(account.publicId);
    }
    // From now on, selecting this farm replaces the others, which decide leaves out the first
    // time.
    farm.notes()["wasChosen"] = true;
    // Getting in ends the logout for all shown accounts, also for those that weren't linked.
    endLogout(transaction, accounts);
    Value reply = Pass::issue(transaction.database, farm.uid(), accounts.front().secretHash, meansOfPass);
    reply.merge(Members{{"host", addresses.host},
                        {"port", std::to_string(addresses.gamePort)},
                        {"http", addresses.web + "/game/" + newSecret()},
                        {"content_url", addresses.web + "/"},
                        {"stime", transaction.now},
                        {"stime_offset", 0},
                        {"user", Members{{"post_time", farm.notes().at("postTime").intValue()}}}});
    return reply;
}

static Value decide(Transaction& transaction, const Value& request, const FarmPlan& firstFarm,
                    const Addresses& addresses) {
    if (isTooOld(transaction.tables, request.at("version").toStr())) return demandUpdate(transaction.tables);
    const Accounts accounts = provenAccounts(transaction, request.at("auth"));
    // admit takes the front account's secret for the pass, so from here on it must be the
    // device's.
    if (accounts.empty() || !accounts.front().isDevice()) return failure("ERROR_NO_DEVICE_ID");
    std::set<int> farms;
    // Farms of all accounts together, each once. This set bounds what the request may enter.
    for (const Account& account : accounts) farms.merge(farmsOf(transaction, account));

    const std::string action = request.at("action").toStr();
    if (action.empty()) {
        // A logout matters just while no account opens a farm. With one left, the player gets his
        // choice as usual.
        if (!farms.empty() || !isLoggedOut(transaction, accounts)) return offerFarms(transaction, farms);
        // Who has just logged in with the right password is to try another account.
        return failure(accounts.back().isOfPortal() ? "ERROR_ACCOUNT_WITHOUT_FARM" : "ERROR_NEW_PASSWORD");
    }
    // With too many he has to choose one of them.
    if (action == "register")
        return farms.size() < kMostFarms ? registerFarm(transaction, accounts, firstFarm)
                                         : offerFarms(transaction, farms);
    if (action != "login" && action != "select_user") return failure("ERROR_UNKNOWN_ACTION");

    const int uid = request.at("uid").intValue();
    // The uid comes from the client, so it has to be one of the farms that the accounts open.
    if (!farms.contains(uid)) return failure("Incorrect login uid");
    Farm& farm = transaction.farm(uid);
    if (action == "select_user") {
        // The client selects a new farm without asking the player, so that one replaces nothing.
        if (farm.notes().isSet("wasChosen")) replaceOtherFarms(transaction, accounts, uid);
    } else if (const std::optional<int> rival = rivalOf(transaction, accounts, uid)) {
        // Nothing is linked and no pass is given. The client gets all cards, to ask again with
        // "select_user".
        Value reply = offerFarms(transaction, farms);
        reply.merge(Members{{"error", "ERROR_USER_LOGIN_CONFLICT"}, {"user_conflict_id", *rival}});
        return reply;
    }
    return admit(transaction, accounts, farm, addresses);
}

Authorization::Authorization(World& world, FarmPlan firstFarm)
    : world_(world), firstFarm_(std::move(firstFarm)) {
    // The first farm is built once and dropped, in a transaction that is not committed, so a plan
    // that can't be built fails at the start and not at the first registration.
    const Transaction trial(world_);
    firstFarm_.build(trial.tables, trial.now);
}

Value Authorization::answer(const Value& request, const Addresses& addresses) {
    Transaction transaction(world_);
    Value reply = decide(transaction, request, firstFarm_, addresses);
    // Checked apart from the decision, so any reply, even a refusal, can carry the news that the
    // portal's token no longer counts.
    const Value& portalLogin = request.at("auth").at("kt");
    if (!portalLogin.isUndef() && !portalUserOf(transaction, portalLogin.at("access_token").toStr()))
        reply["portal_login_ended"] = 1;
    transaction.commit();
    return reply;
}

}
