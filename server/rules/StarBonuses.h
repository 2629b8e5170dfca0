#pragma once

#include "server/rules/Demand.h"

namespace server {

class Farm;

// An order pays more when it asks for something that a factory with such a star makes. Of several
// factories the best counts.
Pay withStarBonuses(Pay pay, const Tables& tables, Farm& farm, const Goods& goods);

}
