/*
 * Chooses between the day and night pictures of a skeleton on the map. The fitting name is settled
 * at creation, and later only the batch's pictures are exchanged, so the animation plays on.
 * Drawing checks the time of day first, so a skeleton that was not told of a change catches up on
 * its next draw.
 */
#include "Classes/MainMap/MapObjects/MapSkeleton.h"

#include "Classes/MainMap/DayChange.h"
#include "Classes/SkeletAnimation/SkeletAnimationTicker.h"
#include "Classes/UserController/UserController.h"

#include <set>

static std::string nameFor(const std::string& name, bool night) {
    const std::string twin = name + "_night";
    return night && SkeletAnimation::checkName(twin) ? twin : name;
}

MapSkeleton::MapSkeleton(std::string name)
    : name_(std::move(name)), isDressedForNight_(UserController::instance()->getIsNight()) {}

MapSkeleton* MapSkeleton::create(const std::string& name, bool batching) {
    auto* const skeleton = engine::autoreleased(new MapSkeleton(name));
    return skeleton->initWithName(nameFor(name, skeleton->isDressedForNight_), batching) ? skeleton : nullptr;
}

std::vector<std::string> MapSkeleton::atlasesFor(bool night) {
    std::set<std::string> names;
    // The set keeps each name once, however many running skeletons share it.
    for (const SkeletAnimation* const animation : SkeletAnimationTicker::instance().getRunning())
        if (const auto* const skeleton = dynamic_cast<const MapSkeleton*>(animation))
            names.insert(skeleton->name_);
    std::vector<std::string> atlases;
    for (const std::string& name : names) atlases.push_back(atlasOf(nameFor(name, night)));
    return atlases;
}

void MapSkeleton::followTimeOfDay() {
    const bool isNight = UserController::instance()->getIsNight();
    // The flag changes before the pictures are looked up, so when none are found the old ones stay
    // until the time of day changes again.
    if (std::exchange(isDressedForNight_, isNight) == isNight) return;
    const Batch* const pictures = DayChange::instance()->picturesOf(atlasOf(nameFor(name_, isNight)));
    if (pictures) getBatch()->takePicturesOf(*pictures);
}

void MapSkeleton::drawBranch() {
    followTimeOfDay();
    SkeletAnimation::drawBranch();
}
