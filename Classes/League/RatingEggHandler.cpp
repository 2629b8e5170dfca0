#include "Classes/League/RatingEggHandler.h"

void RatingEggHandler::addRaitingEgg(int objectId, int slot, int count) {
    if (!isLocked_) eggs_.emplace(std::pair(objectId, slot), count);
}

int RatingEggHandler::takeEggs(int objectId, int slot) {
    if (isLocked_) return 0;
    const auto eggs = eggs_.extract({objectId, slot});
    return eggs ? eggs.mapped() : 0;
}
