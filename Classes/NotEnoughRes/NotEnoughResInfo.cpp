/*
 * Works out what an action lacks at the moment of refusal. Each constructor collects what its kind
 * of action needs and passes it, good by good, to addIfShort, which compares it with the stock and
 * fills resources and lastCrop.
 */
#include "Classes/NotEnoughRes/NotEnoughResInfo.h"

#include "Classes/GameData/RecipeData.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/UserController/UserController.h"

static int idOf(const BaseMapObject* object) { return object ? object->getObjectId() : 0; }

NotEnoughResInfo::NotEnoughResInfo(const BaseMapObject* object, int recipe, int count,
                                   _NotEnoughResActionType action)
    : recipeId(recipe), objectId(idOf(object)), actionType(action) {
    // The recipe must exist, as the lookup is used unchecked. Costs are per run: 3 runs at 2
    // pieces need 6, so a stock of 4 leaves 2 missing.
    const Recipe& step = *RecipeData::instance()->getRecipeForId(recipe);
    for (const auto& [id, cost] : step.getCosts()) addIfShort(id, count * cost);
    // What is sown comes back.
    if (step.getProduction().contains(lastCrop)) lastCrop = 0;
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
        // An order that is no longer on the board adds nothing, and NotEnoughRes::show opens no
        // dialog for an empty list.
        addIfShort(box.resourceId, box.count);
    } else if (action == NotEnoughForOrder && user.getOrders().contains(orderId)) {
        for (const auto& [id, count] : user.getOrder(orderId).resources) addIfShort(id, count);
    }
}

NotEnoughResInfo::NotEnoughResInfo(const std::set<int>& wishes)
    : wishIds(wishes), actionType(NotEnoughForWishes) {
    for (const auto& [id, count] : UserController::instance()->getWishData().getWantedGoods(wishes))
        addIfShort(id, count);
    // They are granted without that question.
    lastCrop = 0;
}

void NotEnoughResInfo::addIfShort(int resourceId, int needed) {
    if (needed < 1) return;
    const UserController& user = *UserController::instance();
    const int stock = user.getResourceCount(resourceId);
    if (stock < needed) resources.push_back({resourceId, needed - stock});
    // Independent of the shortage. With 3 needed, a stock of 3 lacks nothing but would be used up;
    // a stock of 2 lacks 1 and would be used up as well; a stock of 5 is left alone, and with 0
    // there is nothing to lose. If several goods qualify, the last one stays.
    if (stock > 0 && stock <= needed && user.isLastResource(resourceId, stock)) lastCrop = resourceId;
}
