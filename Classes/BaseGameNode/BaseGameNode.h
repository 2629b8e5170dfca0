#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSingleton.h"
#include "engine/node/Node.h"

// The root of everything that the game draws. Its origin is the centre of the screen.
class BaseGameNode : public engine::Node, public NQSingleton<BaseGameNode>, public CallerProtocol {
public:
    // Builds the game's screen; once in a process.
    void initialize();

    // Lowers the device class until its pictures load; ends the process when none do.
    void checkDeviceTypeCompatibility();
    // Deletes pictures that were downloaded more than a week ago.
    void cleanOldChashedData();
};
