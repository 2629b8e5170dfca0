#pragma once

#include "engine/base/Ref.h"
#include "engine/geometry/Geometry.h"
#include "engine/graphics/Texture.h"

#include <string>
#include <vector>

namespace engine {
class Node;
}
class Batch;
class LazyMapTile;

// What never changes on the map: the ground with its tiles, and beyond it hills, sky, moon and clouds.
class MapScenery {
public:
    // Adds its layers, still empty, to the map.
    explicit MapScenery(engine::Node& map);

    void rebuild(bool night);
    // The atlas groups that rebuild takes its pictures from, and the fences of the land for sale.
    static std::vector<std::string> atlasesFor(bool night);
    // Makes the tiles of that part of the map, and switches the sky by it.
    void show(const engine::Rect& viewport);
    Batch* getTilesBatch() const { return tilesBatch_; } // null without tiles

private:
    void preloadGroundAndSky();
    void addGround(bool night);
    void addBackground(bool night);
    void addTrainHills(bool night);
    void addTiles(bool night);

    engine::Node* ground_;
    engine::Node* background_;
    engine::Node* tiles_;
    engine::Node* frontHill_; // between the cells, so that the train drives into it
    Batch* tilesBatch_ = nullptr;
    std::vector<LazyMapTile*> unseenTiles_;
    float horizon_ = 0;
    std::vector<engine::Ref<engine::Texture>> preloaded_;
};
