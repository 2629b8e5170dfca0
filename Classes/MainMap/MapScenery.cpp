/*
 * Builds the map's backdrop in four layers, which the constructor adds once and rebuild empties
 * and fills again for day or night. On a low-memory device only ground and tiles are attempted;
 * hills, sky, moon and clouds are left out. The layers own the pictures, so the tile batch and the
 * list of unseen tiles hold plain pointers that are good only until the next rebuild. Tiles are
 * placed first and turned on later by show, which takes the visible part of the map and compares
 * it with their rectangles, and with the horizon that the train hills set.
 */
#include "Classes/MainMap/MapScenery.h"

#include "Classes/Benchmark/Benchmark.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/MainMap/LazyMapTile.h"
#include "Classes/MainMap/MainMapModel.h"
#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/Random.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"
#include "engine/file/Missing.h"
#include "engine/graphics/TextureCache.h"

using namespace engine;

// In points. The ground is centred on y 0, so it reaches from -1740 to 1740.
static constexpr Size kField{6960, 3480};
static constexpr Point kBackHills{3503, 1430};
static constexpr Point kTrainHill{2260, 1260};
static constexpr float kTileUnit = 64;
// One above the smallest int, which leaves nearly the whole range above the backdrop. Ground,
// background and tiles add 0, 1 and 5 to it.
static constexpr int kLowestZOrder = -2147483647;
static constexpr int kFrontHillZOrder = 229;

static float widthOf(const Node* node) { return node->getContentSize().width; }
static float heightOf(const Node* node) { return node->getContentSize().height; }
// Holds only for a node whose anchor is its middle.
static float rightEdgeOf(const Node* node) { return node->getPosition().x + widthOf(node) / 2; }

static std::string nameFor(const std::string& name, bool night) { return night ? name + "_night" : name; }

// The picture, repeated over the width of the field. Null when it is missing.
static Sprite* addAcrossField(Node* layer, const std::string& file, Point middle) {
    Sprite* const sprite = Sprite::create(file);
    if (!sprite) return nullptr;
    // This makes the sprite as wide as the field, but the picture repeats there only if its
    // texture wraps with GL_REPEAT.
    sprite->setTextureRect({0, 0, kField.width, heightOf(sprite)});
    return addTo(layer, sprite, at(middle));
}

// The wrap mode belongs to the texture, so it affects every sprite that shares it.
static void repeatTexture(Sprite& sprite) {
    sprite.getTexture()->setParameters({.wrapS = GL_REPEAT, .wrapT = GL_REPEAT});
}

// Low hills that go on from an edge, to the right (1) or to the left (-1), each a point over the last.
static Sprite* addHillRow(Batch* group, float edge, float direction, int count) {
    Sprite* hill = nullptr;
    for (int i = 0; i < count; ++i) {
        hill = addPicture(group, "MainBgTile.png", at(0, 0).z(3));
        // Neighbours overlap by one point, so that no gap shows. With an edge at 500 and hills 100
        // wide, the first going right spans 499 to 599, the next 598 to 698.
        hill->setPosition({edge + direction * (widthOf(hill) / 2 - 1), kBackHills.y - 45});
        edge += direction * (widthOf(hill) - 1);
    }
    return hill;
}

// It appears somewhere in the band, drifts to the right edge, and begins again.
static void moveCloud(Sprite* cloud, float bandBottom, float bandHeight) {
    const float x = std::trunc(randomFraction() * 0.9f * kField.width);
    const float y = bandBottom + bandHeight * randomFraction();
    // Made transparent before it jumps to its new place, so the jump is not seen.
    cloud->setOpacity(0);
    cloud->setPosition({x, y});
    // The last step calls this function again, which draws new random values for the next round. A
    // fraction of 0.5 gives a wait of 6 seconds and a drift of 350.
    cloud->runAction(Sequence::create(
        {Delay::create(std::trunc(randomFraction() * 12)), FadeIn::create(1),
         MoveTo::create(std::trunc(randomFraction() * 400 + 150), {kField.width, y}), FadeOut::create(1),
         Call::create([=](Node*) { moveCloud(cloud, bandBottom, bandHeight); })}));
}

MapScenery::MapScenery(Node& map)
    : ground_(addTo(&map, Node::create(), at(kField.width / 2, 0).z(kLowestZOrder))),
      background_(addTo(&map, Node::create(), at(0, 0).z(kLowestZOrder + 1))),
      tiles_(addTo(&map, Node::create(), at(0, 0).z(kLowestZOrder + 5))),
      frontHill_(addTo(&map, Node::create(), at(0, 0).z(kFrontHillZOrder))) {}

void MapScenery::rebuild(bool night) {
    // The pointers go before the layers drop the tiles and the batch they point to. The batch
    // stays null if addTiles gives up early.
    unseenTiles_.clear();
    tilesBatch_ = nullptr;
    for (Node* const layer : {ground_, background_, tiles_, frontHill_}) layer->removeAllChildren();
    addGround(night);
    if (!Benchmark::instance()->isLowMemoryDevice()) {
        addBackground(night);
        addTrainHills(night);
        // Filled once, for day and night together, and the references then keep the textures
        // loaded through later rebuilds.
        if (preloaded_.empty()) preloadGroundAndSky();
    }
    addTiles(night);
}

// Has to follow the choices in rebuild, including the early end on a low-memory device: a picture
// added there from another atlas needs its group here too.
std::vector<std::string> MapScenery::atlasesFor(bool night) {
    std::vector<std::string> atlases{night ? "MapTilesNight" : "MapTiles"};
    for (const char* const name : {"expansion_1x1", "border_1x1"})
        atlases.push_back("GraphicDump/" + nameFor(name, night) + "/lib");
    if (Benchmark::instance()->isLowMemoryDevice()) return atlases;
    for (const char* const name : {"Background", "TrainHillLeft", "TrainHillRight"})
        atlases.push_back(nameFor(name, night));
    if (night) atlases.emplace_back("Moon");
    return atlases;
}

// Unlike the atlases they have to be decoded, which would hold up the frame in which night falls.
void MapScenery::preloadGroundAndSky() {
    const MayBeMissing optional;
    for (const char* const file : {"ground.png", "ground_night.png", "SkyTile.png", "SkyTile_night.png"})
        preloaded_.emplace_back(TextureCache::instance().addImage(file));
}

void MapScenery::addGround(bool night) {
    Sprite* const grass = addAcrossField(ground_, nameFor("ground", night) + ".png", {});
    if (!grass) return;
    repeatTexture(*grass);
    // Replaces the strip of one picture's height with the full field, so the grass repeats
    // downwards as well as across.
    grass->setTextureRect({{}, kField});
}

void MapScenery::addBackground(bool night) {
    Sprite* const sky = addAcrossField(background_, nameFor("SkyTile", night) + ".png",
                                       {kField.width / 2, kBackHills.y + 186});
    Batch* const group = addBatch(background_, nameFor("Background", night), 2);
    if (!sky || !group) return;
    if (night) repeatTexture(*sky);

    const Sprite* const left = addPicture(group, "MainBgLeft.png", at(kBackHills));
    Sprite* const right = addPicture(group, "MainBgRight.png", at(0, 0));
    right->setPosition({rightEdgeOf(left) + widthOf(right) / 2 - 1, kBackHills.y});
    const Sprite* const lowHill = addHillRow(group, rightEdgeOf(right), 1, 4);
    addHillRow(group, kBackHills.x - widthOf(left) / 2, -1, 6);

    // The clouds' band starts 20 points above the top of the low hills, which share one height, so
    // the last one of the right row serves for all.
    const float aboveHills = lowHill->getPosition().y + heightOf(lowHill) / 2 + 20;
    for (int i = 0; i < 5; ++i) {
        const char* const picture = randomFraction() < 0.5f ? "Cloud1.png" : "Cloud2.png";
        moveCloud(addPicture(group, picture, at(0, 0).z(3)), aboveHills, 0.6f * heightOf(sky));
    }
}

void MapScenery::addTrainHills(bool night) {
    const Sprite* const left =
        addPicture(addBatch(background_, nameFor("TrainHillLeft", night), 3), "TrainHillLeft.png",
                   at(kTrainHill + (night ? Point{-26, 3} : Point{-33, 6})));
    Sprite* const right = addPicture(addBatch(frontHill_, nameFor("TrainHillRight", night), kFrontHillZOrder),
                                     "TrainHillRight.png", at(0, 0));
    // At this distance the two halves would just touch. The offsets push them into each other, by
    // 261 points at night (287 - 26) and 289 by day (322 - 33).
    const Point beside = kTrainHill + Point{(widthOf(left) + widthOf(right)) / 2, 0};
    right->setPosition(beside + (night ? Point{-287, 34} : Point{-322, 35}));
    // The lower edge of the right hill. Where no hills are built it keeps its former value, at
    // first 0.
    horizon_ = right->getPosition().y - heightOf(right) / 2;

    if (!night) return;
    Sprite* const moon = addPicture(addBatch(background_, "Moon", 1), "Moon.png", at(0, 0));
    moon->setPosition({rightEdgeOf(right) + widthOf(moon) / 2 + 40, horizon_ + heightOf(right) - 20});
}

void MapScenery::addTiles(bool night) {
    const DataHolder& data = *DataHolder::instance();
    if (!data.settings || !data.settings->isSet("tilesMap")) return;
    tilesBatch_ = addBatch(tiles_, night ? "MapTilesNight" : "MapTiles");
    if (!tilesBatch_) return;
    const Point origin{0, MainMapModel::getPositionOfPlaceholder(0, 135).y - 4096};
    tilesBatch_->setPosition(origin);
    tilesBatch_->setEnableBatching(false);

    const NQ::NQAmfCpp& layout = data.settings->at("tilesMap");
    for (int i = 0; i < layout.size(); ++i) {
        const NQ::NQAmfCpp& entry = layout[i];
        const std::string picture =
            data.getTileById(entry.at("artikulId").intValue())->at("fileName").toStr();
        const int row = entry.at("y").intValue();
        // Rows further up the map are drawn first: row 10 gets 990, row 11 gets 989 and lies
        // behind it.
        auto* const tile = tilesBatch_->addLazySprite<LazyMapTile>(picture, 1000 - row);
        if (!tile) continue;
        const Point topLeft = origin + at(entry.at("x").intValue(), row).position * kTileUnit;
        // The size comes from the atlas frame, so the rectangle is known before the tile has a
        // sprite. It extends down from the top left corner, to match the anchor.
        const Size size = tilesBatch_->batchSpriteFrameByName(picture)->getOriginalSize();
        tile->setAnchorPoint({0, 1});
        tile->setPosition(topLeft);
        tile->setSelfRect({topLeft - Point{0, size.height}, size});
        unseenTiles_.push_back(tile);
    }
}

void MapScenery::show(const Rect& viewport) {
    // While the view ends at or below the horizon, the whole background is hidden.
    background_->setVisible(horizon_ < viewport.maxY());
    for (LazyMapTile* const tile : unseenTiles_) {
        if (tile->getSelfRect().intersects(viewport)) tile->setVisible(true);
    }
    // Done after the loop, so the list doesn't change while it is walked. A tile that still has no
    // sprite stays in it and is tried again at the next call.
    std::erase_if(unseenTiles_, [](const LazyMapTile* tile) { return tile->getSprite() != nullptr; });
}
