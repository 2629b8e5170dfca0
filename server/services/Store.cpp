/*
 * Credits purchases and watched videos to a farm, and tells what its player can spend. Both ways
 * start from a "cid", which leads by way of the pass to the farm. redeemReceipt() runs credit()
 * inside the game's change() and turns a Refusal into false and a line in the log; other
 * exceptions pass on to its caller.
 */
#include "server/services/Store.h"

#include "server/Log.h"
#include "server/rules/Bank.h"
#include "server/rules/Purse.h"
#include "server/rules/Refusal.h"
#include "server/rules/Tables.h"
#include "server/services/Game.h"
#include "server/services/Passes.h"
#include "server/storage/Transaction.h"

#include <optional>
#include <sstream>

namespace server {

static constexpr std::size_t kLongestOrderId = 64;

// False when it is known already.
static bool noteOrder(Database& database, int uid, const std::string& order) {
    return !database.run("INSERT OR IGNORE INTO orders VALUES (?, ?) RETURNING 1", {order, uid}).empty();
}

// Farms of older worlds have noted their latest orders themselves.
static void moveOldOrders(Database& database, Farm& farm) {
    // Must run before noteOrder() in credit(), or an order noted only in the farm would look new
    // and be credited again. The list is then removed, so each farm is moved once.
    for (const Value& order : elementsOf(farm.notes().at("storeOrders")))
        noteOrder(database, farm.uid(), order.toStr());
    farm.notes().unset("storeOrders");
}

static void credit(Transaction& transaction, const std::string& receipt) {
    std::istringstream words(receipt);
    std::string cid, order, what;
    words >> cid >> order >> what;
    // A missing word leaves `what` empty, so this one test covers all three. Words after the third
    // are ignored.
    require(!what.empty() && order.size() <= kLongestOrderId, "that is no receipt");
    const std::optional<Pass> pass = Pass::ofClient(transaction.database, cid);
    require(pass.has_value(), "no such player");

    Farm& farm = transaction.farm(pass->uid);
    moveOldOrders(transaction.database, farm);
    // A repeated order is no refusal: the caller still gets true, but nothing is credited.
    if (!noteOrder(transaction.database, farm.uid(), order)) return;
    what == "video" ? payForVideo(transaction.tables, farm) : deliverProduct(transaction.tables, farm, what);
}

bool redeemReceipt(Game& game, const std::string& receipt) {
    try {
        game.change([&](Transaction& transaction) { credit(transaction, receipt); });
        return true;
    } catch (const Refusal& refusal) {
        log(std::string("a receipt was refused: ") + refusal.what());
        return false;
    }
}

std::optional<std::string> lookIntoPurse(World& world, const std::string& cid) {
    Transaction transaction(world);
    const std::optional<Pass> pass = Pass::ofClient(transaction.database, cid);
    if (!pass) return std::nullopt;
    return std::to_string(moneyInPurse(transaction.tables, transaction.farm(pass->uid))) + " " +
           transaction.tables["purse"].at("perDay").toStr();
}

}
