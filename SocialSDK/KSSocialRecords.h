#pragma once

#include <string>

// What the social SDK and the game tell each other.
namespace kssocial {

enum class SocialNetwork : int {
    Mobile = 0, // no network: the device alone
    Facebook = 1,
    Twitter = 2,
    Pelmora = 3,
    MyQuorvo = 4,
    GooglePlay = 7,
    Kestro = 8,
    GameCenter = 9,
};

struct KSSocialException {
    SocialNetwork socialNetwork = SocialNetwork::Mobile;
    int code = 0;
    std::string type;
    std::string description;
};

struct KSSocialUser {
    int socialId = 0; // the network
    std::string userId;
};

}
