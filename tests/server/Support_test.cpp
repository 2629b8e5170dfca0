/*
 * Covers promo codes within the test's own process, and old clients, pages and feedback against
 * the real program. The promo code tests issue and redeem in transactions of the game and then
 * look at the player's money and messages. The others send requests as a client or a browser
 * would, and the last one reads the database itself after the server has ended.
 */
#include "server/services/PromoCodes.h"
#include "tests/server/RunningServer.h"
#include "tests/server/Village.h"

#include <cctype>

using namespace server;
using testing::HasSubstr;

class PromoCodeOffers : public Village {
protected:
    PromoCodeOffers() {
        usePlan(R"({"like": "first", "level": 13})");
        ann = newPlayer("ann");
    }

    // Empty when it is refused.
    std::string codeFor(int promoLevel) {
        // Filled within the transaction and read after it, so it has to live outside the lambda.
        std::optional<Value> code;
        game.change(
            [&](Transaction& transaction) { code = issuePromoCode(transaction, ann->uid, promoLevel); });
        return code ? code->at("promo_code").toStr() : "";
    }
    // Gives the brilliants that the code was worth, or 0 when it is refused.
    int redeem(const std::string& code) {
        int brilliants = 0;
        game.change([&](Transaction& transaction) { brilliants = redeemPromoCode(transaction, code); });
        return brilliants;
    }

    Player ann;
};

TEST_F(PromoCodeOffers, EachThatThePlayerHasReachedGivesOneCode) {
    const std::string code = codeFor(1);
    EXPECT_THAT(code, testing::MatchesRegex("([0-9A-F]{4}-){2}[0-9A-F]{4}"));
    // Asking again gives the same code and not a second one.
    EXPECT_EQ(codeFor(1), code);
    EXPECT_EQ(codeFor(2), "");
    EXPECT_EQ(codeFor(99), "");
}

TEST_F(PromoCodeOffers, ACodePaysOnceHoweverItIsTyped) {
    const std::string code = codeFor(1);
    // A code such as 0A1B-2C3D-4E5F is typed here as 0a1b2c3d4e5f with a space before it.
    std::string typed = " " + code;
    std::erase(typed, '-');
    for (char& character : typed) character = static_cast<char>(std::tolower(character));
    const int before = farmOf(ann->uid).money(Currency::Brilliants);

    EXPECT_EQ(redeem(""), 0);
    EXPECT_EQ(redeem(typed), 5);
    // The player is told of the payment in the last message, which carries the amount.
    const Value event = eventIn(ann->messages.back(), "moneyChange");
    EXPECT_EQ(event.at("type").intValue(), 2);
    EXPECT_EQ(event.at("val").intValue(), 5);
    // Neither the used code nor a new request for the same offer may pay a second time.
    EXPECT_EQ(redeem(codeFor(1)), 0);
    EXPECT_EQ(farmOf(ann->uid).money(Currency::Brilliants), before + 5);
    Transaction transaction(world);
    EXPECT_EQ(promoCodesOf(transaction, ann->uid).at(0).at("status").intValue(), 1);
}

TEST(Support, AClientThatIsTooOldIsSentToAPage) {
    const TemporaryFolder home;
    const RunningServer running(home.path);
    Value request = authRequest(device("ann"));
    // Older than 1.0.45 when the parts are compared as numbers, 9 against 45. Compared as text it
    // would be the newer one.
    request["version"] = "1.0.9";
    const auto reply = decodeRecord(running.post("/proj/auth.php", request.serializeAmf()).body);
    ASSERT_TRUE(reply);
    for (const char* const store : {"lastVersionAndroidGooglePlayUrl", "lastVersionSamsungAppsUrl"})
        EXPECT_THAT(running.get(reply->at("settings").at(store).toStr()).body, HasSubstr("new version"));
}

TEST(Support, EscapesWhatAPageIsGivenAndKeepsFeedback) {
    const TemporaryFolder home;
    RunningServer running(home.path);
    EXPECT_EQ(running.get("/pages/nothing").status, 404);
    // The < must come back as an entity, so that the browser shows the text and runs no script.
    // The > can stay as it is.
    EXPECT_THAT(running.get("/pages/feedback?send=%3Cscript%3E").body, HasSubstr("<button>&lt;script>"));

    const std::string cid = running.registerFarm("ann").at("cid").toStr();
    EXPECT_EQ(running.post("/promo/list", "cid=" + cid).body, R"({"Promos":[]})");
    // No farm here has this cid.
    EXPECT_EQ(running.post("/promo/list", "cid=1001").status, 404);

    EXPECT_THAT(running.post("/pages/feedback", "email=a").body, HasSubstr("Not sent"));
    EXPECT_THAT(running.post("/pages/feedback", "message=More+goats%21").body, HasSubstr("Thank you"));
    // The server has to be done with the file before the test opens it.
    running.end();
    const auto rows = Database(home.path / "farms.db").run("SELECT message FROM feedback");
    // One row: the form without a message must not have been stored.
    ASSERT_EQ(rows.size(), 1u);
    // In a form + stands for a space and %21 for an exclamation mark.
    EXPECT_EQ(rows[0].text(0), "More goats!");
}
