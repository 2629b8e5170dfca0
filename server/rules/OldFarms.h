#pragma once

namespace server {

class Farm;

// At a login: gives a farm of an older world what new ones have.
void renewOldFarm(Farm& farm);

}
