#pragma once

#include "Classes/GameData/Resource.h"

#include <set>
#include <vector>

class BaseMapObject;

// What the player could not do.
enum _NotEnoughResActionType : int {
    NotEnoughToClear = 0,
    NotEnoughToProduce = 1,
    NotEnoughForGuest = 2,
    NotEnoughForChest = 3,
    NotEnoughForWishes = 4,
    NotEnoughForOrder = 5,
    NotEnoughForTrainBox = 6,
    NotEnoughForNothing = 7,
};

// What an action lacks at the moment when it is refused.
struct NotEnoughResInfo {
    std::vector<Resource> resources; // with the counts that are missing
    int lastCrop = 0;                // if the action takes all that the player has of one
    int recipeId = 0;
    int orderId = 0; // a slot of the orders board, or a box of the train
    // What the action was aimed at, or 0. It may have left the map since.
    int objectId = 0;
    std::set<int> wishIds;
    _NotEnoughResActionType actionType = NotEnoughForNothing;

    NotEnoughResInfo() = default;
    // For so many runs of the recipe.
    NotEnoughResInfo(const BaseMapObject* object, int recipe, int count, _NotEnoughResActionType action);
    NotEnoughResInfo(const BaseMapObject* object, Resource needed, _NotEnoughResActionType action);
    NotEnoughResInfo(int orderOrBoxId, _NotEnoughResActionType action);
    explicit NotEnoughResInfo(const std::set<int>& wishes);

private:
    void addIfShort(int resourceId, int needed);
};
