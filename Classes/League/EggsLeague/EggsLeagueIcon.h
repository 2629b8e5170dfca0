#pragma once

class Batch;

namespace engine {
class Sprite;
}

class EggsLeagueIcon {
public:
    // A picture that is drawn lying, and is set up.
    static constexpr const char* kLyingEgg = "icon_egg.png";

    // The good's picture from the group "Icons", in gold. Null when there is none.
    static engine::Sprite* create(Batch* icons, int resourceId);
};
