#pragma once

#include <utility>

// A virtual getter and setter for a field. The getter returns a copy.
#define ACCESSORS(Type, Name, field)                                                                         \
    virtual Type get##Name() const { return field; }                                                         \
    virtual void set##Name(Type value) { field = std::move(value); }
