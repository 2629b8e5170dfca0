#pragma once

#include "Classes/UserController/MapObjects.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSingleton.h"
#include "engine/base/Ref.h"

#include <string>
#include <vector>

namespace engine {
class Node;
}

// Spares the frame in which night falls or day breaks most of its work: the new pictures are loaded over the
// frames before, and what is out of sight gets them over those after.
class DayChange : public NQSingleton<DayChange>, public CallerProtocol {
public:
    // Begins to load them for the farm on screen, or goes on. Gives whether all are there.
    bool prepare();
    // The change doesn't come yet: lets go of them.
    void putOff();
    // It has come, and the decorations among those objects are still to follow.
    void follow(const MapObjects& farm);

private:
    void goOn();
    void step();
    void loadSome();
    void finish();

    bool isPreparing_ = false;
    std::vector<std::string> skeletons_; // still to be loaded, as the atlases
    std::vector<std::string> atlases_;
    std::vector<engine::Ref<engine::Node>> pictures_; // keep what is loaded
    std::vector<int> followerIds_;                    // objects that may still have the old picture
};
