#include "Classes/SkeletAnimation/SkeletAnimationData.h"
#include "tests/fuzz/Fuzz.h"

#include <gtest/gtest.h>

#include <iostream>

// Looks up the picture of every frame, as the player of the animations does.
static void play(const std::vector<char>& bytes) {
    SkeletAnimationData data;
    data.read({bytes.begin(), bytes.end()});
    for (const SkeletAnimationData::Animation& animation : data.getAnimations()) {
        ASSERT_EQ(data.getAnimationByName(animation.name)->name, animation.name);
        for (const SkeletAnimationData::Layer& layer : animation.layers) {
            for (const SkeletAnimationData::LayerFrame& frame : layer.frames)
                ASSERT_LE(data.getSpriteNameForId(frame.graphicId).size(), bytes.size());
        }
    }
}

TEST(Skeleton, ReadsAnyBytesSafely) {
    std::cout.setstate(std::ios::failbit); // the reader tells of every read beyond a section
    fuzz("skeleton", play, 3000);          // a damaged count can make thousands of records
    std::cout.clear();
}
