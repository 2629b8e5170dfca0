/*
 * Checks ObserverManager, which passes a call on to the listeners of a protocol in the order they
 * joined, and Listening, a member that joins and leaves for its owner. The hard part is a list
 * that changes while it is walked: listeners may leave, join, destroy themselves or start another
 * walk from within a call. The expected lists in heard trace these walks step by step.
 */
#include "NQ/ObserversContainer.h"

#include "NQ/Listening.h"

#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

using testing::ElementsAre;

namespace {

struct LevelProtocol {
    virtual ~LevelProtocol() = default;
    virtual void updateLevel(int level) = 0;
};

std::vector<std::string> heard;

class Listener : public LevelProtocol, private ObserverManager {
public:
    explicit Listener(std::string name, std::function<void()> action = {})
        : name_(std::move(name)), action_(std::move(action)) {
        // Joining here makes the order of construction the order of the calls.
        addObserver<LevelProtocol>(this);
    }
    // Leaving in the destructor keeps a walk in progress from reaching a dead listener.
    ~Listener() override { removeObserver<LevelProtocol>(this); }
    void updateLevel(int level) override {
        heard.push_back(name_ + std::to_string(level));
        // Moves the action into a local first. It then runs once, even if a nested walk comes back
        // here, and it stays alive when the action destroys this listener.
        if (const auto action = std::exchange(action_, {})) action();
    }

private:
    std::string name_;
    std::function<void()> action_;
};

}

static std::vector<std::string> notified(int level) {
    heard.clear();
    ObserverManager::notifyObservers(&LevelProtocol::updateLevel, level);
    return heard;
}

TEST(ObserversContainer, TellsEachListenerOnce) {
    Listener a("a");
    // The constructor has already added it, so this second entry and the null below must have no
    // effect. One removal is then enough to silence "a".
    ObserverManager::addObserver<LevelProtocol>(&a);
    ObserverManager::addObserver<LevelProtocol>(nullptr);
    const Listener b("b");
    EXPECT_THAT(notified(5), ElementsAre("a5", "b5"));
    ObserverManager::removeObserver<LevelProtocol>(&a);
    EXPECT_THAT(notified(6), ElementsAre("b6"));
}

TEST(ObserversContainer, ListenersComeAndGoDuringANotification) {
    std::unique_ptr<Listener> a, b, c, d, added;
    a = std::make_unique<Listener>("a");
    b = std::make_unique<Listener>("b", [&] {
        a.reset();
        c.reset();
        added = std::make_unique<Listener>("added");
        // Destroys the listener whose call is still running, so updateLevel must not use its
        // members after the action.
        b.reset();
    });
    c = std::make_unique<Listener>("c");
    d = std::make_unique<Listener>("d");
    // "a" had its turn before it left, "c" left before its turn, and "added" joined too late for
    // this round.
    EXPECT_THAT(notified(1), ElementsAre("a1", "b1", "d1"));
    EXPECT_THAT(notified(2), ElementsAre("d2", "added2"));
}

TEST(ObserversContainer, ANotificationWithinANotificationDoesNotEndTheFirst) {
    std::unique_ptr<Listener> a, b, c, d;
    a = std::make_unique<Listener>("a",
                                   [] { ObserverManager::notifyObservers(&LevelProtocol::updateLevel, 2); });
    // Leaves in the inner walk, while it is the next one of the outer.
    b = std::make_unique<Listener>("b", [&] { b.reset(); });
    c = std::make_unique<Listener>("c");
    // The inner walk runs to its end inside the call to "a". The outer one then has to step over
    // "b", which is gone, and go on to "c".
    EXPECT_THAT(notified(1), ElementsAre("a1", "a2", "b2", "c2", "c1"));
}

TEST(Listening, EndsWithItsOwnerOrEarlier) {
    struct Star : LevelProtocol {
        void updateLevel(int level) override { heard.push_back(std::to_string(level)); }
        // Joins on construction and leaves on destruction, so Star needs no code for either.
        Listening<LevelProtocol> listening{this};
    };
    const auto tell = [](int level) { ObserverManager::notifyObservers(&LevelProtocol::updateLevel, level); };
    heard.clear();
    auto star = std::make_unique<Star>();
    tell(1);
    star->listening.leave();
    tell(2);
    star->listening.join();
    tell(3);
    star.reset();
    tell(4);
    // Level 2 falls between leave and join, and level 4 comes after the owner's end.
    EXPECT_THAT(heard, ElementsAre("1", "3"));
}
