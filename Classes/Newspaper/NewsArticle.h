#pragma once

#include "SocialSDK/KSSocialRecords.h"

#include <cstdint>
#include <string>
#include <vector>

// Each is empty for none.
struct ArticleLinks {
    std::string socialGoogle;
    std::string socialFb;
    std::string socialQv;
    std::string socialZv;
    std::string socialWq;
};

// File names, by the device's class.
struct ArticlePicture {
    std::string iconBigName;
    std::string iconMediumName;
    std::string iconSmallName;
};

struct NewsArticle {
    std::string text; // the headline
    int id = 0;
    std::int64_t endDate = 0; // in server time
    ArticleLinks links;
    ArticlePicture picture;
    int type = 0;     // 1 to 4; one of type 0 is never shown
    std::string data; // the body, with mark-up

    std::string getLinkForSocialNetworkType(kssocial::SocialNetwork network) const;
};

// The networks to which the article has a link, in their order.
std::vector<kssocial::SocialNetwork>
getLinkedNetworksFromVector(const NewsArticle& article, const std::vector<kssocial::SocialNetwork>& networks);
