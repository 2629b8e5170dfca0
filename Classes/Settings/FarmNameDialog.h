#pragma once

#include <string>

// Names the player's farm.
class FarmNameDialog {
public:
    // The name without line breaks and, up to the thirtieth, without characters that no farm name may
    // hold.
    static std::string guardValidFarmName(const std::string& name);
};
