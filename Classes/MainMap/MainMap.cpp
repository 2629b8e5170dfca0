#include "Classes/MainMap/MainMap.h"

#include "NQ/NQDefine.h"

engine::Point MainMap::getScreenCoordsOfNodeInWindow(const Node* node) const {
    return node ? node->anchoredToWorld({}) - NQDefine::getScreenCenter() : engine::Point();
}
