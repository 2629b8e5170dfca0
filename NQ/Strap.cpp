/*
 * Copies, extends, empties and flattens a linked list of fixed-size chunks. Bytes go only behind
 * the used part of the last chunk, and size_ keeps the total of all chunk lengths.
 */
#include "NQ/Strap.h"

namespace NQ {

Strap& Strap::operator=(const Strap& other) {
    if (this == &other) return *this;
    clear();
    append(other);
    return *this;
}

void Strap::append(const Strap& other) {
    // Goes through a copy, because the loop below would otherwise walk into the chunks it is
    // adding.
    if (this == &other) return append(Strap(other));
    for (const Chunk* chunk = other.first_; chunk; chunk = chunk->next) append(chunk->data, chunk->length);
}

void Strap::appendAcrossChunks(const char* bytes, int count) {
    if (!last_) first_ = last_ = new Chunk;
    size_ += count;
    // With 900 bytes in the last chunk and 1250 to add, 100 fill it, 1000 fill a new one and 150
    // start a third.
    for (int left = Chunk::capacity - last_->length; count > left; left = Chunk::capacity) {
        std::copy_n(bytes, left, last_->data + last_->length);
        last_->length += left;
        last_ = last_->next = new Chunk;
        bytes += left;
        count -= left;
    }
    std::copy_n(bytes, count, last_->data + last_->length);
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
        destination = std::copy_n(chunk->data, chunk->length, destination);
    }
}

}
