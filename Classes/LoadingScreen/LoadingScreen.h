#pragma once

#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "NQ/NQSingleton.h"

#include <string>

// The landscape that people look at while the game loads.
class LoadingScreen : public Window, public NQSingleton<LoadingScreen> {
public:
    LoadingScreen();

    // It stays until the game has loaded.
    bool onBackKey() override { return true; }

private:
    void addSky();
    void addGround();
    void addSun();
    void addRays(engine::Sprite* sun);
    void addFlares(engine::Point sun);
    void addGrass();
    void addClouds();
    void addFigure();
    engine::Sprite* addSprite(const std::string& name, int zOrder, engine::Point position = {});

    Batch* batch_;
    // Of the screen and of the ground, in the window's units.
    engine::Size screen_;
    engine::Size ground_;
};
