#pragma once

#include <string>

// Names that the engine calls out at turns of its life, such as "event_come_to_background".
namespace engine::notifications {

void post(const std::string& name);

}
