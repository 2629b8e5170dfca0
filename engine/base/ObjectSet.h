#pragma once

#include "engine/base/Ref.h"

#include <set>

namespace engine {

// A set of objects, ordered by address, that keeps its members alive.
template <class T = Object>
class ObjectSet : public Object {
public:
    static ObjectSet* create() { return autoreleased(new ObjectSet); }
    // An autoreleased copy, for walks during which the set may change.
    ObjectSet* copy() const {
        ObjectSet* result = create();
        for (const Ref<T>& member : members_) result->members_.insert(member);
        return result;
    }

    int count() const { return static_cast<int>(members_.size()); }
    bool empty() const { return members_.empty(); }
    T* first() const { return members_.empty() ? nullptr : members_.begin()->get(); }
    bool contains(T* member) const { return members_.count(Ref<T>(member)) > 0; }

    void add(T* member) { members_.insert(Ref<T>(member)); }
    void remove(T* member) {
        const Ref<T> removed(member);
        members_.erase(removed);
    }
    void clear() {
        std::set<Ref<T>, ByAddress> removed;
        removed.swap(members_);
    }

    auto begin() const { return members_.begin(); }
    auto end() const { return members_.end(); }

private:
    struct ByAddress {
        bool operator()(const Ref<T>& a, const Ref<T>& b) const { return std::less<T*>()(a.get(), b.get()); }
    };
    std::set<Ref<T>, ByAddress> members_;
};

}
