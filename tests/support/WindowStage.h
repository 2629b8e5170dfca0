#pragma once

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "EngineExtensions/CallerManager/CallerScheduler.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQDefine.h"
#include "tests/support/FakeClock.h"
#include "tests/support/Finger.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

#include <vector>

// "Interface" with the pictures of a window's frame and those, all as small squares.
inline void writeWindowAtlas(const std::vector<std::string>& pictures) {
    constexpr int kSide = 24;
    std::map<std::string, engine::Rect> frames;
    // A sprite's picture is known by its place in the texture.
    for (const std::string& picture : pictures)
        frames.emplace(picture, engine::Rect(frames.size() + 1, 0, kSide, kSide));
    for (const char* const picture : {"btn_close_window.png", "header_base.png", "header_ending.png"}) {
        frames[picture] = {0, 0, kSide, kSide};
    }
    writeAtlas("Interface", Letters(kSide, std::string(kSide + pictures.size(), 'W')), frames);
}

// The root node with its windows in a running scene.
class WindowStage {
public:
    explicit WindowStage(const std::vector<std::string>& pictures) {
        writeWindowAtlas(pictures);
        CallerScheduler::startScheduler(scene_.get());
        scene_->addChild(&root());
        root().setPosition(NQDefine::getScreenCenter());
        root().addChild(WindowManager::instance());
    }

    static BaseGameNode& root() { return *BaseGameNode::instance(); }
    const TestFolders& folders() const { return folders_; }

    // The time of day passes too.
    void run(float seconds) {
        for (int frame = 0; frame < seconds * 60; ++frame) {
            clock_.advance(1.0 / 60);
            scene_.frames(1);
        }
    }

    // Opens the window and waits for its animation.
    void open(Window* window) {
        WindowManager::instance()->addWindow(window);
        run(0.6f);
    }

    // The n-th button that the window has made.
    static void tap(const Window* window, int number) {
        const engine::Node& button = *window->buttonsController->getChildren().at(number);
        const engine::Size size = button.getContentSize();
        Finger::tap(button.toWorld({size.width / 2, size.height / 2}));
    }

private:
    const TestFolders folders_;
    FakeClock clock_;
    RunningScene scene_;
};
