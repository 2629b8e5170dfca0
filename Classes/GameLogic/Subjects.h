#pragma once

#include <functional>
#include <set>

// What a window can be opened for, see setSubject. Each answers whether it is still there; what has taken its
// place is another.
namespace subject {

std::function<bool()> order(int slotId);
std::function<bool()> trainBox(int boxId);
std::function<bool()> wishes(const std::set<int>& slotIds);

}
