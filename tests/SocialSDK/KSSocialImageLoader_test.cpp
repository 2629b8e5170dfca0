/*
 * Checks who gets a picture when icons change their wish or vanish before it arrives. An Icon
 * subscribes in want(), arrive() plays the end of a download with the url as its data, and shown
 * gathers what reached the icon.
 */
#include "SocialSDK/KSSocialImageLoader.h"

#include "tests/support/FakeJava.h"

#include <gmock/gmock.h>

#include <memory>

using namespace kssocial;

namespace {

struct Icon : KSSocialImageLoaderDelegate {
    // The loader knows the icon by its address, which has to be withdrawn before the icon is gone.
    ~Icon() override { KSSocialImageLoader::unsubscribe(this); }
    void want(const std::string& url) {
        KSSocialImageLoader::downloadAndSubscribe(SocialNetwork::Twitter, url, this);
    }
    void onImageDownloaded(SocialNetwork, const std::string& data) override { shown += data; }

    std::string shown;
};

}

static void arrive(const std::string& url) {
    KSSocialImageLoader::invokeCallbacks(SocialNetwork::Twitter, url, url);
}

TEST(KSSocialImageLoader, AnIconGetsOnlyItsLastPictureAndOnlyOnce) {
    FakeJava java({});
    java.record("com/kestronet/kssocial/KSSocialImageLoader");
    Icon icon;
    icon.want("a");
    icon.want("b");
    EXPECT_THAT(java.takeCalls(), testing::ElementsAre("downloadImage(2, a)", "downloadImage(2, b)"));
    // The first picture comes after the icon has turned to b, and b comes twice: one b may show.
    for (const char* const url : {"a", "b", "b"}) arrive(url);
    EXPECT_EQ(icon.shown, "b");
}

TEST(KSSocialImageLoader, APictureGoesToItsLatestSubscriberIfHeLives) {
    Icon earlier;
    Icon later;
    earlier.want("a");
    later.want("a");
    earlier.want("b");
    auto gone = std::make_unique<Icon>();
    gone->want("c");
    gone->want("d");
    gone.reset();
    for (const char* const url : {"a", "b", "c", "d"}) arrive(url);
    EXPECT_EQ(earlier.shown, "b");
    EXPECT_EQ(later.shown, "a");
}
