#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "engine/base/Ref.h"
#include "engine/director/Application.h"
#include "engine/node/Scene.h"

// The game's life: launch, start and stop, and its trips to the background.
class GameApplication : public engine::Application, public engine::Object, public CallerProtocol {
public:
    bool onLaunch() override;
    // A game that was stopped goes on where it was.
    void startGame() override;
    void stopGame() override;
    void onBackground() override;
    // After a short trip the game only reconnects; after a long one it is loaded anew.
    void onForeground() override;

    static bool isInBackground() { return isInBackground_; }

private:
    void applicationWillEnterForegroundCommon();
    bool canResumeQuickly() const;
    void resumeOrReload();
    // The player comes back from a network's login screen. The game goes on once the login has failed.
    void resumeAfterLogin();
    // The two steps of loading anew.
    void loadGame();
    void reloadGame();

    // UNIX seconds; 0 until the first trip.
    int backgroundTime_ = 0;
    static inline bool isInBackground_ = false;
    engine::Ref<engine::Scene> rootScene_;
    bool isRootNodeInitialised_ = false;
};
