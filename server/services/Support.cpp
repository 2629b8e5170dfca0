#include "server/services/Support.h"

#include "Classes/GameData/ById.h"
#include "server/Json.h"
#include "server/services/Game.h"
#include "server/services/Pages.h"
#include "server/services/PromoCodes.h"
#include "server/transports/WebServer.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace server {

using Reply = std::optional<std::string>;

// In bytes, of address and message together. The forms allow less.
static constexpr std::size_t kLongestFeedback = 10'000;

static std::string keepFeedback(World& world, const WebRequest& form) {
    const std::string email = form.field("email");
    const std::string message = form.field("message");
    const int stars = std::clamp(readId(form.field("stars")).value_or(0), 0, 5);
    if (message.empty() && stars == 0) return noticePage("Not sent", "Your message is empty.");
    if (email.size() + message.size() > kLongestFeedback)
        return noticePage("Not sent", "Your message is too long.");

    Transaction transaction(world);
    transaction.database.run("INSERT INTO feedback VALUES (?, ?, ?, ?)",
                             {transaction.now, stars, email, message});
    transaction.commit();
    return noticePage("Thank you!", "It has arrived.");
}

static std::string redeem(Game& game, const WebRequest& form) {
    int brilliants = 0;
    game.change(
        [&](Transaction& transaction) { brilliants = redeemPromoCode(transaction, form.field("code")); });
    if (brilliants == 0)
        return noticePage("That didn't work", "The code is mistyped, or has been used already.");
    return noticePage("Enjoy!", std::to_string(brilliants) + " brilliants have arrived on your farm.");
}

static Reply createPromoCode(World& world, const WebRequest& form) {
    Transaction transaction(world);
    const std::optional<Pass> pass = Pass::ofClient(transaction.database, form.field("cid"));
    const std::optional<Value> code =
        pass ? issuePromoCode(transaction, pass->uid, readId(form.field("level")).value_or(0)) : std::nullopt;
    if (!code) return std::nullopt;
    transaction.commit();
    return toJson(*code).dump();
}

static Reply listPromoCodes(World& world, const WebRequest& form) {
    Transaction transaction(world);
    const std::optional<Pass> pass = Pass::ofClient(transaction.database, form.field("cid"));
    if (!pass) return std::nullopt;
    Json codes = Json::array();
    for (const Value& code : promoCodesOf(transaction, pass->uid)) codes.push_back(toJson(code));
    return Json{{"Promos", codes}}.dump();
}

void serveSupport(WebServer& web, World& world, Game& game) {
    web.get(
        "pages/([a-z]{1,20})",
        [](const WebRequest& request) { return supportPage(request.captures[0], request); }, kHtml);
    web.postForm(
        "pages/feedback", [&](const WebRequest& request) { return keepFeedback(world, request); }, kHtml);
    web.postForm("pages/redeem", [&](const WebRequest& request) { return redeem(game, request); }, kHtml);
    web.postForm(
        "promo/create", [&](const WebRequest& request) { return createPromoCode(world, request); }, kBytes);
    web.postForm(
        "promo/list", [&](const WebRequest& request) { return listPromoCodes(world, request); }, kBytes);
}

}
