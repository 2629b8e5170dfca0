/*
 * Lays a picture on the middle of a grass tile and fits it to the tile's size.
 */
#include "Classes/Shop/ItemTile.h"

#include "EngineExtensions/Layout/Widgets.h"

// The part of the tile that its picture may take.
static constexpr float kLargestPicture = 0.88f;

engine::Sprite* makeItemTile(Batch* shopIcons, engine::Sprite* picture, bool isBig) {
    // The parcel replaces the meadow too, so isBig plays no part here.
    if (!picture) return makePicture(shopIcons, "shop_item_nopreview.png");
    engine::Sprite* const tile =
        makePicture(shopIcons, isBig ? "GrassForBigObjects.png" : "GrassForSmallObjects.png");
    const auto [width, height] = tile->getContentSize();
    addTo(tile, picture, at(middleOf(tile)));
    // On a tile of 200 by 100 the picture gets at most 176 by 88.
    shrinkToFit(picture, width * kLargestPicture, height * kLargestPicture);
    return tile;
}
