#pragma once

#include "server/Value.h"
#include "server/storage/World.h"

#include <set>
#include <string>

// Tries a command that the server would accept now with each of its keys damaged in turn. The test fails when
// that makes the player richer than the sound command does, or gets nonsense into his farm. The world stays
// as it was. `tried` holds the damages that need not be tried again.
void tryDamaged(server::World& world, int uid, const std::string& command, const server::Members& keys,
                std::set<std::string>& tried);
