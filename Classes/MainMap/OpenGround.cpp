/*
 * Asks the map's grid: a cell reported empty is open at once, while any other must exist, have no
 * owner and hold nothing but land.
 */
#include "Classes/MainMap/OpenGround.h"

#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"

#include <algorithm>

bool isOpenGround(int x, int y) {
    MainMapModel& grid = *MainMapModel::instance();
    if (grid.isPlaceholderEmptyAtPos(x, y)) return true;
    const CellPlaceholder* const cell = grid.getPlaceholderAtPos(x, y);
    return cell && !cell->getPlaceholderOwner() &&
           std::ranges::all_of(cell->getCopyOfAllPlaceholderObjects(),
                               [](const engine::Ref<BaseMapObject>& object) { return object->isLand(); });
}
