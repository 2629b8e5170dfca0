#pragma once

#include "server/farms/FarmPlan.h"

namespace server {

class World;

// Where an authorised client goes on.
struct Addresses {
    std::string host;
    int gamePort = 0;
    std::string web; // "http://host:port"
};

// Finds or makes the farm of whoever asks, and gives him a pass for it.
class Authorization {
public:
    // Throws when no farm can be built from the plan.
    Authorization(World& world, FarmPlan firstFarm);

    Value answer(const Value& request, const Addresses& addresses);

private:
    World& world_;
    FarmPlan firstFarm_;
};

}
