#pragma once

#include <concepts>
#include <functional>
#include <string>
#include <vector>

// The way past everything in the game that holds text, for the farm `grown`, in any language and size.
namespace driver::itinerary {

// A command of the driver, or a call into the game.
struct Step {
    Step(const char* line) : command(line) {}
    template <std::invocable Call>
    Step(Call function) : call(function) {}

    std::string command;
    std::function<void()> call;
};

// Can be opened any number of times.
struct Stop {
    // The class of the topmost window; behind a dash, what sets it apart from others of that class.
    std::string name;
    std::vector<Step> opening;

    std::string windowClass() const { return name.substr(0, name.find('-')); }
};

// Stops that need the farm in the same state. The approach leads there from the leg before, and not back.
struct Leg {
    std::vector<Step> approach;
    std::vector<Stop> stops;
};

const std::vector<Leg>& legs();

}
