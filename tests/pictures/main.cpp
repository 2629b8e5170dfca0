#include "Classes/BaseGameNode/BaseGameNode.h"
#include "EngineExtensions/CallerManager/CallerScheduler.h"
#include "engine/director/Director.h"
#include "engine/node/ColorLayer.h"
#include "tests/pictures/Picture.h"
#include "tests/support/FakeJava.h"
#include "tests/support/GameFiles.h"
#include "tests/support/TestFolders.h"

#include <sys/wait.h>
#include <unistd.h>

#include <exception>
#include <filesystem>
#include <iostream>
#include <map>
#include <vector>

static constexpr engine::ColorAlpha kGrass{0x7f, 0xbf, 0x4d, 255};

static std::map<std::string, Picture::Draw>& pictures() {
    static std::map<std::string, Picture::Draw> all;
    return all;
}

Picture::Picture(const std::string& name, Draw draw) { pictures()[name] = std::move(draw); }

Stage::Stage(const std::string& name, bool isMedium)
    : name_(name), suffix_(isMedium ? "-med" : ""), screen_(isMedium ? 960 : 480, isMedium ? 640 : 320) {
    useGameFiles(BUILD_FOLDER "/package");

    engine::Scene* const scene = engine::Scene::create();
    engine::Director::instance().runScene(scene);
    CallerScheduler::startScheduler(scene);
    const engine::Size window = engine::Director::instance().getWindowSize();
    scene->addChild(engine::ColorLayer::create(kGrass, window), -1);
    scene->addChild(&root());
    root().setPosition({window.width / 2, window.height / 2});
}

Stage::~Stage() { engine::Director::instance().runScene(nullptr); }

engine::Node& Stage::root() { return *BaseGameNode::instance(); }

void Stage::run(float seconds) {
    constexpr int kFramesPerSecond = 60;
    for (int i = 0; i < static_cast<int>(seconds * kFramesPerSecond + 0.5f); ++i) {
        clock_.advance(1.0 / kFramesPerSecond);
        engine::Director::instance().runFrame(1.0f / kFramesPerSecond);
    }
}

void Stage::save(const std::string& step) {
    engine::Director::instance().runFrame(0);
    screen_.savePng(BUILD_FOLDER "/pictures/" + name_ + (step.empty() ? "" : "-" + step) + suffix_ + ".png");
}

static void draw(const std::string& name, bool isMedium) {
    const std::string unique = "ru/quorvo/games/mobile/unique/Unique.";
    const FakeJava java({
        {unique + "getClasspath()Ljava/lang/String;", "tillbrook"},
        {unique + "getAndroidVersion()Ljava/lang/String;", "4.4.2"},
        {unique + "getDeviceName()Ljava/lang/String;", "Pictures"},
        {unique + "getAndroidId()Ljava/lang/String;", "1"},
        {unique + "getTotalRamSize()I", 2000},
        {kDeviceLanguage, "en"},
    });
    const TestFolders folders;
    Stage stage(name, isMedium);
    pictures().at(name)(stage);
    stage.save();
}

// In a process of its own: a device does not change its class.
static bool drawApart(const std::string& name, bool isMedium) {
    const pid_t child = fork();
    if (child == 0) {
        try {
            draw(name, isMedium);
            std::cout.flush();
            _exit(EXIT_SUCCESS);
        } catch (const std::exception& error) {
            std::cerr << name << ": " << error.what() << std::endl;
            _exit(EXIT_FAILURE);
        }
    }
    int status = 0;
    return waitpid(child, &status, 0) == child && status == 0;
}

int main(int count, char** arguments) {
    std::vector<std::string> names(arguments + 1, arguments + count);
    if (names.empty())
        for (const auto& [name, draw] : pictures()) names.push_back(name);
    std::filesystem::create_directories(BUILD_FOLDER "/pictures");
    bool done = true;
    for (const std::string& name : names) {
        if (!pictures().count(name)) {
            std::cerr << "There is no picture " << name << std::endl;
            done = false;
            continue;
        }
        for (const bool isMedium : {true, false}) done = drawApart(name, isMedium) && done;
    }
    return done ? EXIT_SUCCESS : EXIT_FAILURE;
}
