#pragma once

#include "Classes/Newspaper/NewsArticle.h"
#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <set>
#include <string>
#include <vector>

// The news for the newspaper, which come as the game services' promo banners, and which of them were read.
class NewsHelper : public NQSingleton<NewsHelper> {
public:
    NewsHelper();

    // Takes the place of the last delivery.
    void processNewsAmf(const NQ::NQAmfCpp& delivery);
    // Finds those that are current now.
    void prepareNews();
    // First those that were unread when they came, and of them the one that ends first.
    const std::vector<NewsArticle>& getNews();
    int getUnreadCount();

    void markArticleAsRead(const NewsArticle& article);
    bool isArticleRead(const NewsArticle& article) const { return readIds_.contains(article.id); }

private:
    bool compareNewsArticles(const NewsArticle& a, const NewsArticle& b) const;

    std::string readNewsKey_;
    std::vector<NewsArticle> articles_;
    std::vector<NewsArticle> currentNews_;
    std::set<int> readIds_;
};
