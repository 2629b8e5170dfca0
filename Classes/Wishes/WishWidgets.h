#pragma once

#include "EngineExtensions/Layout/Widgets.h"

#include <string>

// What the windows of wishes have in common.

constexpr engine::Color kRosyPlate{255, 230, 230};

// From the group "Icons". Null for an unknown good, and for a missing picture.
engine::Sprite* makeGoodPicture(Borrowed<Batch> icons, int resourceId);

engine::Sprite* addGoodPlate(Borrowed<engine::Node> parent, engine::Color tint, const Placement& place);
// In place of what lay there. The picture may be null.
void putOnPlate(engine::Sprite* plate, engine::Sprite* picture);

// On a plate of its own. The group is "Interface".
HtmlLabel* addPriceLabel(Borrowed<engine::Node> parent, Borrowed<Batch> batch, int coins,
                         engine::Point middle);
std::string coinsText(int coins);
std::string timesText(int count);

// Content that is shown and hidden together, and fades with its window.
engine::Node* addPage(Borrowed<engine::Node> window, const Placement& place);
