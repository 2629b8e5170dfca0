/*
 * Turns delivered banners into articles, sorts them and remembers which ones the player has read.
 * processNewsAmf() fills articles_, and prepareNews() derives currentNews_ from it at each query,
 * so that ended articles drop out without a new delivery. The read marks live in readIds_ and are
 * saved as text under a key of the player's own.
 */
#include "Classes/Newspaper/NewsHelper.h"

#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/NewspaperMapObject.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "NQ/FormatString.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/NQSettings.h"
#include "NQ/UniqData/NQUniqData.h"

#include <algorithm>
#include <sstream>
#include <utility>

using NQ::NQAmfCpp;

// A language outside the list, such as "pt", gets the English texts.
static std::string languageOfNews() {
    const std::string language = NQUniqData::instance()->language();
    for (const char* const known : {"ru", "de", "es", "fr", "it"})
        if (language == known) return language;
    return "en";
}

static NewsArticle readArticle(const NQAmfCpp& banner) {
    const auto text = [&banner](const char* key) { return banner.at(key).toStr(); };
    const NQAmfCpp texts = NQGSCpp::createAmfFromJson(text("json_data"));
    const std::string language = languageOfNews();
    const int type = banner.at("type_id").intValue();
    return {.text = texts.at("localization").at(language).toStr(),
            .id = banner.at("id").intValue(),
            .endDate = banner.at("end_date").intValue(),
            .links = {text("social_google"), text("social_fb"), text("social_qv"), text("social_zv"),
                      text("social_wq")},
            .picture = {text("icon_big_name"), text("icon_medium_name"), text("icon_small_name")},
            .type = type >= 1 && type <= 4 ? type : 0,
            .data = texts.at("data").at(language).toStr()};
}

NewsHelper::NewsHelper()
    : readNewsKey_(formatString("read_news_ids_%d", UserController::instance()->getSelfUid())) {
    std::istringstream marks(NQ::NQSettings::instance()->stringForKey(readNewsKey_));
    // Reads ids parted by spaces, as markArticleAsRead() writes them. Empty text gives no marks,
    // and reading stops at the first thing that is not a number.
    for (int id = 0; marks >> id;) readIds_.insert(id);
}

bool NewsHelper::compareNewsArticles(const NewsArticle& a, const NewsArticle& b) const {
    // false sorts before true, so an unread article ending at 900 precedes a read one ending at
    // 100.
    return std::pair(isArticleRead(a), a.endDate) < std::pair(isArticleRead(b), b.endDate);
}

void NewsHelper::processNewsAmf(const NQAmfCpp& delivery) {
    // An undefined delivery changes nothing, while an empty one clears articles_.
    if (delivery.isUndef()) return;
    articles_.clear();
    for (const auto& [key, banner] : delivery) articles_.push_back(readArticle(banner));
    std::ranges::sort(
        articles_, [this](const NewsArticle& a, const NewsArticle& b) { return compareNewsArticles(a, b); });
    // The delivery may come while there is no map, and then no letterbox needs to be told.
    const MapController* const map = MapController::existing();
    if (NewspaperMapObject* const letterbox = map ? map->getNewspaper() : nullptr) letterbox->showNewsAlert();
}

void NewsHelper::prepareNews() {
    // After an empty delivery those before it stay until they end.
    if (!articles_.empty()) currentNews_ = articles_;
    const int now = serverTime();
    // An article whose end equals the current time is already over.
    std::erase_if(currentNews_,
                  [now](const NewsArticle& article) { return article.type == 0 || article.endDate <= now; });
}

// The reference points to a member that each call of getNews(), getUnreadCount() or prepareNews()
// rebuilds, so references to single articles do not outlast the next query.
const std::vector<NewsArticle>& NewsHelper::getNews() {
    prepareNews();
    return currentNews_;
}

int NewsHelper::getUnreadCount() {
    return static_cast<int>(std::ranges::count_if(
        getNews(), [this](const NewsArticle& article) { return !isArticleRead(article); }));
}

void NewsHelper::markArticleAsRead(const NewsArticle& article) {
    readIds_.insert(article.id);
    std::string marks;
    // Writes the whole set anew: the ids 12 and 7 become "7 12 ". Marking an article twice changes
    // nothing.
    for (const int id : readIds_) marks += std::to_string(id) + " ";
    NQ::NQSettings::instance()->setString(marks, readNewsKey_);
}
