#include "Classes/NotEnoughRes/NotEnoughResInfo.h"

#include "Classes/GameData/RecipeData.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/UserController/UserController.h"

static int idOf(const BaseMapObject* object) { return object ? object->getObjectId() : 0; }

NotEnoughResInfo::NotEnoughResInfo(const BaseMapObject* object, int recipe, int count,
                                   _NotEnoughResActionType action)
    : recipeId(recipe), objectId(idOf(object)), actionType(action) {
    for (const auto& [id, cost] : RecipeData::instance()->getRecipeForId(recipe)->getCosts())
        addIfShort(id, count * cost);
}

NotEnoughResInfo::NotEnoughResInfo(const BaseMapObject* object, Resource needed,
                                   _NotEnoughResActionType action)
    : objectId(idOf(object)), actionType(action) {
    addIfShort(needed.id, needed.count);
}

NotEnoughResInfo::NotEnoughResInfo(int orderOrBoxId, _NotEnoughResActionType action)
    : orderId(orderOrBoxId), actionType(action) {
    UserController& user = *UserController::instance();
    if (action == NotEnoughForTrainBox) {
        const TrainBox& box = user.getTrainData().getBoxById(orderId);
        addIfShort(box.resourceId, box.count);
    } else if (action == NotEnoughForOrder && user.getOrders().contains(orderId)) {
        for (const auto& [id, count] : user.getOrder(orderId).resources) addIfShort(id, count);
    }
}

NotEnoughResInfo::NotEnoughResInfo(const std::set<int>& wishes)
    : wishIds(wishes), actionType(NotEnoughForWishes) {
    for (const auto& [id, count] : UserController::instance()->getWishData().getWantedGoods(wishes))
        addIfShort(id, count);
}

void NotEnoughResInfo::addIfShort(int resourceId, int needed) {
    if (needed < 1) return;
    const int stock = UserController::instance()->getResourceCount(resourceId);
    if (stock < needed) resources.push_back({resourceId, needed - stock});
}
