#pragma once

#include <map>
#include <string>

namespace driver {

// How many there are of each kind: "node Batch in Shop", "texture Icons.pvr", "call of Rain", "listener
// LevelProtocol*".
using Census = std::map<std::string, int>;
// Ends the kind of a node that lives but is not in the scene.
inline constexpr const char* kOutsideTheScene = " outside the scene";
// Ends that of a map object in the scene, of its parts and of its calls.
inline constexpr const char* kOnTheMap = " on the map";

Census takeCensus();

}
