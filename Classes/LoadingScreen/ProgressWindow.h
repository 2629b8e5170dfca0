#pragma once

#include "Classes/LoadingScreen/ProgressDispatcher.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"

#include <vector>

class BarLine;
class Batch;
class ProgressBar;
namespace engine {
class Sprite;
}

// A window with a bar that shows the loading progress. Stripes move through its filled part all the time.
// Waiting for a server makes no progress, so the bar also creeps ahead, ever more slowly.
class ProgressWindow : public Window, public ProgressProtocol {
public:
    ProgressWindow();

    void setLoadingProgress(float value) override;
    // How much of the bar is filled: at least the progress, and all only with it.
    float getShownProgress() const;

    void update(float seconds) override;

protected:
    // The atlas group "LoadingScreen" and the bar; both are null when the atlas is missing.
    Batch* const batch;
    ProgressBar* bar = nullptr;

private:
    void addStripes();
    void onLineMoveProgress(float fraction);
    void showProgress();

    // Not those in which another window has waited for the player.
    float waitedSeconds_ = 0;
    std::vector<BarLine*> stripes_;
    // A stripe that passes the start of its way comes in again at the end.
    float stripeStart_ = 0;
    float stripeEnd_ = 0;
};
