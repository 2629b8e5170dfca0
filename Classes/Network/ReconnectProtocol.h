#pragma once

// Who wants to know that the game server has answered a login, the first or a later one.
class ReconnectProtocol {
public:
    virtual void onReconnect() = 0;
    virtual ~ReconnectProtocol() = default;
};
