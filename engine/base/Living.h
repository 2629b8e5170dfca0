#pragma once

#include <vector>

namespace engine {
class Object;
}

// The roll of all nodes and textures that exist, whoever holds them: for finding leaks.
namespace engine::living {

// None is kept until this is called, which must be before the game starts.
void keepRoll();

void add(Object* object);
void remove(Object* object);
// In no order.
std::vector<Object*> all();

}
