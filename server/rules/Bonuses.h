#pragma once

#include "server/Value.h"

namespace server {

class Farm;

// Credits a reward of money, experience, goods or catalogue items, as its "choice" says. The client does so
// by itself.
void grantBonus(Farm& farm, const Value& bonus);

}
