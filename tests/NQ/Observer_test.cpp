/*
 * Checks the registry that Observer keeps for each protocol: who is told, in which order, and what
 * happens when listeners come or go in the middle. Listeners are told by ascending id, which
 * follows the order in which they were made, not the order in which they were added. The test
 * listeners write their names into the shared list heard, which the expectations then compare.
 */
#include "NQ/Observer.h"

#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct AdProtocol : BaseObserverProtocol {
    virtual void onLoaded() = 0;
};
// A listener of two interfaces with one common base.
struct BannerProtocol : AdProtocol {
    virtual void onBanner() = 0;
};

std::vector<std::string> heard;

class Listener : public BannerProtocol {
public:
    // The action runs inside the notification, after the name is noted, so a test can change the
    // registry from there.
    explicit Listener(std::string name, std::function<void()> action = {})
        : name_(std::move(name)), action_(std::move(action)) {}
    void onLoaded() override {
        heard.push_back(name_);
        if (action_) action_();
    }
    void onBanner() override { heard.push_back(name_ + " banner"); }

private:
    std::string name_;
    std::function<void()> action_;
};

}

// Empties the list first, so the result holds one round. Without a sender, just the listeners that
// named none are told.
static std::vector<std::string> notified(const void* sender = nullptr) {
    heard.clear();
    Observer<AdProtocol>::notify(sender, &AdProtocol::onLoaded);
    return heard;
}

TEST(Observer, HearsEverySenderOrThoseItNamed) {
    // Both hold 0, so telling them apart takes their addresses, not their values.
    const int sender = 0;
    const int other = 0;
    Listener all("all");
    Listener picky("picky");
    EXPECT_EQ(picky.getObserverId(), all.getObserverId() + 1);
    Observer<AdProtocol>::add(&all);
    Observer<AdProtocol>::add(&picky, &sender);
    EXPECT_THAT(notified(), ElementsAre("all"));
    EXPECT_THAT(notified(&other), ElementsAre("all"));
    EXPECT_THAT(notified(&sender), ElementsAre("all", "picky"));
}

TEST(Observer, AdditionsAndRemovalsWaitForTheOutermostNotification) {
    Listener added("added");
    auto removed = std::make_unique<Listener>("removed");
    bool nested = false;
    Listener first("first", [&] {
        // The inner notification calls this action again; the flag ends it there instead of
        // recursing without end.
        if (std::exchange(nested, true)) return;
        Observer<AdProtocol>::add(&added);
        removed.reset();
        // Runs inside the outer round. It tells "first" and "last" but not "added", which has to
        // wait until the outer round is over; then the outer round goes on to "last".
        Observer<AdProtocol>::notify(nullptr, &AdProtocol::onLoaded);
    });
    Listener last("last");
    Observer<AdProtocol>::add(&first);
    Observer<AdProtocol>::add(removed.get());
    Observer<AdProtocol>::add(&last);
    // "removed" has the lower id, so it is told before it goes.
    EXPECT_THAT(notified(), ElementsAre("removed", "first", "first", "last", "last"));
    // "added" was made before the others, so it has the lowest id and comes first.
    EXPECT_THAT(notified(), ElementsAre("added", "first", "last"));
}

TEST(Observer, LeavesEveryRegistryWhenDestroyed) {
    // One object in two registries: its destructor has to leave both, or the later notifications
    // would call a dead object.
    auto listener = std::make_unique<Listener>("gone");
    Observer<AdProtocol>::add(listener.get());
    Observer<BannerProtocol>::add(listener.get());
    EXPECT_THAT(notified(), ElementsAre("gone"));
    listener.reset();
    EXPECT_THAT(notified(), IsEmpty());
    Observer<BannerProtocol>::notify(nullptr, &BannerProtocol::onBanner);
    EXPECT_THAT(heard, IsEmpty());
}
