#pragma once

// Who does something of which the server hears only at its end. He ends it and tells: the game is about to
// leave, or a record of the farm is asked for or has come, which would lack it.
class UntoldProtocol {
public:
    virtual void tellServer() = 0;
    virtual ~UntoldProtocol() = default;
};
