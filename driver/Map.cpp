/*
 * Turns cells and map objects into screen pixels for the finger, and scrolls the map where that is
 * needed. Points start on the map layer, go through toWorld and end in toPixels; as scrolling
 * changes that result, it is worked out only after the map has moved. What can't be reached ends
 * in a Failure.
 */
#include "driver/Map.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/MainMap/MapObjects/WhatIsMeant.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/UserController.h"
#include "NQ/NQDefine.h"
#include "driver/Failure.h"
#include "driver/Game.h"
#include "driver/Screen.h"
#include "driver/Sight.h"

using engine::Point;

namespace driver::map {

// The part of the screen at each edge where the heads-up interface is.
static constexpr float kMargin = 0.2f;
static constexpr double kStrokeSecondsACell = 0.1;

static MainMap& theMap() {
    MainMap* const map = MainMap::existing();
    if (!map || !map->isInScene()) throw Failure("there is no map");
    return *map;
}

// The margin is a share of each side: 0.2 on a width of 1000 accepts x from 200 to 800, and 0
// accepts the whole screen.
static bool isWithinScreen(Point point, float margin) {
    const Point size{NQDefine::width(), NQDefine::height()};
    return engine::Rect(size * margin, engine::Size{size.x, size.y} * (1 - 2 * margin)).contains(point);
}

// These take points of the map layer.

// A lesson holds the map still: what it asks for must be in view.
static void centreOn(Game& game, Point point) {
    if (theMap().getLockMapScrollingTargets().contains(TutorialManager::existing())) return;
    theMap().cancelMoving();
    // The move is relative: with the layer at (-100, 0) and the point at (300, 50) it is (-200,
    // -50), which takes the layer to (-300, -50).
    theMap().moveMapToDistance(-point - theMap().getPosition(), 0);
    game.runFrame();
}

static Point reachPoint(Game& game, Point point) {
    if (!isWithinScreen(theMap().toWorld(point), kMargin)) centreOn(game, point);
    // Near the field's edge, or in a lesson, the point may stay in the margin; that will do as
    // long as it is on the screen.
    if (!isWithinScreen(theMap().toWorld(point), 0)) throw Failure("the map can't be scrolled that far");
    return screen::toPixels(theMap().toWorld(point));
}

// The middle of its cells, or else of its picture.
static Point middleOf(const BaseMapObject& object, const MapObjectDataBase& record) {
    if (object.getIsPlaceholderOwner()) {
        // Cells count up in x and down in y from the placeholder: 3 by 3 gives (1, -1). Division
        // drops the remainder, so 2 by 2 stays at (0, 0).
        const int toMiddleX = (record.getWidth() - 1) / 2;
        const int toMiddleY = (1 - record.getHeight()) / 2;
        return object.getCellPlaceholder()->getPosition() +
               MainMapModel::getPositionOfPlaceholder(toMiddleX, toMiddleY);
    }
    const engine::Rect picture = object.getSelfRect();
    return picture.origin.midpoint({picture.maxX(), picture.maxY()});
}

void lookAt(Game& game, Point cell) { centreOn(game, MainMapModel::positionOf(cell)); }

Point reach(Game& game, Point cell) { return reachPoint(game, MainMapModel::positionOf(cell)); }

Point reachObject(Game& game, int artikulId, int number) {
    for (const auto& [id, record] : *UserController::instance()->getMapObjects()) {
        const BaseMapObject* const object = MapController::instance()->getObjectFromContainer(id);
        // The countdown comes last, so that only objects standing on the map are counted, from 1.
        if (record->getArtikulId() == artikulId && object && object->getCellPlaceholder() && --number == 0)
            return reachObject(game, *record);
    }
    throw Failure("there is no such object on the map");
}

Point reachObject(Game& game, const MapObjectDataBase& record) {
    // Held, as another farm may come while the map is scrolled.
    const engine::Ref<BaseMapObject> object =
        MapController::instance()->getObjectFromContainer(record.objectId);
    if (!object || !object->getCellPlaceholder()) throw Failure("the object is not on the map");
    // This only scrolls; the point to touch comes from Sight, since something else may cover the
    // middle.
    reachPoint(game, middleOf(*object, record));
    const std::optional<Point> seen = Sight(game).middleOf(whatIsMeantBy(*object));
    if (!seen) throw Failure("nothing of the object is to be seen");
    return *seen;
}

void carryCloud(Game& game, Point cell, double seconds) {
    const CellPlaceholder& holder = *theMap().getRainHolder();
    BaseMapObject* const cloud = holder.getPlaceholderOwner();
    if (!cloud) throw Failure("there is no cloud");
    const Point grip = cloud->touchFrame().origin;
    const Point from = holder.getPosition() + cloud->getPosition() + grip;
    centreOn(game, from);
    game.press(screen::toPixels(theMap().toWorld(from)));
    const Point to = MainMapModel::positionOf(cell) + grip;
    // Centres halfway between cell and finger: with the cell at (400, 100) and a grip of (60, 40),
    // the finger goes to (460, 140) and the centre is (430, 120).
    centreOn(game, to - grip / 2);
    game.moveFinger(screen::toPixels(theMap().toWorld(to)), kStrokeSecondsACell);
    game.wait(seconds);
    game.lift();
}

void dragOver(Game& game, const std::vector<Point>& cells) {
    for (const Point cell : cells) {
        game.moveFinger(reach(game, cell), kStrokeSecondsACell);
        // What is carried rides beside the finger.
        if (const BaseMapObject* const carried = theMap().getCurSessionMovingObject()) {
            // Asked again, as the map may have moved since. With finger and target at (500, 300)
            // and the object at (540, 330), the finger goes to (460, 270), which brings the object
            // onto the target.
            const Point target = reach(game, cell);
            const Point place = screen::toPixels(theMap().getScreenCoordsOfObject(carried));
            game.moveFinger(game.finger() + target - place, kStrokeSecondsACell);
        }
    }
}

}
