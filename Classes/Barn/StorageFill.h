#pragma once

#include <string>

// How full one of the player's storages is. Bought goods can take it beyond its capacity.
struct StorageFill {
    // The storage is "barn" or "silo".
    explicit StorageFill(const std::string& storage);

    int count = 0;
    int capacity = 0;

    float ratio() const;
    // "Capacity: 12/50"
    std::string text() const;
};
