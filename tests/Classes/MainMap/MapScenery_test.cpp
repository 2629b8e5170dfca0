/*
 * Checks that ground tiles are registered when the static back is made, but get a sprite only on
 * coming into view. The lazy list counts the tiles known, and the batch's siblings count the
 * sprites made.
 */
#include "Classes/MainMap/LazyMapTile.h"
#include "EngineExtensions/Batch/Batch.h"
#include "tests/support/GlScreen.h"
#include "tests/support/MapStage.h"

namespace {

// A device that gets no sky.
class Tiles : public MapStage {
protected:
    Tiles() : MapStage(256) {}

    static int spritesMade() { return map().getTilesBatch()->getParent()->getChildren().count() - 1; }

    GlScreen screen;
};

}

TEST_F(Tiles, GetTheirSpritesWhenTheyFirstComeIntoView) {
    writeAtlas("MapTiles", Letters(4, "RRRR"), {{"pond.png", {0, 0, 4, 4}}});
    setTable(&DataHolder::tiles,
             Record{{"1", Record{{"fileName", "pond.png"}}}, {"2", Record{{"fileName", "unknown.png"}}}});
    const auto tile = [](int id, int x, int y) { return Record{{"artikulId", id}, {"x", x}, {"y", y}}; };
    setTable(&DataHolder::settings,
             Record{{"tilesMap", List{tile(1, 20, 30), tile(2, 21, 30), tile(1, 60, 30)}}});

    map().createStaticBack();
    map().createStaticBack();
    // Tile 2 has no picture in the atlas and is left out, and the second createStaticBack doubles
    // nothing.
    EXPECT_EQ(map().getTilesBatch()->getLazySprites().size(), 2u);
    EXPECT_EQ(spritesMade(), 1);
    // Its top left corner is at (1280, -151) of the map.
    screen.draw(&map());
    EXPECT_EQ(screen.pixel(441, 347).r, 255);
    EXPECT_NE(screen.pixel(441, 350).r, 255);

    // The far tile comes into view, leaves and returns, yet the count stops at 2, so a sprite once
    // made is kept.
    for (const float way : {-2400.0f, 2400.0f, -2400.0f}) {
        map().moveMapToDistance({way, 0}, 0);
        stage.run(0.1f);
    }
    EXPECT_EQ(spritesMade(), 2);
}
