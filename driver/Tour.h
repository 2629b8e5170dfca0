#pragma once

#include <string>
#include <vector>

namespace driver {
class Game;
}

// Opens and closes the stops of the itinerary.
namespace driver::tour {

// In the order in which they can be opened.
std::vector<std::string> stops();
// Brings the farm into the state that the stop needs. Fails for one of a leg that lies behind.
void approach(Game& game, const std::string& stop);
// Approaches it, opens it, and waits until it stands still.
void open(Game& game, const std::string& stop);
// Leaves nothing over the map but the heads-up interface.
void close(Game& game);
// Visits all stops whose name begins so; with a folder, leaves a picture of each there.
void make(Game& game, const std::string& beginning, const std::string& folder);

}
