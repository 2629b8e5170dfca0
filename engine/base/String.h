#pragma once

#include "engine/base/Object.h"

#include <string>

namespace engine {

// A text that is shared like any object, for callbacks and property lists.
class String : public Object {
public:
    explicit String(std::string text) : value(std::move(text)) {}
    static String* create(std::string text) { return autoreleased(new String(std::move(text))); }

    const std::string value;
};

}
