/*
 * Measures the hit area by its target's touch frame, empty without a target, and hands a push to
 * the main map.
 */
#include "Classes/MainMap/MapObjects/MapObjectButton.h"

#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"

engine::Size MapObjectButton::touchSize() const {
    auto* const object = static_cast<BaseMapObject*>(getTarget());
    return object ? object->touchFrame().size : engine::Size();
}

void MapObjectButton::pushButton() { MainMap::instance()->mapObjectButtonPushed(this); }
