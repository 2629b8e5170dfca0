#pragma once

#include <vector>

class Batch;
class HintButton;
namespace engine {
class Sprite;
}

// Something that a level brings, on a patch of grass, and the hint that is to cover it.
struct UnlockedItem {
    engine::Sprite* cell;
    HintButton* hint;
};

// What the shop sells from that level on, then the goods. The shop marks its items as new again.
std::vector<UnlockedItem> makeUnlockedItems(int level, Batch* shopIcons, Batch* icons, int hintPriority);
