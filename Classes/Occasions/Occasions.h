#pragma once

#include "Classes/Occasions/Promises.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "EngineExtensions/Windows/WindowManager/WindowManagerProtocol.h"
#include "NQ/NQSingleton.h"

#include <functional>
#include <optional>
#include <vector>

// What comes by itself, unasked by the player. Occasions.cpp has a table of what each waits for. Devices
// remember the numbers: new ones go to the end.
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
    HelpLesson,
};

// Lets what comes by itself interrupt the player one after the other, and only when he is free for it.
class Occasions : public NQSingleton<Occasions>, public CallerProtocol, public WindowManagerProtocol {
public:
    Occasions();

    // Whether nothing is going on that it waits for.
    bool mayCome(Occasion occasion) const;
    // Calls that as soon as it may come, and never from within another function.
    void await(Occasion occasion, std::function<void()> come);
    // The same for one that comes again if its window was not closed by the player: after a load that has
    // swept it away, or at the next start.
    void await(const Promise& promise, std::function<void()> come);
    // Whether one waits for its turn.
    bool isAwaited(Occasion occasion) const;
    // Looks for those that may come until none waits. Ends with all deferred calls.
    void letCome();

    // Around a new record of the farm, which holds the rewards of what was promised.
    void suspendPromises();
    void renewPromises();
    // The player has closed that window, or is about to.
    void endWith(const Window* window);

    // Notes the window of the occasion that is coming.
    bool addingNewWindow(Window* window) override;
    bool removingWindow(Window* window) override;

private:
    struct Waiting {
        Occasion occasion;
        std::function<void()> come;
        int playerUid;
        std::optional<Promise> promise;
        int freeMoments = 0;
    };

    void add(Waiting waiting);
    void lookAfter(float seconds);
    void letNextCome();
    bool isWindowOpen() const;

    std::vector<Waiting> waiting_; // in the order in which they come
    // The window and the promise of the occasion that came last.
    engine::WeakRef<Window> latestWindow_;
    std::optional<Promise> latestPromise_;
    bool isComing_ = false;
};
