#pragma once

#include "engine/node/Node.h"
#include "tests/support/FakeClock.h"
#include "tests/support/GlScreen.h"

#include <functional>
#include <string>

// A picture of one widget, for people to look at. Each source file here makes one:
//
//     static const Picture gauge("gauge", [](Stage& stage) { stage.root().addChild(Gauge::create(0.7f)); });
//
// The program "pictures" draws all of them, or those that are named, into the build folder's "pictures":
// "gauge-med.png" as on a medium device (960 x 640) and "gauge.png" as on a small one (480 x 320).
// A name can be followed by what the picture is to show: "skeleton:hen".
// It fails when the game reports an error or misses something meanwhile; an ErrorLog takes expected errors.

// A running game without its own screens. The packaged files are there.
class Stage {
public:
    Stage(const std::string& name, bool isMedium);
    ~Stage();
    Stage(const Stage&) = delete;
    Stage& operator=(const Stage&) = delete;

    // The game's root node. Its origin is the centre of the screen.
    engine::Node& root();
    // Lets so much time pass.
    void run(float seconds);
    // A further picture, "gauge-full-med.png" for the step "full".
    void save(const std::string& step = "");
    // The same for an area of any size, from the root's origin to the right and down.
    void savePoster(engine::Size size, const std::string& step);
    // What follows the colon in the picture's name; empty without one.
    const std::string& subject() const { return subject_; }

private:
    std::string pathOf(const std::string& step) const;

    const std::string name_;
    const std::string subject_;
    const std::string suffix_;
    FakeClock clock_;
    GlScreen screen_;
};

class Picture {
public:
    using Draw = std::function<void(Stage& stage)>;
    Picture(const std::string& name, Draw draw);
};
