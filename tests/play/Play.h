#pragma once

#include "engine/geometry/Color.h"
#include "engine/graphics/Image.h"
#include "tests/support/TemporaryFolder.h"

#include <string>

struct Outcome {
    int status = -1;
    // All that was printed.
    std::string output;
};

// Runs a command of the shell in the folder, without a display. $GAME is the game of this build.
Outcome runInShell(const std::filesystem::path& folder, const std::string& command);

// One run of the game by a script, in a folder of its own.
class Play {
public:
    explicit Play(const std::string& script, const std::string& options = "");

    int status() const { return outcome_.status; }
    const std::string& output() const { return outcome_.output; }
    // What the run left in that file.
    std::string file(const std::string& name) const;
    // What "shot FILE" left; an empty one without the file.
    engine::Image picture(const std::string& name) const;

private:
    TemporaryFolder folder_;
    Outcome outcome_;
};

// Counted from the upper left corner.
engine::Color pixel(const engine::Image& image, int x, int y);
