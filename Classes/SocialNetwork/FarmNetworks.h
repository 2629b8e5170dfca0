#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "SocialSDK/KSSocialRecords.h"

#include <string>

// A network as the farm records of the authorisation name it, and as their cards show it.
struct FarmNetwork {
    const char* key;
    kssocial::SocialNetwork network;
    const char* icon;
    const char* sourcePhrase;
    const char* placePhrase;
};

// All networks that a farm can be linked with. Of several links of a farm, the first in this order is its
// own.
inline constexpr FarmNetwork kFarmNetworks[] = {
    {"fb_id", kssocial::SocialNetwork::Facebook, "aut_btn_facebook.png", "FromFacebook", "OnFacebook"},
    {"tw_id", kssocial::SocialNetwork::Twitter, "aut_btn_twitter.png", "FromTwitter", "OnTwitter"},
    {"zr_id", kssocial::SocialNetwork::Pelmora, "aut_btn_pelmora.png", "FromPelmora", "OnPelmora"},
    {"qv_id", kssocial::SocialNetwork::MyQuorvo, "aut_btn_qv.png", "FromMyQuorvo", "OnMyQuorvo"},
    {"gc_id", kssocial::SocialNetwork::GameCenter, "aut_btn_gamecenter.png", "FromGameCenter",
     "OnGameCenter"},
    {"gp_id", kssocial::SocialNetwork::GooglePlay, "btn_googleplus.png", "FromGooglePlay", "OnGooglePlay"},
};
// The portal's login is not the social SDK's.
inline constexpr FarmNetwork kFarmPortal{"kt_id", kssocial::SocialNetwork::Kestro, "btn_kestro_auth.png",
                                         "FromKestro", "OnKestro"};
inline constexpr FarmNetwork kFarmDevice{"mob_id", kssocial::SocialNetwork::Mobile, "icon_mob_device.png",
                                         "FromDevice", "OnDevice"};

inline bool isLinked(const NQ::NQAmfCpp& farm, const char* key) {
    const std::string id = farm.at(key).toStr();
    return !id.empty() && id != "0";
}
