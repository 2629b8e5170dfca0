/*
 * Answers the web requests for help pages, feedback and promo codes. serveSupport() registers a
 * handler for each path, and the handlers keep references to the world, the content and the game,
 * which therefore have to outlive them. Feedback and the two promo paths open a Transaction of
 * their own, while redeeming goes through Game::change().
 */
#include "server/services/Support.h"

#include "Classes/GameData/ById.h"
#include "NQ/FormatString.h"
#include "server/Json.h"
#include "server/services/Game.h"
#include "server/services/PagePhrases.h"
#include "server/services/Pages.h"
#include "server/services/PromoCodes.h"
#include "server/transports/WebServer.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace server {

using Reply = std::optional<std::string>;

// In bytes, of address and message together. The forms allow less.
static constexpr std::size_t kLongestFeedback = 10'000;

static std::string keepFeedback(World& world, const PagePhrases& phrase, const WebRequest& form) {
    const std::string email = form.field("email");
    const std::string message = form.field("message");
    // What can't be read counts as 0, and 9 stars count as 5.
    const int stars = std::clamp(readId(form.field("stars")).value_or(0), 0, 5);
    // Stars without a message are enough, and so is a message without stars; an address alone
    // isn't.
    if (message.empty() && stars == 0)
        return noticePage(phrase, phrase("page_feedback_not_sent"), phrase("page_feedback_empty"));
    if (email.size() + message.size() > kLongestFeedback)
        return noticePage(phrase, phrase("page_feedback_not_sent"), phrase("page_feedback_too_long"));

    Transaction transaction(world);
    // The values stand in the order of the table's columns, as the statement names none.
    transaction.database.run("INSERT INTO feedback VALUES (?, ?, ?, ?)",
                             {transaction.now, stars, email, message});
    transaction.commit();
    return noticePage(phrase, phrase("page_feedback_thanks"), phrase("page_feedback_arrived"));
}

static std::string redeem(Game& game, const PagePhrases& phrase, const WebRequest& form) {
    int brilliants = 0;
    // The lambda hands the sum out by reference; it is read as soon as change() has returned.
    game.change(
        [&](Transaction& transaction) { brilliants = redeemPromoCode(transaction, form.field("code")); });
    if (brilliants == 0)
        return noticePage(phrase, phrase("page_redeem_failed"), phrase("page_redeem_wrong_code"));
    return noticePage(phrase, phrase("page_redeem_done"),
                      formatString(phrase("page_redeem_brilliants"), brilliants));
}

static Reply createPromoCode(World& world, const WebRequest& form) {
    Transaction transaction(world);
    const std::optional<Pass> pass = Pass::ofClient(transaction.database, form.field("cid"));
    const std::optional<Value> code =
        pass ? issuePromoCode(transaction, pass->uid, readId(form.field("level")).value_or(0)) : std::nullopt;
    // Leaving before commit() rolls back whatever was done up to here, for an unknown client as
    // for a code that wasn't issued.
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
    // A client without codes gets an empty array, an unknown one no reply text at all.
    return Json{{"Promos", codes}}.dump();
}

void serveSupport(WebServer& web, World& world, const Content& content, Game& game) {
    web.get(
        "pages/([a-z]{1,20})",
        [&](const WebRequest& request) {
            return supportPage(request.captures[0], {content, request}, request);
        },
        kHtml);
    web.postForm(
        "pages/feedback",
        [&](const WebRequest& request) { return keepFeedback(world, {content, request}, request); }, kHtml);
    web.postForm(
        "pages/redeem", [&](const WebRequest& request) { return redeem(game, {content, request}, request); },
        kHtml);
    web.postForm(
        "promo/create", [&](const WebRequest& request) { return createPromoCode(world, request); }, kBytes);
    web.postForm(
        "promo/list", [&](const WebRequest& request) { return listPromoCodes(world, request); }, kBytes);
}

}
