#pragma once

#include "engine/geometry/Geometry.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Node;
}

// What a player sees now. Points are pixels from the top left corner; texts are without their mark-up.
namespace driver::screen {

struct Button {
    engine::Point centre;
    std::vector<std::string> captions;
    // Its own first, then what lies on it.
    std::vector<std::string> pictures;
    int tag = 0; // in a list, what it stands for

    // The first caption, or else the topmost picture.
    std::string name() const;
};

// Every visible node of the branch, except for the pieces of labels.
void visit(engine::Node& node, const std::function<void(engine::Node&)>& look);

// By the names of their classes, the bottom one first.
std::vector<std::string> windows();
// Empty while there is none.
std::string topWindow();
bool hasWindow(const std::string& className);

// The buttons that can be pressed, in reading order.
std::vector<Button> buttons();
// By caption or picture. Among several, the number counts from 1.
std::optional<Button> findButton(const std::string& name, int number = 1);
// Then buttons that cost brilliants are still missing among them.
bool showsUnreadPrice();
std::optional<Button> findTagged(const std::string& picture, int tag);

// Without tags, and with one blank for each gap or line break.
std::string plainText(std::string_view marked);
std::vector<std::string> texts();
// Whether one of the texts contains it.
bool showsText(const std::string& text);

// For a point of the scene.
engine::Point toPixels(engine::Point point);
// For parts of the screen's width and height.
engine::Point pixelsAt(engine::Point parts);
// Where the node stands; nothing when that is not on the screen.
std::optional<engine::Point> placeOf(const engine::Node& node);

// Windows, buttons and texts for people to read.
std::string description();

}
