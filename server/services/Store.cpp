#include "server/services/Store.h"

#include "server/Log.h"
#include "server/rules/Bank.h"
#include "server/rules/Refusal.h"
#include "server/services/Game.h"
#include "server/services/Passes.h"
#include "server/storage/Transaction.h"

#include <algorithm>
#include <optional>
#include <sstream>

namespace server {

static constexpr std::size_t kLongestOrderId = 64;
// A report is repeated at once, if at all.
static constexpr int kOrdersKept = 32;

// False when it is known already.
static bool noteOrder(Farm& farm, const std::string& order) {
    Value& orders = farm.notes()["storeOrders"];
    if (std::ranges::count(elementsOf(orders), order, &Value::toStr) > 0) return false;
    orders.add(order);
    if (orders.size() > kOrdersKept) orders.unset(0);
    return true;
}

static void credit(Transaction& transaction, const std::string& receipt) {
    std::istringstream words(receipt);
    std::string cid, order, what;
    words >> cid >> order >> what;
    require(!what.empty() && order.size() <= kLongestOrderId, "that is no receipt");
    const std::optional<Pass> pass = Pass::ofClient(transaction.database, cid);
    require(pass.has_value(), "no such player");

    Farm& farm = transaction.farm(pass->uid);
    if (!noteOrder(farm, order)) return;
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

}
