/*
 * Fills the newspaper with adverts from the market and with the article of the current issue. The
 * adverts come from the farms in the advertisers table, are shuffled among players and among
 * neighbours separately, joined with the players first, and cut to a number that fills pages. The
 * banners take one article per issue from each language's news table; the issue follows from the
 * time alone, so no state is kept.
 */
#include "server/services/Newspaper.h"

#include "server/Json.h"
#include "server/farms/Neighbours.h"
#include "server/rules/Calendar.h"
#include "server/services/Content.h"
#include "server/storage/Transaction.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace server {

static constexpr int kMostAdverts = 45;
static constexpr int kMostAdvertisersAsked = 60;
static constexpr int kSecondsOfArticle = 3 * kDay;

static Elements advertsOf(const Transaction& transaction, const Farm& farm, int level) {
    Elements adverts;
    for (const auto& [slot, offer] : farm.record.at("market").at("slots")) {
        if (offer.at("advTime").intValue() <= transaction.now) continue;
        if (transaction.tables.resource(offer.at("resourceId").intValue()).at("levelMin").intValue() > level)
            continue;
        adverts.push_back(Members{{"user_id", keyOf(farm.uid())},
                                  {"user_name", farm.record.at("name").toStr()},
                                  {"level", farm.level()},
                                  {"socialid", farm.record.at("socialid")},
                                  {"resource_id", offer.at("resourceId")},
                                  {"count", offer.at("count")},
                                  {"price", offer.at("price")}});
    }
    return adverts;
}

static void shuffle(Elements& adverts, Chance& chance) {
    // The size is made an int before 1 is taken off, as an unsigned 0 would wrap round. An empty
    // list then skips the loop.
    for (int i = static_cast<int>(adverts.size()) - 1; i > 0; --i)
        std::swap(adverts[i], adverts[chance.between(0, i)]);
}

// The newspaper has an odd number of advert pages, three at least, with three adverts on each.
static int countThatFillsPages(int count) { return count <= 9 ? count : count - (count - 3) % 6; }

Value marketAdverts(World& world, int reader, int level, int count) {
    Transaction transaction(world);
    Elements ofPlayers;
    Elements ofNeighbours;
    // The comparison in ORDER BY is 0 for players and 1 for neighbours, so the limit of 60 drops
    // neighbours first.
    for (const Database::Row& row :
         transaction.database.run("SELECT uid FROM advertisers WHERE until > ? AND uid != ? ORDER BY uid < "
                                  "?, until DESC, uid LIMIT ?",
                                  {transaction.now, reader, kFirstPlayerUid, kMostAdvertisersAsked})) {
        const int uid = row.number(0);
        Elements& adverts = uid < kFirstPlayerUid ? ofNeighbours : ofPlayers;
        for (Value& advert : advertsOf(transaction, transaction.farm(uid), level))
            adverts.push_back(std::move(advert));
        transaction.forgetFarms();
    }
    // Anybody may ask, so the world's own dice stay out of it.
    Chance chance(static_cast<unsigned>(transaction.now) + static_cast<unsigned>(reader));
    shuffle(ofPlayers, chance);
    shuffle(ofNeighbours, chance);

    Elements adverts = std::move(ofPlayers);
    adverts.insert(adverts.end(), ofNeighbours.begin(), ofNeighbours.end());
    // With 100 adverts at hand, a request for 20 gives 20 - 17 % 6 = 15, which is five pages; 9 or
    // fewer stay as they are. The cut is made at the end, where the neighbours are.
    adverts.resize(
        countThatFillsPages(std::clamp(count, 0, std::min(kMostAdverts, static_cast<int>(adverts.size())))));
    return adverts;
}

std::string promoBanners(const Content& content, int now) {
    const int issue = now / kSecondsOfArticle;
    Json texts;
    // The end is worked out in 64 bits, because the start of the next issue may lie beyond an int
    // even when `now` doesn't.
    Json banner{{"id", issue}, {"type_id", 1}, {"end_date", (issue + 1) * std::int64_t{kSecondsOfArticle}}};
    for (const char* const language : kLanguages) {
        const Value news = decodeRecord(content.table(language, "news").value_or("")).value_or(Value());
        const auto articles = elementsOf(news.at("articles"));
        if (articles.empty()) return "{}";
        // With 3 articles, issue 7 shows number 7 % 3 = 1, the second one.
        const Value& article = articles[issue % articles.size()];
        texts["localization"][language] = article.at("headline").toStr();
        texts["data"][language] = article.at("body").toStr();
        const std::string picture = article.at("picture").toStr();
        banner["icon_big_name"] = banner["icon_medium_name"] = picture + "_med.png";
        banner["icon_small_name"] = picture + "_low.png";
    }
    // The texts travel as a string of JSON inside the JSON, so they are dumped twice.
    banner["json_data"] = texts.dump();
    return Json{{"current", banner}}.dump();
}

}
