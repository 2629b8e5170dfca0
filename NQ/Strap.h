#pragma once

#include <algorithm>

namespace NQ {

// A byte buffer that only grows, in chunks, so that bytes once written never move.
class Strap {
public:
    struct Chunk {
        static constexpr int capacity = 1000;

        char data[capacity];
        int length = 0;
        Chunk* next = nullptr;
    };

    class Iterator {
    public:
        explicit Iterator(const Chunk* chunk) : chunk_(chunk) {}

        const char* data() const { return chunk_->data; }
        int size() const { return chunk_->length; }

        Iterator& operator++() {
            chunk_ = chunk_->next;
            return *this;
        }
        Iterator operator++(int) {
            const Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator&) const = default;

    private:
        const Chunk* chunk_;
    };

    Strap() = default;
    Strap(const Strap& other) { append(other); }
    Strap& operator=(const Strap& other);
    ~Strap() { clear(); }

    void append(const Strap& other);
    void append(const char* bytes, int count) {
        char* const place = room(count);
        if (!place) return appendAcrossChunks(bytes, count);
        std::copy_n(bytes, count, place);
        take(count);
    }
    void append(const void* bytes, int count) { append(static_cast<const char*>(bytes), count); }
    void clear();

    // Where to write up to `count` bytes before taking them; null when the last chunk is too full.
    char* room(int count) {
        return last_ && count <= Chunk::capacity - last_->length ? last_->data + last_->length : nullptr;
    }
    void take(int count) {
        last_->length += count;
        size_ += count;
    }

    bool empty() const { return size_ == 0; }
    int size() const { return size_; }

    // Copies everything to `destination`, which has room for size() bytes.
    void output(char* destination) const;

    // The chunks in order, each with data() and size().
    Iterator begin() const { return Iterator(first_); }
    Iterator end() const { return Iterator(nullptr); }

private:
    void appendAcrossChunks(const char* bytes, int count);

    Chunk* first_ = nullptr;
    Chunk* last_ = nullptr;
    int size_ = 0;
};

}
