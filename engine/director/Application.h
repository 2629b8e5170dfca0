#pragma once

namespace engine {

// The game as the platform sees it. Constructing it makes it the one application.
class Application {
public:
    Application();
    virtual ~Application();
    static Application* current();

    // Calls the launch callback; 0 when it went well.
    int run();

    virtual bool onLaunch() = 0;
    virtual void startGame() = 0;
    virtual void stopGame() = 0;
    virtual void onBackground() = 0;
    virtual void onForeground() = 0;
    virtual void setAnimationInterval(double seconds);
};

}
