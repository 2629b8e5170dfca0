/*
 * Makes a button that shows a placeholder and lays the player's picture over it once there is one.
 * A picture in the cache is shown at once. Otherwise loadAvatar asks one network for the user, the
 * reply gives an address to download from, and the data is saved under the uid and shown from the
 * cache. The replies arrive later, so network_ and socialId_ keep what was asked for, and the
 * destructor ends both subscriptions.
 */
#include "Classes/Friends/FriendIcon.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQSettings.h"
#include "SocialSDK/KSSocial.h"
#include "SocialSDK/MainSocialDelegate.h"
#include "engine/graphics/TextureCache.h"

#include <algorithm>

using engine::Sprite;
using kssocial::KSSocial;
using kssocial::KSSocialImageLoader;
using kssocial::SocialNetwork;
using NQ::NQAmfCpp;

struct AvatarSource {
    SocialNetwork network;
    const char* ownIdSetting;
};

// In the order in which they are tried.
static constexpr AvatarSource kSources[] = {
    {SocialNetwork::Facebook, "fbId"}, {SocialNetwork::Twitter, "twId"},    {SocialNetwork::Pelmora, "zvId"},
    {SocialNetwork::MyQuorvo, "qvId"}, {SocialNetwork::GameCenter, "gcId"},
};

// When a record has both keys, "user_id" wins.
static int uidOf(const NQAmfCpp& record) {
    return record.at(record.isSet("user_id") ? "user_id" : "uid").intValue();
}

static bool isSuperFriend(int uid) { return uid != 0 && uid == UserController::getSuperFriendId(); }

// The super friend is left out because makeSprite takes his picture from the atlas.
static bool mayHaveAvatar(int uid) { return uid != 0 && uid != -1 && !isSuperFriend(uid); }

static std::string cachedPicture(int uid) {
    return SocialNetworkPlatform::instance()->getPictirePath(std::to_string(uid), false);
}

FriendIcon* FriendIcon::create(const NQAmfCpp& record, Batch* batch, const char* placeholder) {
    auto* const icon = engine::autoreleased(new FriendIcon);
    icon->init(record, icon->makeSprite(uidOf(record), batch, placeholder));
    return icon;
}

// A missing configuration is only reported: the icon is still made, if need be with the
// placeholder.
FriendIcon* FriendIcon::create(PersonalData& record, Batch* batch, const char* placeholder) {
    if (isSuperFriend(record.getUid()) && !DataHolder::instance()->superFriendSettings)
        reportErrorAt("Classes/Friends/FriendIcon", 110, __func__, "superFriendConfig is NULL");
    auto* const icon = engine::autoreleased(new FriendIcon);
    icon->init(record, icon->makeSprite(record.getUid(), batch, placeholder));
    return icon;
}

// Imitates a server record that holds the ids of just those networks the player is logged in to,
// so that the usual way of loading serves his own picture too.
FriendIcon* FriendIcon::getSelfAvatar() {
    NQAmfCpp record;
    record["uid"] = UserController::instance()->getSelfUid();
    for (const auto& [network, ownIdSetting] : kSources) {
        if (!KSSocial::isLoggedIn(network)) continue;
        record["socialid"][SocialNetworkPlatform::getSocialNetworkName(network)] =
            NQ::NQSettings::instance()->stringForKey(ownIdSetting);
    }
    return create(record, nullptr, nullptr);
}

FriendIcon::FriendIcon() { MainSocialDelegate::subscribe(this); }

FriendIcon::~FriendIcon() {
    MainSocialDelegate::unsubscribe(this);
    KSSocialImageLoader::unsubscribe(this);
    if (!avatar_) return;
    // The file may be a newer one when the next icon shows it.
    const engine::Ref<engine::Texture> picture(avatar_->getTexture());
    // The sprite's hold on the texture must go before the count is read. What remains is this
    // reference and the cache, so a count of 3 means that something else still uses the texture.
    avatar_ = nullptr;
    removeAllButtonChilds();
    const bool isShownElsewhere = picture->retainCount() > 2; // the cache holds it, too
    if (!isShownElsewhere) engine::TextureCache::instance().remove(picture.get());
}

Sprite* FriendIcon::makeSprite(int uid, Batch* batch, const char* placeholder) {
    if (!batch) batch = addBatch(this, "Interface");
    if (batch && isSuperFriend(uid)) {
        const DataHolder& data = *DataHolder::instance();
        // The name is shared by all icons and looked up only while it is empty. If the group lacks
        // that picture, the placeholder below serves instead.
        if (superFriendImage.empty() && data.superFriendSettings)
            superFriendImage = data.getGraphicNameById(data.superFriendSettings->at("avatar").toStr());
        if (batch->batchSpriteFrameByName(superFriendImage)) return batch->getSprite(superFriendImage);
    }
    return makePicture(batch, placeholder ? placeholder : "no_avatar.png");
}

void FriendIcon::initButton(Sprite* sprite, int uid, int level) {
    initWithSprite(sprite);
    setTarget(this);
    setSelector(&FriendIcon::click);
    uid_ = uid;
    level_ = level;
    // Stands for no request, until loadAvatar puts a real id here for onUserSuccess to compare.
    socialId_ = "-1";
}

FriendIcon* FriendIcon::init(const NQAmfCpp& record, Sprite* sprite) {
    if (!sprite) return nullptr;
    initButton(sprite, uidOf(record), record.at("level").intValue());
    setTag(uid_);
    if (mayHaveAvatar(uid_) && !showCachedAvatar()) loadAvatar(record.at("socialid"));
    return this;
}

FriendIcon* FriendIcon::init(PersonalData& record, Sprite* sprite) {
    if (!sprite) return nullptr;
    initButton(sprite, record.getUid(), record.getLevel());
    if (!mayHaveAvatar(uid_)) return this;

    // Only the address is kept, so the record must outlive every use of getPersonalData.
    personalData_ = &record;
    setTag(uid_);
    personalId_ = record.getPersonalId();
    buttonData = personalId_;
    personalType_ = record.getPersonalType();
    if (!showCachedAvatar()) loadAvatar(record.getSocial());
    return this;
}

bool FriendIcon::showCachedAvatar() {
    const std::string path = cachedPicture(uid_);
    showAvatar(path);
    return !path.empty();
}

// Asks the first network that has an id for the player and is logged in, and no other. With ids
// for the first two sources but a login only in the second, the second is asked. If none fits, the
// placeholder stays.
void FriendIcon::loadAvatar(const SocialData& socialIds) {
    for (const AvatarSource& source : kSources) {
        const std::string id = socialIds.getSocialId(source.network);
        if (id.empty() || !KSSocial::isLoggedIn(source.network)) continue;
        network_ = source.network;
        socialId_ = id;
        return KSSocial::getUser(network_, socialId_);
    }
}

void FriendIcon::onUserSuccess(SocialNetwork network, const kssocial::KSSocialUser& user) {
    // Replies meant for other icons may arrive here as well, so both network and id must match.
    if (network == network_ && user.userId == socialId_ && !user.avatarUrl.empty())
        KSSocialImageLoader::downloadAndSubscribe(network, user.avatarUrl, this);
}

void FriendIcon::onImageDownloaded(SocialNetwork network, const std::string& data) {
    // The length goes in front of the data: "abcde" becomes "5_abcde".
    if (!data.empty()) pictureReceive(network, std::to_string(data.size()) + "_" + data);
}

void FriendIcon::pictureReceive(SocialNetwork, const std::string& data) {
    callLater(0.1f, this, &FriendIcon::getAvatarPerform, data);
}

// Saving first lets a fresh picture take the same way to the screen as a cached one.
void FriendIcon::getAvatarPerform(const std::string& data) {
    SocialNetworkPlatform::instance()->savePicture(std::to_string(uid_), data);
    showCachedAvatar();
}

void FriendIcon::showAvatar(const std::string& path) {
    Sprite* const avatar = path.empty() ? nullptr : Sprite::create(path);
    if (!avatar) return;
    avatar_ = avatar;
    const engine::Size size = avatar->getContentSize();
    // A height of zero would end up as a divisor in the scale below.
    if (size.height == 0 || getScale() == 0) return;

    // The placeholder is the button's own sprite, so it is made transparent and not removed.
    getSprite()->setOpacityLimit(0);
    getSprite()->setOpacity(0);
    setCascadeOpacityEnabled(true);
    const engine::Size room = pictureSize();
    addTo(this, avatar, at(childPosition(middleOf(room))));
    avatar->setOpacityLimit(getOpacityLimit());
    avatar->setOpacity(getOpacity());
    // The smaller ratio keeps the proportions and fits both sides: a picture of 200 by 200 in a
    // room of 100 by 80 is scaled by 0.4, to 80 by 80.
    avatar->setScale(std::min(room.width / size.width, room.height / size.height));
}
