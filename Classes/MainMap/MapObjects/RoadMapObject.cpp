/*
 * Places pieces of road, marks the cells under guest and car roads, and hangs the pictures of
 * these in the map's shared road layer. Such a picture is no longer a child of its object, so the
 * object has to look after it: drawBranch shows or hides it by whether the piece is in view, and
 * removeFromMap takes it back before the base class clears up.
 */
#include "Classes/MainMap/MapObjects/RoadMapObject.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"

void RoadMapObject::markCells(const MapObjectDataBase& record) {
    for (int x = record.x; x < record.x + record.getWidth(); ++x) {
        // The footprint grows towards higher x and lower y: a record at (4, 9) that is 2 wide and
        // 3 high covers x 4 to 5 and y 9 down to 7.
        for (int y = record.y; y > record.y - record.getHeight(); --y) {
            CellPlaceholder* const cell = MainMapModel::instance()->getPlaceholderAtPos(x, y);
            if (!cell) {
                reportError(formatString("Starting at imposible placeholder. Coords: {%d, %d}", x, y));
                // A cell off the map is reported and skipped, and the rest of the footprint is
                // still marked.
                continue;
            }
            cell->setLayerId(kLayerId);
            // Walkers on a road are sorted cell by cell.
            cell->setZOrder(MainMapModel::zOrderOf(x, y));
        }
    }
}

RoadMapObject* RoadMapObject::create(const std::string& animationName) {
    auto* const road = engine::autoreleased(new RoadMapObject);
    road->setNeedIgnoreClick(true);
    if (!animationName.empty() && road->initWithAnimationName(animationName, true))
        road->playAnimation("default");
    else
        road->setFrameUsing(false);
    return road;
}

bool RoadMapObject::placeWholeObjectAtPlaceholder(CellPlaceholder* cell) {
    if (!AnimatedMapObject::placeWholeObjectAtPlaceholder(cell)) return false;
    const auto record = getObjectData();
    const NQ::NQAmfCpp* const artikul = record->getArtikulData();
    if (!artikul) {
        reportError("artikul for road not set!");
        return false;
    }
    const std::string roadType = artikul->at("typeInfo").at("roadType").toStr();
    if (roadType == "guestRoad" || roadType == "carRoad") {
        markCells(*record);
        if (getAnimation()) moveToRoadLayer(*record);
    }
    // The visibility test in the next call reads this rectangle, so it has to be brought up to
    // date first.
    updateSelfRect();
    showPictureIfInView();
    return true;
}

// Pieces along x lie lowest, then those along y, then the square ones that join them.
void RoadMapObject::moveToRoadLayer(const MapObjectDataBase& record) {
    const bool isAlongX = record.getWidth() > record.getHeight();
    const bool isAlongY = record.getWidth() < record.getHeight();
    // The bands lie 300 apart, so taking off y sorts pieces within a band without mixing the
    // bands: at y = 10 the three kinds get 107, 407 and 707.
    const int band = isAlongX ? 117 : isAlongY ? 417 : 717;
    const engine::Point anchor =
        MainMapModel::getPositionOfPlaceholder(record.x - (isAlongX ? 1 : 0), record.y - (isAlongY ? 1 : 0));
    // The object's own offset is added by hand, since the picture does not inherit it in the road
    // layer.
    getAnimation()->setPosition(anchor + getPosition());
    MainMap::instance()->getRoadLayer()->addChild(getAnimation(), band - record.y);
}

void RoadMapObject::removeFromMap() {
    SkeletAnimation* const picture = getAnimation();
    // A parent other than this object means that the picture was moved to the road layer. Left
    // there, it would outlast the road on the map.
    if (picture && picture->getParent() != this) {
        picture->setPosition({});
        addChild(picture, 0);
    }
    AnimatedMapObject::removeFromMap();
}

void RoadMapObject::showPictureIfInView() {
    if (getAnimation()) getAnimation()->setVisible(screenRect.intersects(getSelfRect()));
}

void RoadMapObject::drawBranch() {
    showPictureIfInView();
    AnimatedMapObject::drawBranch();
}
