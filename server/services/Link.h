#pragma once

#include "server/Value.h"

namespace server {

// The way to one client. Nothing here waits, and any thread may call it.
class Link {
public:
    virtual ~Link() = default;

    virtual void send(const Value& message) = 0;
    // What was sent before still arrives.
    virtual void close() = 0;
    // Whether the client may still be listening here although it has given the link up.
    virtual bool lingers() const { return false; }
};

}
