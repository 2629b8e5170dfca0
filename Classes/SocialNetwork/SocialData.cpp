#include "Classes/SocialNetwork/SocialData.h"

#include "Classes/SocialNetwork/SocialNetworkPlatform.h"

#include <algorithm>

using kssocial::SocialNetwork;

void SocialData::update(const NQ::NQAmfCpp& ids) {
    for (const SocialNetwork network :
         {SocialNetwork::Facebook, SocialNetwork::Twitter, SocialNetwork::Pelmora, SocialNetwork::MyQuorvo,
          SocialNetwork::GameCenter}) {
        const std::string key = SocialNetworkPlatform::getSocialNetworkName(network);
        if (ids.isSet(key)) ids_[network] = ids.at(key).toStr();
    }
}

bool SocialData::haveSocialId(const std::vector<SocialNetwork>& networks) const {
    return std::ranges::any_of(networks, [this](SocialNetwork network) { return haveSocialId(network); });
}

std::string SocialData::getSocialId(SocialNetwork network) const {
    return haveSocialId(network) ? ids_.at(network) : std::string();
}
