/*
 * Prints each posted name to standard output as a flushed line.
 */
#include "engine/director/Notifications.h"

#include <iostream>

namespace engine::notifications {

void post(const std::string& name) { std::cout << name << std::endl; }

}
