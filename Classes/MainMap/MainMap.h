#pragma once

#include "NQ/NQSingleton.h"
#include "engine/node/Layer.h"

// The farm's map.
class MainMap : public engine::Layer, public NQSingleton<MainMap> {};
