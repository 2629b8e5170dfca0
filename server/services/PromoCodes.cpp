/*
 * Issues promo codes and redeems them, with one row of promo_codes for each. Issuing and redeeming
 * both find the offer by its promo level and pass the code through spelled(), so that typed and
 * stored codes can be compared as text. All of it happens in the caller's transaction, which the
 * caller has to commit.
 */
#include "server/services/PromoCodes.h"

#include "server/services/Secrets.h"
#include "server/storage/Transaction.h"

#include <cctype>

namespace server {

static constexpr std::size_t kCodeLength = 12;

// "4f0a 77c2d913" gives "4F0A-77C2-D913".
static std::string spelled(const std::string& text) {
    std::string code;
    // The character must be unsigned, as std::isalnum() is undefined for negative values.
    for (const unsigned char character : text) {
        if (!std::isalnum(character)) continue;
        // A group and its dash take five characters, so a dash is due at sizes 4, 9 and so on. It
        // is added only before a further character, so no code ends in one.
        if (code.size() % 5 == 4) code += '-';
        code += static_cast<char>(std::toupper(character));
    }
    return code;
}

static const Value* offerOf(const Tables& tables, int promoLevel) {
    for (const auto& [id, offer] : tables["promoCodes"]) {
        if (offer.at("promoLevel").intValue() == promoLevel) return &offer;
    }
    return nullptr;
}

Elements promoCodesOf(Transaction& transaction, int uid) {
    Elements codes;
    for (const Database::Row& row : transaction.database.run(
             "SELECT id, code, promo_level, is_used FROM promo_codes WHERE uid = ?", {uid})) {
        codes.push_back(Members{{"id", row.number(0)},
                                {"promo_code", row.text(1)},
                                {"promo_level", row.number(2)},
                                {"status", row.number(3)}});
    }
    return codes;
}

std::optional<Value> issuePromoCode(Transaction& transaction, int uid, int promoLevel) {
    const Value* const offer = offerOf(transaction.tables, promoLevel);
    if (!offer || transaction.farm(uid).level() < offer->at("level").intValue()) return std::nullopt;
    transaction.database.run("INSERT OR IGNORE INTO promo_codes (code, uid, promo_level) VALUES (?, ?, ?)",
                             {spelled(newSecret().substr(0, kCodeLength)), uid, promoLevel});
    // Looks the record up instead of returning the new code: when the insertion was ignored, the
    // code from before is the one that holds.
    for (const Value& code : promoCodesOf(transaction, uid)) {
        if (code.at("promo_level").intValue() == promoLevel) return code;
    }
    return std::nullopt;
}

int redeemPromoCode(Transaction& transaction, const std::string& typedCode) {
    // Checks and marks the code in one statement, so a second try finds no row and brings 0.
    const auto rows = transaction.database.run(
        "UPDATE promo_codes SET is_used = 1 WHERE code = ? AND NOT is_used RETURNING uid, promo_level",
        {spelled(typedCode)});
    const Value* const offer = rows.empty() ? nullptr : offerOf(transaction.tables, rows[0].number(1));
    if (!offer) return 0;
    const int brilliants = offer->at("brilliants").intValue();
    Farm& farm = transaction.farm(rows[0].number(0));
    farm.earnAndTell({brilliants, Currency::Brilliants});
    return brilliants;
}

}
