#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "engine/base/Ref.h"
#include "engine/director/Application.h"
#include "engine/node/Scene.h"

#include <sys/time.h>

// The game's life: launch, start and stop, and its trips to the background.
class GameApplication : public engine::Application, public engine::Object, public CallerProtocol {
public:
    bool onLaunch() override;
    void startGame() override;
    void stopGame() override;
    void onBackground() override;
    void onForeground() override;

private:
    // Zero until the first trip.
    timeval backgroundTime_{};
    engine::Ref<engine::Scene> rootScene_;
};
