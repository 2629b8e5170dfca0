#include "NQ/Strap.h"

namespace NQ {

Strap& Strap::operator=(const Strap& other) {
    if (this == &other) return *this;
    clear();
    append(other);
    return *this;
}

void Strap::append(const Strap& other) {
    if (this == &other) return append(Strap(other));
    for (const Chunk* chunk = other.first_; chunk; chunk = chunk->next) append(chunk->data, chunk->length);
}

void Strap::appendAcrossChunks(const char* bytes, int count) {
    if (!last_) first_ = last_ = new Chunk;
    size_ += count;
    for (int room = Chunk::capacity - last_->length; count > room; room = Chunk::capacity) {
        std::memcpy(last_->data + last_->length, bytes, room);
        last_->length += room;
        last_ = last_->next = new Chunk;
        bytes += room;
        count -= room;
    }
    if (count > 0) std::memcpy(last_->data + last_->length, bytes, count);
    last_->length += count;
}

void Strap::clear() {
    while (first_) {
        Chunk* next = first_->next;
        delete first_;
        first_ = next;
    }
    last_ = nullptr;
    size_ = 0;
}

void Strap::output(char* destination) const {
    for (const Chunk* chunk = first_; chunk; chunk = chunk->next) {
        std::memcpy(destination, chunk->data, chunk->length);
        destination += chunk->length;
    }
}

}
