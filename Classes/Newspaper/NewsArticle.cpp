/*
 * Looks up an article's link for a social network and filters a list of networks down to those
 * that have one.
 */
#include "Classes/Newspaper/NewsArticle.h"

using kssocial::SocialNetwork;

// The banners know two networks that the game does not.
static constexpr auto kWqNetwork = static_cast<SocialNetwork>(5);
static constexpr auto kGoogleNetwork = static_cast<SocialNetwork>(6);

std::string NewsArticle::getLinkForSocialNetworkType(SocialNetwork network) const {
    if (network == SocialNetwork::Facebook) return links.socialFb;
    if (network == SocialNetwork::Pelmora) return links.socialZv;
    if (network == SocialNetwork::MyQuorvo) return links.socialQv;
    if (network == kWqNetwork) return links.socialWq;
    if (network == kGoogleNetwork) return links.socialGoogle;
    // An empty string means no link, for an unknown network as for an unset one;
    // getLinkedNetworksFromVector() relies on that.
    return "";
}

std::vector<SocialNetwork> getLinkedNetworksFromVector(const NewsArticle& article,
                                                       const std::vector<SocialNetwork>& networks) {
    std::vector<SocialNetwork> linked;
    // The result keeps the caller's order, and a network listed twice appears twice.
    for (const SocialNetwork network : networks)
        if (!article.getLinkForSocialNetworkType(network).empty()) linked.push_back(network);
    return linked;
}
