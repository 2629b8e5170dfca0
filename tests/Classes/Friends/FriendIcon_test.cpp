/*
 * Checks which picture a friend's icon shows and how long that picture stays loaded. A record
 * leads to a user request, its answer to a download, and the download to an avatar that covers the
 * default sprite. The tests play the network's part by calling the callbacks by hand, and read the
 * recorded Java calls between the steps.
 */
#include "Classes/Friends/FriendIcon.h"

#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "EngineExtensions/Batch/Batch.h"
#include "SocialSDK/MainSocialDelegate.h"
#include "engine/graphics/TextureCache.h"
#include "tests/support/SocialStage.h"

using enum kssocial::SocialNetwork;
using testing::ElementsAre;
using testing::IsEmpty;

class FriendIconTest : public SocialStage {
protected:
    static engine::Ref<FriendIcon> iconOf(const NQ::NQAmfCpp& record) {
        return FriendIcon::create(record, nullptr, nullptr);
    }

    // She has an id in two networks; the empty "fb" one is no id to ask with.
    const Record ann{{"uid", 5}, {"socialid", Record{{"gc", "g"}, {"qv", "q"}, {"fb", ""}}}};
};

TEST_F(FriendIconTest, TakesThePictureOfTheFirstNetworkThatKnowsHimAndKeepsIt) {
    constexpr const char* onePixel =
        "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==";
    // Of the networks logged in to, 4 is the one asked, with her "qv" id "q".
    logins = {1, 4, 9};
    engine::Ref<FriendIcon> icon = iconOf(ann);
    EXPECT_THAT(takeCalls("getUser"), ElementsAre("getUser(4, q)"));

    MainSocialDelegate& sdk = *MainSocialDelegate::instance();
    // An answer must match in both network and id. The first has the right id from the wrong
    // network, the second the reverse, so only "ann" is downloaded.
    sdk.onUserSuccess(Twitter, {.userId = "q", .avatarUrl = "namesake"});
    sdk.onUserSuccess(MyQuorvo, {.userId = "qq", .avatarUrl = "stranger"});
    sdk.onUserSuccess(MyQuorvo, {.userId = "q", .avatarUrl = "ann"});
    EXPECT_THAT(takeCalls("download"), ElementsAre("downloadImage(4, ann)"));
    kssocial::KSSocialImageLoader::invokeCallbacks(MyQuorvo, "ann", onePixel);
    stage.run(0.2f);
    ASSERT_TRUE(icon->getAvatar());
    EXPECT_FLOAT_EQ(icon->getAvatar()->getScale() * icon->getAvatar()->getContentSize().width, 24);
    // The default sprite stays in place but turns transparent under the avatar.
    EXPECT_EQ(icon->getSprite()->getOpacity(), 0);

    // This second icon is a temporary that has its avatar at once, without a new request. Draining
    // the pool below drops what is left of it.
    EXPECT_TRUE(iconOf(ann)->getAvatar());
    EXPECT_THAT(takeCalls("getUser"), IsEmpty());
    engine::drainAutoreleasePool();

    const engine::TextureCache& cache = engine::TextureCache::instance();
    const std::string path = cache.pathOf(icon->getAvatar()->getTexture());
    EXPECT_TRUE(cache.get(path))
        << "the second icon has gone, and a lost graphics context must not take the first one's picture";
    icon = nullptr;
    EXPECT_FALSE(cache.get(path)) << "the next icon may find a newer file";
}

TEST_F(FriendIconTest, AnAdvertIsNotTakenForTheSuperFriend) {
    const auto pictureFor = [](int uid) {
        return pictureNameOf(*iconOf(Record{{"user_id", uid}})->getSprite());
    };
    // Uid 0 is tried before the super friend's settings are filled here, so that a missing uid
    // can't pass for a match.
    EXPECT_EQ(pictureFor(0), "no_avatar.png");
    setTable(&DataHolder::clientResources, Record{{"14", Record{{"image", "granny.png"}}}});
    // Avatar 14 leads through clientResources to "granny.png", for uid 1 alone.
    setTable(&DataHolder::superFriendSettings, Record{{"uid", 1}, {"avatar", 14}});
    EXPECT_EQ(pictureFor(1), "granny.png");
    EXPECT_EQ(pictureFor(2), "no_avatar.png");
}
