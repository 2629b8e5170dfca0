/*
 * Makes the autoreleased Call in which the templated create overloads end.
 */
#include "engine/action/Instant.h"

namespace engine {

Call* Call::create(std::function<void(Node*)> function) {
    return autoreleased(new Call(std::move(function)));
}

}
