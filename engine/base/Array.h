/*
 * Wraps a vector of Ref, so adding takes a reference and removal gives it back. Members are
 * compared by address, and searches run from the front. Removal first brings the list into order
 * and only then lets objects go, as their destructors may come back to it.
 */
#pragma once

#include "engine/base/Ref.h"

#include <algorithm>
#include <vector>

namespace engine {

// An ordered list that keeps its members alive.
template <class T = Object>
class Array : public Object {
public:
    static Array* create(int capacity = 0) {
        auto* array = new Array;
        // Only reserves room: count stays 0. The capacity must not be negative.
        array->members_.reserve(static_cast<std::size_t>(capacity));
        return autoreleased(array);
    }

    int count() const { return static_cast<int>(members_.size()); }
    bool empty() const { return members_.empty(); }
    // Unchecked: the index must lie from 0 to count() - 1.
    T* at(int index) const { return members_[static_cast<std::size_t>(index)].get(); }
    T* last() const { return members_.empty() ? nullptr : members_.back().get(); }
    // -1 when it is not a member.
    int indexOf(const T* member) const {
        const auto found = std::find(members_.begin(), members_.end(), member);
        return found == members_.end() ? -1 : static_cast<int>(found - members_.begin());
    }
    bool contains(const T* member) const { return indexOf(member) >= 0; }

    // The same object may be added twice and is then held twice.
    void add(T* member) { members_.emplace_back(member); }
    // An index equal to count() appends.
    void insert(T* member, int index) { members_.emplace(members_.begin() + index, member); }
    void removeAt(int index) {
        // Holds the object past the erase, so that it can die only once its slot is gone.
        const Ref<T> removed = std::move(members_[static_cast<std::size_t>(index)]);
        members_.erase(members_.begin() + index);
    }
    // Takes out the first occurrence only.
    void remove(const T* member) {
        if (const int index = indexOf(member); index >= 0) removeAt(index);
    }
    void clear() {
        // The members are released when this goes out of scope, with the list already empty.
        std::vector<Ref<T>> removed;
        removed.swap(members_);
    }

    auto begin() const { return members_.begin(); }
    auto end() const { return members_.end(); }

private:
    std::vector<Ref<T>> members_;
};

}
