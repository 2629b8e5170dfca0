#pragma once

#include <algorithm>
#include <cstddef>
#include <initializer_list>
#include <memory>
#include <new>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace NQ {

// Values in the order of their keys. A value keeps its address until it is erased.
//
// The members lie in blocks of memory that stay where they are, and only their addresses are kept in order.
// So a small record takes a single block, and copying, reading and freeing it stay within that.
template <typename Value>
class MemberMap {
public:
    using value_type = std::pair<const std::string, Value>;

    template <typename Member>
    class Iterator {
    public:
        explicit Iterator(value_type* const* place) : place_(place) {}
        Member& operator*() const { return **place_; }
        Member* operator->() const { return *place_; }
        Iterator& operator++() {
            ++place_;
            return *this;
        }
        bool operator==(const Iterator&) const = default;

    private:
        value_type* const* place_;
    };
    using iterator = Iterator<value_type>;
    using const_iterator = Iterator<const value_type>;

    MemberMap() = default;
    MemberMap(std::initializer_list<value_type> members) {
        for (const auto& [key, value] : members) (*this)[key] = value;
    }
    MemberMap(const MemberMap& other) : isSettled_(other.isSettled_) {
        if (!other.empty()) makeRoom(other.size_);
        for (const auto& [key, value] : other) insert(size_, key, value);
        settle();
    }
    MemberMap(MemberMap&& other) noexcept { swap(other); }
    MemberMap& operator=(MemberMap other) noexcept {
        swap(other);
        return *this;
    }
    ~MemberMap() {
        clear();
        while (newest_) ::operator delete(std::exchange(newest_, newest_->older));
    }

    void swap(MemberMap& other) noexcept {
        std::swap(newest_, other.newest_);
        std::swap(size_, other.size_);
        std::swap(isSettled_, other.isSettled_);
    }

    iterator begin() { return iterator(places()); }
    iterator end() { return iterator(places() + size_); }
    const_iterator begin() const { return const_iterator(places()); }
    const_iterator end() const { return const_iterator(places() + size_); }
    std::size_t size() const { return size_; }
    bool empty() const { return size_ == 0; }

    // Null when there is none.
    const Value* find(std::string_view key) const {
        const int place = placeFor(key);
        return isAt(place, key) ? &places()[place]->second : nullptr;
    }

    Value& operator[](std::string_view key) {
        const int place = placeFor(key);
        return isAt(place, key) ? places()[place]->second : insert(place, std::string(key), {});
    }

    void erase(std::string_view key) {
        const int place = placeFor(key);
        if (!isAt(place, key)) return;
        std::destroy_at(places()[place]);
        std::rotate(places() + place, places() + place + 1, places() + size_);
        --size_;
    }

    void clear() {
        for (value_type& member : *this) std::destroy_at(&member);
        size_ = 0;
    }

    // For many members in any order: adds them without a search, until settle() puts them in order.
    Value& append(std::string_view key) {
        isSettled_ = isSettled_ && (empty() || places()[size_ - 1]->first < key);
        return insert(size_, std::string(key), {});
    }

    // Of several members with the same key the last one stays. Returns the values of the others.
    std::vector<Value> settle() {
        std::vector<Value> replaced;
        if (std::exchange(isSettled_, true)) return replaced;
        value_type** const members = places();
        std::stable_sort(members, members + size_, [](const value_type* left, const value_type* right) {
            return left->first < right->first;
        });
        int kept = 0;
        for (int i = 0; i < size_; ++i) {
            if (i + 1 == size_ || members[i]->first < members[i + 1]->first) {
                std::swap(members[kept++], members[i]);
            } else {
                replaced.push_back(std::move(members[i]->second));
                std::destroy_at(members[i]);
            }
        }
        size_ = kept;
        return replaced;
    }

private:
    // Is followed by the memory of the members that it adds, and then by the places of all.
    struct alignas(value_type) Block {
        Block* older;
        value_type** places; // of the members in their order, and then of free memory
        int capacity;        // of this and all older blocks
    };

    value_type** places() const { return newest_ ? newest_->places : nullptr; }

    int placeFor(std::string_view key) const {
        const auto isBefore = [key](const value_type* member) { return member->first < key; };
        return static_cast<int>(std::partition_point(places(), places() + size_, isBefore) - places());
    }

    bool isAt(int place, std::string_view key) const {
        return place < size_ && places()[place]->first == key;
    }

    Value& insert(int place, std::string key, Value value) {
        if (!newest_ || size_ == newest_->capacity) makeRoom(std::max(4, size_ / 2));
        value_type* const member = new (places()[size_]) value_type{std::move(key), std::move(value)};
        std::copy_backward(places() + place, places() + size_, places() + size_ + 1);
        places()[place] = member;
        ++size_;
        return member->second;
    }

    void makeRoom(int count) {
        const int oldCapacity = newest_ ? newest_->capacity : 0;
        const int capacity = oldCapacity + count;
        void* const memory =
            ::operator new(sizeof(Block) + count * sizeof(value_type) + capacity * sizeof(value_type*));
        auto* const block = static_cast<Block*>(memory);
        auto* const members = reinterpret_cast<value_type*>(block + 1);
        auto** const newPlaces = reinterpret_cast<value_type**>(members + count);
        std::copy_n(places(), oldCapacity, newPlaces);
        for (int i = 0; i < count; ++i) newPlaces[oldCapacity + i] = members + i;
        newest_ = new (memory) Block{newest_, newPlaces, capacity};
    }

    Block* newest_ = nullptr;
    int size_ = 0;
    bool isSettled_ = true;
};

}
