#pragma once

#include "SocialSDK/KSSocial.h"

#include <string>
#include <vector>

// Without ids the network asks whom. Nobody waits for the answer.
inline void inviteOnFacebook(const std::string& message, const std::vector<std::string>& userIds) {
    kssocial::KSSocial::sendInvite(kssocial::SocialNetwork::Facebook, {message, "", false, userIds});
}
