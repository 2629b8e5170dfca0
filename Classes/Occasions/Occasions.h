#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "EngineExtensions/Windows/WindowManager/WindowManagerProtocol.h"
#include "NQ/NQSingleton.h"

#include <functional>
#include <vector>

// What comes by itself, unasked by the player. Occasions.cpp has a table of what each waits for.
enum class Occasion {
    LevelUp,
    Gift,
    LeagueResult,
    FactoryStop,
    WallPost, // the question whether the player's friends may hear of a feat
    Rating,
    Sale,
    Advertisement,
    NightLesson,
    DayChange,
    TrainReward,
};

// Lets what comes by itself interrupt the player one after the other, and only when he is free for it.
class Occasions : public NQSingleton<Occasions>, public CallerProtocol, public WindowManagerProtocol {
public:
    Occasions();

    // Whether nothing is going on that it waits for.
    bool mayCome(Occasion occasion) const;
    // Calls that now, or as soon as it may come.
    void await(Occasion occasion, std::function<void()> come);
    // Whether one waits for its turn.
    bool isAwaited(Occasion occasion) const;
    // Those that wait don't come any more.
    void cancel(Occasion occasion);
    // Calls those that may come by now, and looks again until none waits. Ends with all deferred calls.
    void letCome();

    // Notes the window of the occasion that is coming.
    bool addingNewWindow(Window* window) override;

private:
    struct Waiting {
        Occasion occasion;
        std::function<void()> come;
        int playerUid;
    };

    std::vector<Waiting> waiting_; // in the order in which they come
    engine::WeakRef<Window> latestWindow_;
    bool isComing_ = false;
};
