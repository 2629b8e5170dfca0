#pragma once

#include "engine/base/Ref.h"

#include <algorithm>
#include <vector>

namespace engine {

// A small set of objects, in the order in which they were added, that keeps its members alive.
template <class T = Object>
class ObjectSet : public Object {
public:
    static ObjectSet* create() { return autoreleased(new ObjectSet); }
    // An autoreleased copy, for walks during which the set may change.
    ObjectSet* copy() const {
        ObjectSet* result = create();
        result->members_ = members_;
        return result;
    }

    int count() const { return static_cast<int>(members_.size()); }
    bool empty() const { return members_.empty(); }
    T* first() const { return members_.empty() ? nullptr : members_.front().get(); }
    bool contains(T* member) const { return find(member) != end(); }

    void add(T* member) {
        if (!contains(member)) members_.emplace_back(member);
    }
    void remove(T* member) {
        const Ref<T> removed(member);
        if (const auto place = find(member); place != end()) members_.erase(place);
    }
    void clear() {
        std::vector<Ref<T>> removed;
        removed.swap(members_);
    }

    auto begin() const { return members_.begin(); }
    auto end() const { return members_.end(); }

private:
    auto find(const T* member) const { return std::ranges::find(members_, member, &Ref<T>::get); }

    std::vector<Ref<T>> members_;
};

}
