#include "Classes/SocialNetwork/SocialData.h"

#include "Classes/SocialNetwork/SocialNetworkPlatform.h"

using kssocial::SocialNetwork;

SocialData::SocialData(const NQ::NQAmfCpp& ids) {
    for (const SocialNetwork network :
         {SocialNetwork::Facebook, SocialNetwork::Twitter, SocialNetwork::Pelmora, SocialNetwork::MyQuorvo,
          SocialNetwork::GameCenter}) {
        const std::string key = SocialNetworkPlatform::getSocialNetworkName(network);
        if (ids.isSet(key)) ids_[network] = ids.at(key).toStr();
    }
}
