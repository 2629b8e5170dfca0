#pragma once

#include "engine/node/Node.h"

// A cell of the map, which carries the objects that stand on it.
class CellPlaceholder : public engine::Node {};
