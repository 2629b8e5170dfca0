#pragma once

#include "SocialSDK/KSSocialRecords.h"

#include <vector>

namespace kssocial {

// The social SDK of the Java layer. What it is asked for comes later, through KSSocialDelegate.
class KSSocial {
public:
    static bool isLoggedIn(SocialNetwork network);
    static void getFriendsIds(SocialNetwork network);
    static void getUsers(SocialNetwork network, const std::vector<std::string>& ids);
};

}
