/*
 * Checks where a road's picture is put and how its cells are marked. A road of a known type has
 * its picture in the map's road layer, apart from the road object, so its place, order, visibility
 * and removal need checks of their own. Each call of lay loads a fresh farm with one road.
 */
#include "Classes/MainMap/MapObjects/RoadMapObject.h"

#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "tests/support/FarmStage.h"

#include <gtest/gtest.h>

class RoadTest : public testing::Test {
protected:
    RoadMapObject& lay(const char* roadType, int width, int height) {
        // Clears the farm before the item table is replaced, so that no road outlives its
        // definition. References from an earlier call are invalid from here on.
        stage.load({});
        setTable(&DataHolder::artikuls,
                 Record{{"1", FarmStage::item({{"choice", "road"}, {"roadType", roadType}}, width, height)}});
        stage.load({FarmStage::object(5, 1, 10, 20)});
        return *MapController::instance()->getObject<RoadMapObject>(5);
    }
    static CellPlaceholder& cell(int x, int y) {
        return *MainMapModel::instance()->getPlaceholderAtPos(x, y);
    }

    FarmStage stage;
    engine::Node& roadLayer = *MainMap::instance()->getRoadLayer();
};

TEST_F(RoadTest, LiesInTheRoadLayerByItsShape) {
    const struct {
        // The shape alone sets the anchor cell and the order: from the same cell 10, 20, a 2 by 1
        // road is anchored at 9, 20 and a 1 by 2 road at 10, 19.
        int width, height, anchorX, anchorY, zOrder;
    } cases[] = {{2, 1, 9, 20, 97}, {1, 2, 10, 19, 397}, {2, 2, 10, 20, 697}};
    for (const auto& [width, height, anchorX, anchorY, zOrder] : cases) {
        const SkeletAnimation& picture = *lay("guestRoad", width, height).getAnimation();
        EXPECT_EQ(roadLayer.getChildren().count(), 1) << "the last one's picture is gone";
        EXPECT_EQ(picture.getPosition(), cell(anchorX, anchorY).getPosition());
        EXPECT_EQ(picture.getZOrder(), zOrder);
        // The far corner of the road, which runs up in x and down in y: for 2 by 2 it is 11, 19.
        const CellPlaceholder& last = cell(9 + width, 21 - height);
        EXPECT_EQ(last.getLayerId(), -100);
        EXPECT_EQ(last.getZOrder(), MainMapModel::zOrderOf(last.getX(), last.getY()));
    }
}

TEST_F(RoadTest, OfNoKnownTypeIsAPlainObject) {
    const RoadMapObject& road = lay("", 1, 1);
    EXPECT_EQ(road.getAnimation()->getParent(), &road);
    // Here the cell carries the object's own id, not the -100 of a road.
    EXPECT_EQ(cell(10, 20).getLayerId(), 5);
}

TEST_F(RoadTest, ShowsItsPictureOnlyInView) {
    RoadMapObject& road = lay("carRoad", 1, 1);
    for (const bool inView : {true, false, true}) {
        // The road lies at x 10, so a view at x 50 misses it; the third round checks that the
        // picture comes back.
        BaseMapObject::screenRect = {cell(inView ? 10 : 50, 20).getPosition(), {10, 10}};
        road.drawBranch();
        EXPECT_EQ(road.getAnimation()->isVisible(), inView);
    }
}
