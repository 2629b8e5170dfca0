#pragma once

#include <string>

// Names that are called out at turns of the application's life, such as "event_come_to_background". They
// go to the log.
namespace engine::notifications {

void post(const std::string& name);

}
