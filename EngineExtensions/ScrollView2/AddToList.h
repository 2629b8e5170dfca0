#pragma once

#include "EngineExtensions/Layout/Placement.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"

// As addTo, for the content of a scroll view: from its upper left corner, y down.
template <class T>
T* addToList(ScrollView2* view, T* node, const Placement& place) {
    if (place.anchorPoint) node->setAnchorPoint(*place.anchorPoint);
    view->addChildAtPos(node, place.position);
    return node;
}
