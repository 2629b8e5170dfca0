#pragma once

// An amount of one resource.
struct Resource {
    int id = 0;
    int count = 0;

    bool operator==(const Resource&) const = default;
};
