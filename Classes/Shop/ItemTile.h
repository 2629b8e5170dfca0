#pragma once

class Batch;

namespace engine {
class Sprite;
}

// The picture on a piece of meadow from the group "ShopIcons"; a parcel for null.
engine::Sprite* makeItemTile(Batch* shopIcons, engine::Sprite* picture, bool isBig);
