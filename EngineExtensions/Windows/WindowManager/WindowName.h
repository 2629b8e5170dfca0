#pragma once

#include "EngineExtensions/Windows/WindowManager/Window.h"

#include <string_view>
#include <typeinfo>

// Windows lie in the global namespace: there the type's name is the class name behind its length.
inline std::string_view classNameOf(const Window& window) {
    const std::string_view name = typeid(window).name();
    return name.substr(name.find_first_not_of("0123456789"));
}
