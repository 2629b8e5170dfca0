#pragma once

#include <array>

enum BarType : int { SiloBar = 0, BarnBar = 1 };

// The storages' gauges on the heads-up interface.
class ResourceBarController {
public:
    struct Fill {
        int count = 0;
        int capacity = 0;
    };

    // Reads the storages anew.
    void sync();
    const Fill& getFill(BarType type) const { return fills_[type]; }

private:
    std::array<Fill, 2> fills_;
};
