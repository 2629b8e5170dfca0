/*
 * Draws the registered pictures and saves them as PNG files. Each static Picture enters its
 * function into one table before main() begins; main() takes the names it was given, or else the
 * whole table, and has each drawn for both device classes in a child process. There draw()
 * prepares the fake Java side, the folders and the listeners, then builds a Stage, calls the
 * function and saves. An exception or a single complaint makes the picture count as failed.
 */
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "EngineExtensions/CallerManager/CallerScheduler.h"
#include "NQ/ErrorReport.h"
#include "engine/director/Director.h"
#include "engine/file/Missing.h"
#include "engine/graphics/Viewport.h"
#include "engine/node/ColorLayer.h"
#include "tests/pictures/Picture.h"
#include "tests/support/FakeJava.h"
#include "tests/support/GameFiles.h"
#include "tests/support/ImageFiles.h"
#include "tests/support/TestFolders.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <exception>
#include <filesystem>
#include <iostream>
#include <map>
#include <utility>
#include <vector>

static constexpr engine::ColorAlpha kGrass{0x7f, 0xbf, 0x4d, 255};

static std::map<std::string, Picture::Draw>& pictures() {
    // Local to the function, so that it exists as soon as the first Picture registers, in whatever
    // order the files' statics are set up.
    static std::map<std::string, Picture::Draw> all;
    return all;
}

Picture::Picture(const std::string& name, Draw draw) { pictures()[name] = std::move(draw); }

// Without a colon find() returns npos, and substr() then gives the whole name.
static std::string withoutSubject(const std::string& name) { return name.substr(0, name.find(':')); }

// For skeleton:hen the subject begins at 9, behind the 8 letters and the colon. Without a colon
// min() stops at the end of the string, where substr() gives an empty one; one further it would
// throw.
Stage::Stage(const std::string& name, bool isMedium)
    : name_(withoutSubject(name)), subject_(name.substr(std::min(name_.size() + 1, name.size()))),
      suffix_(isMedium ? "-med" : ""), screen_(isMedium ? 960 : 480, isMedium ? 640 : 320) {
    useGameFiles(BUILD_FOLDER "/package");

    engine::Scene* const scene = engine::Scene::create();
    engine::Director::instance().runScene(scene);
    CallerScheduler::startScheduler(scene);
    const engine::Size window = engine::Director::instance().getWindowSize();
    scene->addChild(engine::ColorLayer::create(kGrass, window), -1);
    scene->addChild(&root());
    // From here on, positions on the root count from the middle of the window.
    root().setPosition({window.width / 2, window.height / 2});
}

// The body runs before the members are destroyed, so the scene ends while they still exist.
Stage::~Stage() { engine::Director::instance().runScene(nullptr); }

engine::Node& Stage::root() { return *BaseGameNode::instance(); }

void Stage::run(float seconds) {
    constexpr int kFramesPerSecond = 60;
    // Nobody looks at these frames: they fill a single pixel.
    engine::viewport::set({{}, {1, 1}});
    // The added half rounds to the nearest count, so 0.65 seconds are 39 frames even if the
    // product falls just short of 39.
    for (int i = 0; i < static_cast<int>(seconds * kFramesPerSecond + 0.5f); ++i) {
        // Clock and frames move by the same step, so that both ways of telling time agree.
        clock_.advance(1.0 / kFramesPerSecond);
        engine::Director::instance().runFrame(1.0f / kFramesPerSecond);
    }
    // save() and savePoster() draw through the viewport that is left here, so it must cover the
    // window again.
    engine::viewport::set({{}, engine::Director::instance().getWindowSizeInPixels()});
}

std::string Stage::pathOf(const std::string& step) const {
    // The step night of map-objects becomes map-objects-night-med.png for the medium class.
    return BUILD_FOLDER "/pictures/" + name_ + (step.empty() ? "" : "-" + step) + suffix_ + ".png";
}

void Stage::save(const std::string& step) {
    // A frame of no duration: it draws the present state without moving time on.
    engine::Director::instance().runFrame(0);
    screen_.savePng(pathOf(step));
}

// Screen by screen.
void Stage::savePoster(engine::Size size, const std::string& step) {
    constexpr int kBytesPerPixel = 4;
    engine::Image poster = screen_.picture();
    // exchange() gives the poster its own size and returns that of the screen, by which the loops
    // below advance.
    const int screenWidth = std::exchange(poster.width, static_cast<int>(size.width));
    const int screenHeight = std::exchange(poster.height, static_cast<int>(size.height));
    poster.pixels.resize(static_cast<std::size_t>(poster.width * poster.height * kBytesPerPixel));
    const engine::Point before = root().getPosition();
    for (int top = 0; top < poster.height; top += screenHeight) {
        for (int left = 0; left < poster.width; left += screenWidth) {
            // The poster hangs down from the root's origin, so the origin goes to the top left of
            // the screen and from there further left and up with each part. On a screen of 960 x
            // 640 the second part of the second row needs (-960, 1280).
            root().setPosition(engine::Point(-left, screenHeight + top));
            engine::Director::instance().runFrame(0);
            const engine::Image part = screen_.picture();
            // The last row and column are cut to what remains: a poster 1500 high takes 640, 640
            // and then 220 lines.
            for (int y = 0; y < std::min(screenHeight, poster.height - top); ++y) {
                std::copy_n(part.pixels.begin() + y * screenWidth * kBytesPerPixel,
                            std::min(screenWidth, poster.width - left) * kBytesPerPixel,
                            poster.pixels.begin() + ((top + y) * poster.width + left) * kBytesPerPixel);
            }
        }
    }
    root().setPosition(before);
    // A screen shows no alpha.
    for (std::size_t i = 3; i < poster.pixels.size(); i += kBytesPerPixel) poster.pixels[i] = 255;
    saveFile(encodePng(poster), pathOf(step));
}

// Whatever the game reports or misses spoils the picture.
static std::vector<std::string> complaints;

static void draw(const std::string& name, bool isMedium) {
    const std::string unique = "ru/quorvo/games/mobile/unique/Unique.";
    const std::string store = "ru/quorvo/nqgservice/NQGSHelper";
    FakeJava java({
        {unique + "getClasspath()Ljava/lang/String;", "tillbrook"},
        {unique + "getAndroidVersion()Ljava/lang/String;", "4.4.2"},
        {unique + "getDeviceName()Ljava/lang/String;", "Pictures"},
        {unique + "getAndroidId()Ljava/lang/String;", "1"},
        {unique + "getTotalRamSize()I", 2000},
        {kDeviceLanguage, "en"},
        {store + ".isGoogleBilling()Z", true},
        {store + ".getModelName()Ljava/lang/String;", "Pictures"},
    });
    java.record(store);
    // Sounds go nowhere.
    java.record("ru/quorvo/games/android/tillbrook/EngineServices");
    // Declared before the stage and so destroyed after it, as is java.
    const TestFolders folders;
    // Both listeners are set before the stage is built, so that complaints from its setup count as
    // well.
    logErrReleaseFunc = [](const char* location, const char* message) {
        complaints.push_back(std::string(location) + ": " + message);
    };
    engine::setMissingListener([](const std::string& what) { complaints.push_back(what); });
    Stage stage(name, isMedium);
    pictures().at(withoutSubject(name))(stage);
    stage.save();
    for (const std::string& complaint : complaints) std::cerr << name << ": " << complaint << std::endl;
}

// In a process of its own: a device does not change its class.
static bool drawApart(const std::string& name, bool isMedium) {
    const pid_t child = fork();
    if (child == 0) {
        try {
            draw(name, isMedium);
            // _exit() skips the usual flushing at the end of a process, so it is done by hand.
            std::cout.flush();
            // By now the picture is saved, so one that fails for its complaints can still be
            // looked at.
            _exit(complaints.empty() ? EXIT_SUCCESS : EXIT_FAILURE);
        } catch (const std::exception& error) {
            std::cerr << name << ": " << error.what() << std::endl;
            _exit(EXIT_FAILURE);
        }
    }
    int status = 0;
    // The status is 0 only after a normal exit with EXIT_SUCCESS; a child that a signal ended
    // counts as failed.
    return waitpid(child, &status, 0) == child && status == 0;
}

int main(int count, char** arguments) {
    std::vector<std::string> names(arguments + 1, arguments + count);
    if (names.empty())
        for (const auto& [name, draw] : pictures()) names.push_back(name);
    std::filesystem::create_directories(BUILD_FOLDER "/pictures");
    bool done = true;
    for (const std::string& name : names) {
        // Only the part before the colon is looked up. An unknown name spoils the result but does
        // not keep the others from being drawn.
        if (!pictures().count(withoutSubject(name))) {
            std::cerr << "There is no picture " << name << std::endl;
            done = false;
            continue;
        }
        // drawApart() stands before && so that it runs even when something has failed already.
        for (const bool isMedium : {true, false}) done = drawApart(name, isMedium) && done;
    }
    return done ? EXIT_SUCCESS : EXIT_FAILURE;
}
