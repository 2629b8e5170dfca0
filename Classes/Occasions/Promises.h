#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <vector>

enum class Occasion;

// An occasion that the player doesn't lose by leaving before its turn.
struct Promise {
    Occasion occasion;
    // What brings it back, without its rewards: the record of the farm holds them.
    NQ::NQAmfCpp details;

    bool operator==(const Promise& other) const;
};

// What the device remembers of them, for each player.
namespace promises {

// One that it remembers already stays one.
void remember(const Promise& promise);
void forget(const Promise& promise);
std::vector<Promise> remembered();

// Lets it wait for its turn again, if it is still true.
void renew(const Promise& promise);

}
