#pragma once

// Who wants to know that the game server has answered a login, the first or a later one.
class ReconnectProtocol {
public:
    virtual void onReconnect() = 0;
    // The machine has slept, and the game's clock is right again. The record is no new one.
    virtual void onCaughtUp() {}
    virtual ~ReconnectProtocol() = default;
};
