#pragma once

#include "Classes/LoadingScreen/ProgressWindow.h"
#include "NQ/NQSingleton.h"

// The landscape that people look at while the game loads.
class LoadingScreen : public ProgressWindow, public NQSingleton<LoadingScreen> {
public:
    LoadingScreen();

    // Closes every window above the heads-up interface, and opens a new loading screen.
    static void replaceAllWindows();

    // For good: the next one begins with an empty bar.
    void close() override;
    // It stays until the game has loaded.
    bool onBackKey() override { return true; }
    // A window above it would half cover the bar and the notice, so they make way.
    void disableButtons() override;
    void enableButtons() override;

private:
    void addSky();
    void addGround();
    void addSun();
    void addRays(engine::Sprite* sun);
    void addFlares(engine::Point sun);
    void addGrass();
    void addClouds();
    void addNoticeBelowBar();
    void showBarAndNotice(bool shown);

    Node* notice_ = nullptr;
    // The sizes of the screen and of the ground, in the window's units.
    engine::Size screen_;
    engine::Size ground_;
};
