#pragma once

#include <string>

class MapObjectDataBase;

// The skeleton that the catalogue names for the record's item. Empty for none.
std::string animationNameOf(const MapObjectDataBase& record);
// The same after the record was given that item, unless it is 0.
std::string getAnimationNameWithArtikul(MapObjectDataBase& record, int artikulId);
