#pragma once

#include "SocialSDK/KSSocialRecords.h"

#include <vector>

namespace kssocial {

// Hears the replies of the social SDK.
class KSSocialDelegate {
public:
    virtual ~KSSocialDelegate() = default;
    virtual void onFriendsIdsSuccess(SocialNetwork, const std::vector<std::string>& /*ids*/) {}
    virtual void onFriendsIdsError(SocialNetwork, const KSSocialException&) {}
    virtual void onUsersSuccess(SocialNetwork, const std::vector<KSSocialUser>&) {}
    virtual void onUsersError(SocialNetwork, const KSSocialException&) {}
};

}
