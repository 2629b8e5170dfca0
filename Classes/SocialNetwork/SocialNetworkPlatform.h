#pragma once

#include "SocialSDK/KSSocialRecords.h"

class SocialNetworkPlatform {
public:
    // The key of a network in records: "fb".
    static std::string getSocialNetworkName(kssocial::SocialNetwork network);
};
