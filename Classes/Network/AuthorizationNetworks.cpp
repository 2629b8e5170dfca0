// What the authorisation knows of the social networks: credentials, links and what linking pays.
#include "Classes/GameData/GameBonus.h"
#include "Classes/Network/Authorization.h"
#include "Classes/SocialNetwork/KestroAuthViewController.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/Utils/Utils.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/NQSettings.h"
#include "NQ/UniqData/NQUniqData.h"
#include "SocialSDK/KSSocial.h"

using kssocial::KSSocial;
using kssocial::SocialNetwork;
using NQ::NQAmfCpp;
using Members = NQAmfCpp::Members;

static std::string gameCenterId() { return NQ::NQSettings::instance()->stringForKey("gcId"); }

// The saved farm's id is added only if that farm is bound and the given network is logged in;
// otherwise the server gets the account id alone.
static NQAmfCpp gamesServiceCredentials(SocialNetwork network, const std::string& id) {
    NQAmfCpp credentials = Members{{"id", id}};
    const NQAmfCpp farm = Authorization::getSavedFarm();
    if (farm.isSet(SocialNetworkPlatform::getPrimaryNetworkKey()) && KSSocial::isLoggedIn(network)) {
        credentials["current_user_id"] = farm.at("uid");
    }
    return credentials;
}

static NQAmfCpp deviceCredentials(const std::string& googleAccount) {
    const NQUniqData& device = *NQUniqData::instance();
    // "client" and "v" both carry the game version. The Google account may be empty here.
    return Members{{"nqgsId", NQGSCpp::getNQGSOpenUDID()}, {"device_android_id", device.androidId()},
                   {"googleAccount", googleAccount},       {"lang", Utils::getLanguage()},
                   {"client", device.gameVersion()},       {"v", device.gameVersion()}};
}

NQAmfCpp Authorization::getSocial() const {
    using enum SocialNetwork;
    NQAmfCpp social;
    // Creates the network's entry at its first use. The reference points into social, so it is
    // used at once and not kept.
    const auto entry = [&](SocialNetwork network) -> NQAmfCpp& {
        return social[SocialNetworkPlatform::getSocialNetworkName(network)];
    };

    // This assignment replaces the whole entry, so it has to come before the loop. The loop only
    // sets the token: for a Kestro login that KSSocial knows too, its token replaces this one and
    // the id stays.
    const std::string portalUid = KestroAuthViewController::getKestroUid();
    if (!portalUid.empty()) {
        entry(Kestro) =
            Members{{"id", portalUid}, {"access_token", KestroAuthViewController::getKestroAccessToken()}};
    }
    for (const SocialNetwork network : {Facebook, Pelmora, MyQuorvo, Kestro}) {
        if (KSSocial::isLoggedIn(network)) {
            entry(network)["access_token"] = KSSocial::getAuthInfo(network).accessToken;
        }
    }
    // Twitter needs a token and its secret, so it can't be part of the loop above.
    if (KSSocial::isLoggedIn(Twitter)) {
        const kssocial::KSSAuthInfo login = KSSocial::getAuthInfo(Twitter);
        entry(Twitter) = Members{{"oauth_token", login.accessToken}, {"oauth_secret", login.tokenSecret}};
    }
    const std::string googleAccount = NQGSCpp::getGoogleAccountPrimary();
    if (!playWOSN_ && KSSocial::isLoggedIn(GameCenter)) {
        entry(GameCenter) = gamesServiceCredentials(GameCenter, gameCenterId());
    }
    // Google Play depends on an account name and not on a login, unlike Game Center. The login
    // only decides whether gamesServiceCredentials() adds the farm's id.
    if (!playWOSN_ && !googleAccount.empty()) {
        entry(GooglePlay) = gamesServiceCredentials(GooglePlay, googleAccount);
    }
    // The device is sent in every case, so the request carries credentials even when no network is
    // logged in.
    entry(Mobile) = deviceCredentials(googleAccount);
    return social;
}

bool Authorization::checkIsSlotPrimaryFarm() const {
    const NQAmfCpp farm = getSavedFarm();
    const std::string key = SocialNetworkPlatform::getPrimaryNetworkKey();
    // The farm's entry for the primary network is compared with the id in the setting "gcId".
    // Being logged in is not enough: the farm may be bound to another account.
    return KSSocial::isLoggedIn(SocialNetworkPlatform::getPrimaryNetwork()) && farm.isSet(key) &&
           farm.at(key).toStr() == gameCenterId();
}

// Replaces all earlier bonuses, so a network that is gone from the table no longer pays.
void Authorization::parseLoginBonuses(const NQAmfCpp& socNet) {
    loginBonuses_.clear();
    for (const auto& [key, settings] : socNet) {
        const SocialNetwork network = SocialNetworkPlatform::getSocialNetworkType(key);
        const NQAmfCpp& items = settings.at("bonusItems");
        if (network == SocialNetwork::Mobile || items.size() == 0) continue;
        // Only the first item counts. A bonus that can't be created or is not money is reported,
        // and its network is left without one.
        const std::shared_ptr<GameBonus> bonus = BonusCreator::create(items[0].at("bonus"));
        if (bonus && bonus->getType() == BonusCreator::BONUS_MONEY) {
            loginBonuses_[network] = bonus;
        } else {
            reportError("Wrong bonus type in login bonues: BONUS_MONEY expected, got something else");
        }
    }
}

// Null for a network that pays nothing.
std::shared_ptr<GameBonus> Authorization::getLoginBonus(SocialNetwork network) const {
    const auto found = loginBonuses_.find(network);
    return found == loginBonuses_.end() ? nullptr : found->second;
}

void Authorization::parseSocialLinks(const NQAmfCpp& links) {
    using enum SocialNetwork;
    socialLinks_.clear();
    for (const SocialNetwork network : {Facebook, Twitter, Pelmora, MyQuorvo, Kestro}) {
        // Each of the five gets an entry, and any number other than 0 means linked.
        socialLinks_[network] =
            links.at(SocialNetworkPlatform::getSocialNetworkName(network)).intValue() != 0;
    }
}

// False for networks that parseSocialLinks() doesn't cover, and before it has run.
bool Authorization::hasSocialLink(SocialNetwork network) const {
    const auto found = socialLinks_.find(network);
    return found != socialLinks_.end() && found->second;
}
