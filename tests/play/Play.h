#pragma once

#include "engine/geometry/Color.h"
#include "engine/graphics/Image.h"
#include "tests/support/TemporaryFolder.h"

#include <string>

// One run of the game by a script, in a folder of its own.
class Play {
public:
    explicit Play(const std::string& script, const std::string& options = "");

    // The exit status of ./play.
    int status() const { return status_; }
    // All that was printed.
    const std::string& output() const { return output_; }
    // What "shot FILE" left; an empty one without the file.
    engine::Image picture(const std::string& file) const;

private:
    TemporaryFolder folder_;
    int status_ = -1;
    std::string output_;
};

// Counted from the upper left corner.
engine::Color pixel(const engine::Image& image, int x, int y);
