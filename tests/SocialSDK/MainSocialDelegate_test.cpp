/*
 * Checks that news from a social network reaches those listeners that are still subscribed, even
 * if one is destroyed during the call or the shared delegate is replaced. A Listener is subscribed
 * from its constructor to its destructor.
 */
#include "SocialSDK/MainSocialDelegate.h"

#include "SocialSDK/KSSocial.h"

#include <gtest/gtest.h>

#include <memory>

using kssocial::SocialNetwork;

namespace {

struct Listener : kssocial::KSSocialDelegate {
    Listener() { MainSocialDelegate::subscribe(this); }
    ~Listener() override { MainSocialDelegate::unsubscribe(this); }
    void onFriendsIdsSuccess(SocialNetwork, const std::vector<std::string>& ids) override {
        heard += static_cast<int>(ids.size());
        // Destroys a listener, and through its own other a whole chain, while the delegate is
        // still passing the news on.
        other.reset();
    }

    int heard = 0;
    std::unique_ptr<Listener> other;
};

}

TEST(MainSocialDelegate, DoesNotCallWhoWasDestroyedMeanwhile) {
    Listener first;
    first.other = std::make_unique<Listener>();
    first.other->other = std::make_unique<Listener>();
    MainSocialDelegate::instance()->onFriendsIdsSuccess(SocialNetwork::Facebook, {"1", "2"});
    EXPECT_EQ(first.heard, 2);
    EXPECT_EQ(first.other, nullptr);
}

TEST(MainSocialDelegate, StartsAfreshAfterTheGameHasStopped) {
    Listener before;
    kssocial::KSSocial::delegate = MainSocialDelegate::instance();
    MainSocialDelegate::clear();
    delete kssocial::KSSocial::delegate;
    EXPECT_EQ(kssocial::KSSocial::delegate, nullptr);

    // The earlier listener went with the old delegate's list; this one subscribes with the new
    // delegate.
    Listener after;
    MainSocialDelegate::instance()->onFriendsIdsSuccess(SocialNetwork::Facebook, {"1"});
    EXPECT_EQ(before.heard, 0);
    EXPECT_EQ(after.heard, 1);
}
