/*
 * Finds the object that another one stands for, through the cell that holds it: the cell's owner
 * if that is land or a yard with this part, else the object itself.
 */
#include "Classes/MainMap/MapObjects/WhatIsMeant.h"

#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/MapObjects/YardMapObject.h"

BaseMapObject& whatIsMeantBy(BaseMapObject& seen) {
    const CellPlaceholder* const cell = seen.getCellPlaceholder();
    BaseMapObject* const owner = cell ? cell->getPlaceholderOwner() : nullptr;
    const auto* const yard = dynamic_cast<const YardMapObject*>(owner);
    return owner && (owner->isLand() || (yard && yard->isMapObjectPartOfYard(&seen))) ? *owner : seen;
}
