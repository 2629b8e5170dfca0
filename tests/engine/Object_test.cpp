/*
 * Counts destructor runs and references to check how shared objects live and die, and how a set of
 * them orders its members. A death is read from the `deaths` counter outside the object, since the
 * object itself can no longer be asked.
 */
#include "engine/base/Array.h"
#include "engine/base/ObjectSet.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Leaves its set on its way out, as map objects leave their cells.
struct Member : Object {
    Member(ObjectSet<Member>& group, int& deaths) : group_(group), deaths_(deaths) {}
    // `hold` takes a reference to an object that is already dying. When it lets go the count falls
    // once more, and a second deletion there would make `deaths` 2.
    ~Member() override {
        ++deaths_;
        aliveInDestructor = bool(WeakRef<Member>(this));
        if (group_.contains(this)) group_.remove(this);
        const Ref<Member> hold(this);
    }
    ObjectSet<Member>& group_;
    int& deaths_;
    static inline bool aliveInDestructor = false;
};

}

TEST(Object, DiesOnceAlsoWhenItsDestructorTakesReferences) {
    const auto group = makeRef<ObjectSet<Member>>();
    int deaths = 0;
    auto member = makeRef<Member>(*group, deaths);
    const WeakRef<Member> known(member.get());
    EXPECT_EQ(known.get(), member.get());
    member = nullptr;
    EXPECT_EQ(deaths, 1);
    EXPECT_EQ(known.get(), nullptr);
    EXPECT_FALSE(Member::aliveInDestructor);
}

TEST(Object, PoolGivesUpOneReferenceAtTheEndOfTheFrame) {
    const auto group = makeRef<ObjectSet<Member>>();
    int deaths = 0;
    Member* const passing = autoreleased(new Member(*group, deaths));
    const Ref<Member> kept(autoreleased(new Member(*group, deaths)));
    // This one reference is the pool's; `kept` has two until the drain takes one away.
    EXPECT_EQ(passing->retainCount(), 1);
    drainAutoreleasePool();
    EXPECT_EQ(deaths, 1);
    EXPECT_EQ(kept->retainCount(), 1);
}

TEST(ObjectSet, KeepsTheOrderOfAddingWhateverTheAddresses) {
    const auto one = makeRef<Array<>>();
    const auto other = makeRef<Array<>>();
    // The second pass swaps the two, so a set sorted by address would fail in one of them.
    for (const auto& [first, second] : {std::pair(one, other), std::pair(other, one)}) {
        const auto set = makeRef<ObjectSet<>>();
        for (const auto& member : {first, second, first}) set->add(member.get());
        EXPECT_EQ(set->count(), 2);
        EXPECT_EQ(set->first(), first.get());
        set->remove(first.get());
        EXPECT_EQ(set->first(), second.get());
    }
}
