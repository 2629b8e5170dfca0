#pragma once

#include <map>
#include <memory>

class MapObjectDataBase;

// The records of a farm's objects, by object id. Ids that only the client knows are negative.
using MapObjects = std::map<int, std::shared_ptr<MapObjectDataBase>>;
