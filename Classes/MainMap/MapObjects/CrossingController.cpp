/*
 * Looks the crossing up afresh for each request and passes it on; without a crossing the
 * controller's flags stay unchanged.
 */
#include "Classes/MainMap/MapObjects/CrossingController.h"

#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/CrossingMapObject.h"

void CrossingController::closeCross() {
    if (CrossingMapObject* const crossing = MapController::instance()->getCrossing()) crossing->close();
}

void CrossingController::openCross() {
    if (CrossingMapObject* const crossing = MapController::instance()->getCrossing()) crossing->open();
}
