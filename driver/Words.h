#pragma once

#include "engine/geometry/Geometry.h"

#include <string>
#include <string_view>
#include <vector>

namespace driver {

// Commands, each a line of a script.
using Moves = std::vector<std::string>;

// As a command names a point or a cell.
std::string wordsFor(engine::Point point);

// The words of a command that are not taken yet. Taking what is not there fails.
class Words {
public:
    explicit Words(std::string_view line);
    bool empty() const { return left_.empty(); }

    std::string next();
    double number();
    engine::Point point();
    // Takes the last word, for commands that have a text of several words before it.
    double lastNumber();
    // The same for a last word like "#2"; 1 without one.
    int lastOrdinal();
    // All that is left, as it was written.
    std::string rest();

private:
    std::string_view lastWord() const;
    void dropLastWord();

    std::string_view left_;
};

}
