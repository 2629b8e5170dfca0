#pragma once

#include <atomic>
#include <chrono>
#include <functional>
#include <optional>

// What a server offers only when it was started for the headless driver.
namespace server {

class Game;
class WebServer;
class World;

// The system's clock, until it is set; then it runs on from there. One that starts at a given time stands
// wherever it is set, so that a play can be repeated exactly.
class SettableClock {
public:
    explicit SettableClock(std::optional<int> start) : isStanding_(start.has_value()) {
        if (start) set(*start);
    }

    int now() const;
    void set(int time);

private:
    std::chrono::system_clock::time_point base() const;

    const bool isStanding_;
    std::atomic<std::chrono::system_clock::duration> lead_{};
};

// It answers when `catchUp` has seen the commands that came before and the events of the request through, so
// that a game hears of them in the same frame each time.
void serveDriver(WebServer& web, World& world, Game& game, SettableClock& clock,
                 const std::function<void()>& catchUp);

}
