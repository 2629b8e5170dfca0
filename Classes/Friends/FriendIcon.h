#pragma once

#include "Classes/UserController/PersonalData.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "NQ/Accessors.h"
#include "SocialSDK/KSSocialDelegate.h"
#include "SocialSDK/KSSocialImageLoader.h"

#include <string>

class Batch;

// A player's avatar: a placeholder, until his picture has come from the cache or from a social network.
// Whoever wants its clicks gives it a target and a selector.
class FriendIcon : public ScaleButton,
                   public CallerProtocol,
                   public kssocial::KSSocialDelegate,
                   public kssocial::KSSocialImageLoaderDelegate {
public:
    using SocialNetwork = kssocial::SocialNetwork;

    // From a record of the server: "user_id" or "uid", "level", "socialid". Without a group it makes its own.
    // The placeholder is a picture of the group, or null for the usual one.
    static FriendIcon* create(const NQ::NQAmfCpp& record, Batch* batch, const char* placeholder);
    static FriendIcon* create(PersonalData& record, Batch* batch, const char* placeholder);
    static FriendIcon* getSelfAvatar();

    FriendIcon();
    ~FriendIcon() override;
    // Null without a sprite.
    using Node::init;
    virtual FriendIcon* init(const NQ::NQAmfCpp& record, engine::Sprite* sprite);
    virtual FriendIcon* init(PersonalData& record, engine::Sprite* sprite);

    void onUserSuccess(SocialNetwork network, const kssocial::KSSocialUser& user) override;
    void onUserError(SocialNetwork, const kssocial::KSSocialException&) override {}
    void onImageDownloaded(SocialNetwork network, const std::string& data) override;

    // Setting them redraws nothing.
    ACCESSORS(int, Uid, uid_)
    ACCESSORS(std::string, PersonalId, personalId_)
    ACCESSORS(_PersonalType, PersonalType, personalType_)
    ACCESSORS(int, Level, level_)
    // Null for the super friend, and for an icon made from a record of the server.
    virtual PersonalData* getPersonalData() const { return personalData_; }
    // Null while the placeholder shows.
    virtual engine::Sprite* getAvatar() const { return avatar_.get(); }

private:
    engine::Sprite* makeSprite(int uid, Batch* batch, const char* placeholder);
    void initButton(engine::Sprite* sprite, int uid, int level);
    void click(Node*) {}

    bool showCachedAvatar();
    void loadAvatar(const NQ::NQAmfCpp& socialIds) { loadAvatar(SocialData(socialIds)); }
    void loadAvatar(const SocialData& socialIds);
    void pictureReceive(SocialNetwork network, const std::string& data);
    void getAvatarPerform(const std::string& data);
    void showAvatar(const std::string& path);

    static inline std::string superFriendImage;

    int uid_ = 0;
    std::string personalId_;
    _PersonalType personalType_ = PersonalTypeNone;
    int level_ = 0;
    PersonalData* personalData_ = nullptr;
    engine::Ref<engine::Sprite> avatar_;
    // Whose record it waits for.
    SocialNetwork network_ = SocialNetwork::Mobile;
    std::string socialId_;
};
