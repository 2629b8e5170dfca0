#pragma once

#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSingleton.h"

#include <map>
#include <string>
#include <vector>

// Spares the frame in which night falls or day breaks most of its work: the new pictures are loaded over the
// frames before, and what is out of sight gets them over those after.
class DayChange : public NQSingleton<DayChange>, public CallerProtocol {
public:
    // Begins to load them for the farm on screen, or goes on. Gives whether all are there.
    bool prepare();
    // The change doesn't come yet: lets go of them.
    void putOff();
    // It has come.
    void follow();
    // Null when the atlas is missing.
    const Batch* picturesOf(const std::string& atlas);

private:
    void goOn();
    void step();
    void finish();

    bool isPreparing_ = false;
    std::vector<std::string> atlases_;                   // still to be loaded
    std::map<std::string, engine::Ref<Batch>> pictures_; // those that are
    std::size_t followersLeft_ = 0; // of all running skeletons, those that may still show the old pictures
};
