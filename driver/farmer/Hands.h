#pragma once

#include "Classes/MainMap/MapObjects/Field/SowingFan/FanTool.h"
#include "engine/geometry/Geometry.h"

#include <functional>
#include <string>
#include <vector>

class MapObjectDataBase;

namespace driver {
class Game;
}

namespace driver::farmer {

// The farmer's gestures. Each fails when the screen doesn't offer what it needs.
class Hands {
public:
    explicit Hands(Game& game) : game_(game) {}

    // A line of a script.
    void perform(const std::string& command);
    // Waits a moment for what should follow from a gesture.
    void expect(const std::function<bool()>& outcome, const std::string& what);

    void tap(const MapObjectDataBase& object);
    // By a tap on the object, unless it is open.
    void open(const MapObjectDataBase& object, const std::string& window);
    // Among the buttons with that picture, the one that stands for a slot or a good.
    void press(const std::string& picture, int tag);
    // Drags the list under that point of the screen until it shows the button, and tells where.
    engine::Point scrollTo(const std::string& picture, int tag, engine::Point list);

    // These open the object's fan. Only ToolSow has a recipe.
    void use(const MapObjectDataBase& object, FanTool tool, int recipeId = 0);
    void stroke(const MapObjectDataBase& object, FanTool tool, const std::vector<engine::Point>& cells,
                int recipeId = 0);
    void enqueue(const MapObjectDataBase& factory, int recipeId);

    // Lifts the object and puts it down there.
    void carry(const MapObjectDataBase& object, engine::Point cell);
    // Drags the item out of the shop onto the cell.
    void buy(int artikulId, engine::Point cell);

private:
    engine::Point reach(const MapObjectDataBase& object);
    engine::Point findInFan(const MapObjectDataBase& object, FanTool tool, int recipeId);

    Game& game_;
};

}
