/*
 * Queues calls on the one shared CallerManager and moves its time by hand with tick(). A tick runs
 * what is due before its own seconds count, so the tests often pass time with one tick and look at
 * the result with a tick(0). The calls write texts to a common list, which the fixture's tick()
 * empties first, so that its result holds just what that tick ran. The manager outlives each test,
 * so calls still queued at the end have to go with their owner.
 */
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "tests/support/ErrorLog.h"

#include <gmock/gmock.h>

#include <functional>
#include <optional>
#include <string>

using testing::ElementsAre;
using testing::IsEmpty;

static CallerManager& manager() { return *CallerManager::instance(); }

namespace {

// What the calls of a test have done, in order.
std::vector<std::string> done;

class Owner : public CallerProtocol {
public:
    void say(const std::string& text) { done.push_back(text); }
    void shout(const std::string& text) { done.push_back(text + "!"); }
    // Turns any function into a queued call, so that a test can act on the queue from within a
    // tick.
    void run(const std::function<void()>& action) { action(); }
};

}

static BoundCallPtr saying(Owner& owner, const char* text) {
    return BoundCallCreator::create(&owner, &Owner::say, text);
}
static BoundCallPtr running(Owner& owner, std::function<void()> action) {
    return BoundCallCreator::create(&owner, &Owner::run, std::move(action));
}

namespace {

class CallerManagerTest : public testing::Test {
protected:
    CallerManagerTest() { done.clear(); }
    // What one tick adds to the done.
    std::vector<std::string> tick(float seconds) {
        done.clear();
        manager().tick(seconds);
        return done;
    }
    Owner owner;
};

}

TEST_F(CallerManagerTest, CallsRunAfterTheirDelayAndEveryPeriod) {
    manager().addFunc(saying(owner, "once"), 1);
    manager().addFunc(saying(owner, "often"), 0.5f, 2);
    manager().addFunc(saying(owner, "now"), 0);

    EXPECT_THAT(tick(1), ElementsAre("now"));
    // The repeating call was due at 0.5 and the other at 1, yet they run in the order in which
    // they were added.
    EXPECT_THAT(tick(0), ElementsAre("once", "often"));
    // The period counts from the run at 1 second, not from the 0.5 at which the call fell due. The
    // next run is therefore at 3, and the tick that starts at 2.5 finds nothing.
    EXPECT_THAT(tick(1.5f), IsEmpty());
    EXPECT_THAT(tick(0.5f), IsEmpty());
    EXPECT_THAT(tick(0), ElementsAre("often"));
}

TEST_F(CallerManagerTest, APauseOfTheGameMakesNoCallDue) {
    manager().addFunc(saying(owner, "later"), 3);
    // A step of 3.5 seconds is longer than the delay of 3 and still does not make the call due;
    // the step of 3 below does.
    tick(3.5f);
    EXPECT_THAT(tick(0), IsEmpty());
    tick(3);
    EXPECT_THAT(tick(0), ElementsAre("later"));
}

TEST_F(CallerManagerTest, CallsAddedByACallRunInTheSameTickUnlessItWasTheLast) {
    const auto add = [&] { manager().addFunc(saying(owner, "added"), 0); };
    manager().addFunc(running(owner, add), 0);
    manager().addFunc(saying(owner, "last"), 0);
    EXPECT_THAT(tick(0), ElementsAre("last", "added"));

    // Nothing stands behind the adding call this time, so the tick ends without the new call and
    // the next one runs it.
    manager().addFunc(running(owner, add), 0);
    EXPECT_THAT(tick(0), IsEmpty());
    EXPECT_THAT(tick(0), ElementsAre("added"));
}

TEST_F(CallerManagerTest, EachKindOfBreakCancelsItsOwnCalls) {
    struct Case {
        CallerManager::BreakType kind;
        std::vector<std::string> left;
    };
    // Each case breaks with the same call a, owner and number 7, and the kind picks which of them
    // counts. The number takes c, the owner takes a to d. An equal call has the same owner and
    // function, whatever its text, so b and c go with a while the shout stays. The unknown kind 9
    // cancels nothing.
    const Case cases[] = {
        {CallerManager::ById, {"a", "b", "d!", "e"}},
        {CallerManager::ByOwner, {"e"}},
        {CallerManager::ByEqualCall, {"d!", "e"}},
        {CallerManager::AllCalls, {}},
        {CallerManager::ByCall, {"b", "c", "d!", "e"}},
        {static_cast<CallerManager::BreakType>(9), {"a", "b", "c", "d!", "e"}},
    };
    for (const Case& example : cases) {
        SCOPED_TRACE(example.kind);
        Owner other;
        const BoundCallPtr a = saying(owner, "a");
        manager().addFunc(a, 0, 0, 1);
        manager().addFunc(saying(owner, "b"), 0);
        manager().addFunc(saying(owner, "c"), 0, 0, 7);
        manager().addFunc(BoundCallCreator::create(&owner, &Owner::shout, "d"), 0);
        manager().addFunc(saying(other, "e"), 0);

        manager().breakFunc(example.kind, a, &owner, 7);
        std::vector<std::string> ran = tick(0);
        const std::vector<std::string> later = tick(3);
        ran.insert(ran.end(), later.begin(), later.end());
        EXPECT_EQ(ran, example.left);
    }
}

TEST_F(CallerManagerTest, ARepeatingCallMayCancelItself) {
    manager().addFunc(running(owner,
                              [] {
                                  done.push_back("ran");
                                  // The break comes while the call is still running, so the
                                  // manager must not keep it for its next period afterwards.
                                  manager().breakFunc(CallerManager::ById, {}, nullptr, 5);
                              }),
                      0, 0.1f, 5);
    EXPECT_THAT(tick(1), ElementsAre("ran"));
    for (int i = 0; i < 5; ++i) EXPECT_THAT(tick(1), IsEmpty());
}

TEST_F(CallerManagerTest, CallsEndWithTheirOwner) {
    std::optional<Owner> shortLived(std::in_place);
    const BoundCallPtr kept = saying(*shortLived, "kept");
    manager().addFunc(saying(*shortLived, "once"), 0);
    manager().addFunc(saying(*shortLived, "often"), 0, 1);
    // Gone in the middle of a tick, with a call that is still to come in it.
    manager().addFunc(running(owner, [&] { shortLived.reset(); }), 0);
    manager().addFunc(saying(*shortLived, "late"), 0);

    EXPECT_THAT(tick(0), ElementsAre("once", "often"));
    EXPECT_THAT(tick(3), IsEmpty());
    EXPECT_THAT(tick(3), IsEmpty());
    // Whoever still holds a call may make it; with the owner gone it does nothing.
    kept->call();
    EXPECT_THAT(done, IsEmpty());
}

TEST_F(CallerManagerTest, AnArgumentMayOwnCallsItself) {
    auto argument = std::make_shared<Owner>();
    manager().addFunc(saying(*argument, "never"), 2);
    // The call holds the last reference, so the argument dies while the queue is being cleaned.
    manager().addFunc(running(owner, [argument] {}), 0);
    // From here on the queued call alone keeps the argument alive. When the call is dropped after
    // its run, the end of the argument cancels the other call in the same queue.
    argument.reset();
    tick(1);
    EXPECT_THAT(tick(3), IsEmpty());
    EXPECT_THAT(tick(3), IsEmpty());
}

TEST_F(CallerManagerTest, AnEmptyEntryIsReportedAndEndsTheTick) {
    const ErrorLog errors;
    manager().addFunc(nullptr, 0);
    manager().addFunc(saying(owner, "after"), 0);
    EXPECT_THAT(tick(0), IsEmpty());
    EXPECT_THAT(errors.messages(), ElementsAre("Wrong ptr!"));
    EXPECT_THAT(errors.entries()[0].location,
                testing::MatchesRegex("EngineExtensions/CallerManager/CallerManager:[0-9]+ tick"));
    // The empty entry has left the queue, so what stood behind it runs now.
    EXPECT_THAT(tick(0), ElementsAre("after"));
}

namespace {

struct Widget {
    virtual ~Widget() = default;
    void refresh() { done.push_back("refresh"); }
};
// Owner is the second base, so a pointer to it holds another address than one to the whole Panel.
struct Panel : Widget, Owner {};

}

TEST_F(CallerManagerTest, CallsCompareByOwnerAndFunction) {
    Panel panel;
    Panel second;
    const BoundCallPtr call = BoundCallCreator::create(&panel, &Panel::say, "a");
    Owner* const asOwner = &panel;
    // Equal in spite of the other pointer and the other text: neither the base through which the
    // owner is named nor the argument counts.
    EXPECT_TRUE(call->compare(BoundCallCreator::create(asOwner, &Owner::say, "b")));
    EXPECT_FALSE(call->compare(BoundCallCreator::create(&panel, &Panel::shout, "a")));
    EXPECT_FALSE(call->compare(BoundCallCreator::create(&second, &Panel::say, "a")));
    EXPECT_FALSE(call->compare(BoundCallCreator::create(&panel, &Panel::refresh)));
    EXPECT_FALSE(call->compare(nullptr));
    EXPECT_EQ(call->getArgsCount(), 1);

    // A function of a base that owns no calls is reached through the whole object.
    BoundCallCreator::create(&panel, &Panel::refresh)->call();
    EXPECT_THAT(done, ElementsAre("refresh"));
}

TEST_F(CallerManagerTest, TheShortFormsQueueAndCancel) {
    Owner other;
    callLater(1, &owner, &Owner::say, "once");
    callEvery(1, &owner, &Owner::say, "often");
    callEvery(1, &owner, &Owner::shout, "loud");
    const BoundCallPtr others = callEvery(1, &other, &Owner::say, "other");
    const auto aSecondLater = [this] {
        EXPECT_THAT(tick(1), IsEmpty());
        return tick(0);
    };
    EXPECT_THAT(aSecondLater(), ElementsAre("once", "often", "loud!", "other"));
    // Cancels nothing. The single call is missing from the next result only because it has had its
    // run.
    cancelCall(nullptr);
    EXPECT_THAT(aSecondLater(), ElementsAre("often", "loud!", "other"));
    cancelCalls(&owner, &Owner::say);
    EXPECT_THAT(aSecondLater(), ElementsAre("loud!", "other"));
    cancelCalls(&owner);
    EXPECT_THAT(aSecondLater(), ElementsAre("other"));
    cancelCall(others);
    EXPECT_THAT(aSecondLater(), IsEmpty());
}

TEST_F(CallerManagerTest, CallsThatAreBroughtForwardRunOnce) {
    manager().addFunc(saying(owner, "often"), 1, 1);
    manager().addFunc(saying(owner, "cancelled"), 5, 0, 7);
    manager().addFunc(saying(owner, "later"), 102);
    manager().breakFunc(CallerManager::ById, {}, nullptr, 7);

    // The repeating call falls due once, not a hundred times, and the last one has 2 of its 102
    // seconds left. The cancelled call is not brought back.
    manager().bringForward(100);
    EXPECT_THAT(tick(0), ElementsAre("often"));
    EXPECT_THAT(tick(2), IsEmpty());
    EXPECT_THAT(tick(0), ElementsAre("often", "later"));
}
