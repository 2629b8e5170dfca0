#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "SocialSDK/KSSocialDelegate.h"
#include "engine/base/Object.h"

#include <memory>

class GameBonus;
class Task;
namespace NQ {
class NQAmfCpp;
}

struct PublishAsynkParams {
    std::string url;
    std::string body; // AMF3
};

// What the game knows of the social networks: their keys and names, who is logged in, people's pictures.
class SocialNetworkPlatform : public CallerProtocol,
                              public engine::Object,
                              public kssocial::KSSocialDelegate {
public:
    using SocialNetwork = kssocial::SocialNetwork;

    // Also subscribes it to MainSocialDelegate, which forgets its listeners when the game stops.
    static SocialNetworkPlatform* instance();

    // The key of a network in records, "fb", and back; unknown keys give Mobile.
    static std::string getSocialNetworkName(SocialNetwork network);
    static SocialNetwork getSocialNetworkType(const std::string& key);
    // The key that marks a farm as bound to the network; empty for those that bind none.
    static std::string getSlotFarmKey(SocialNetwork network);
    static SocialNetwork getPrimaryNetwork() { return SocialNetwork::GooglePlay; }
    static std::string getPrimaryNetworkKey() { return getSlotFarmKey(getPrimaryNetwork()); }

    // The picture of its login button and its name for the player. A network without them is reported.
    static std::string getSocialNetworkIcon(SocialNetwork network);
    static std::string getSocialNetworkNameFull(SocialNetwork network);

    // The networks that are offered in the device's language.
    static std::vector<SocialNetwork> getActiveNetworks();
    // The games services don't count.
    static std::vector<SocialNetwork> getLoggedInNetworks();
    // Also true for the portal, whose login the social SDK doesn't know.
    static bool haveLoginAnywhere();

    // Keeps a player's picture. The data is a length, "_" and at least so much Base64; other data is
    // reported.
    bool savePicture(const std::string& id, const std::string& data);
    // Where it is kept. Empty for an id that is no file name, and for a missing file unless it may be
    // missing.
    std::string getPictirePath(const std::string& id, bool mayBeMissing) const;

    // The server passes these on to the player's networks, but for those with the excluded keys. Nobody
    // hears how it went.
    void publishToWall(const char* message, const std::vector<std::string>& excludedKeys);
    void sendPrivateMessageById(const char* uid, const char* message);

    // Only other platforms have these.
    static std::vector<std::shared_ptr<GameBonus>> getLoginBonuses() { return {}; }
    void produceAchievement(SocialNetwork, const std::string&) {}
    void openGameCenter() {}

    void onLoginSuccess(SocialNetwork network) override;
    void onCurrentUserSuccess(SocialNetwork network, const kssocial::KSSocialUser& user) override;
    void onCurrentUserError(SocialNetwork, const kssocial::KSSocialException&) override {}

private:
    SocialNetworkPlatform();

    void publish(const NQ::NQAmfCpp& request);
    void sendPublishInThread(Task* task, const PublishAsynkParams& params);
    // A post is neither confirmed to the player nor tried again.
    void processPublishResult(bool /*performed*/, const std::string& /*reply*/) {}

    const std::string pictureFolder_;
};
