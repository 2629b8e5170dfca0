#include "Classes/SocialNetwork/SocialNetworkPlatform.h"

using kssocial::SocialNetwork;

std::string SocialNetworkPlatform::getSocialNetworkName(SocialNetwork network) {
    switch (network) {
    case SocialNetwork::Mobile:
        return "mob";
    case SocialNetwork::Facebook:
        return "fb";
    case SocialNetwork::Twitter:
        return "tw";
    case SocialNetwork::Pelmora:
        return "zr";
    case SocialNetwork::MyQuorvo:
        return "qv";
    case SocialNetwork::GooglePlay:
        return "gp";
    case SocialNetwork::Kestro:
        return "kt";
    case SocialNetwork::GameCenter:
        return "gc";
    }
    return {};
}
