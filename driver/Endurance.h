#pragma once

#include "driver/Census.h"

#include <string>
#include <vector>

namespace driver {

class Game;

// The censuses after each round of something that is done again and again.
class Rounds {
public:
    void count();
    // The kinds of which the rounds leave more and more, with their counts; empty when there are none.
    std::string leaks() const;
    // Nodes, textures, calls, listeners and the heap after the first round and after the last.
    std::string totals() const;

private:
    std::vector<Census> censuses_;
    // In use at each count, less what the censuses take themselves.
    std::vector<long long> heapBytes_;
    long long ownBytes_ = 0;
};

// Both go through the stops of the tour whose name begins so.
// Opens and closes each so many times; fails at the end if any of them leaks.
void reopenWindows(Game& game, const std::string& beginning, int times);
// Prints the milliseconds of the longest frame in which each opens, once its pictures are loaded.
void timeWindows(Game& game, const std::string& beginning);

}
