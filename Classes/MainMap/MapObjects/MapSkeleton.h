#pragma once

#include "Classes/SkeletAnimation/SkeletAnimation.h"

// A skeleton that stands on the map. If it has a twin for the night, it shows that one's pictures by night.
// When the time of day changes it plays on, and changes them at the latest when it is seen.
class MapSkeleton : public SkeletAnimation {
public:
    // Null when there is no such skeleton.
    static MapSkeleton* create(const std::string& name, bool batching = true);
    // The atlas groups that those in the game need by night, or by day.
    static std::vector<std::string> atlasesFor(bool night);

    void followTimeOfDay();
    void drawBranch() override;

private:
    explicit MapSkeleton(std::string name);

    const std::string name_; // by day
    bool isDressedForNight_;
};
