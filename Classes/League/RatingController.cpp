/*
 * Turns one thing the player did into points for the weekly league. action() first checks that the
 * week still counts and that the player's level is high enough, then pointsFor() works out the
 * value, which is added to the weekly data. What the argument means depends on the action. Guests,
 * train boxes and the last order are read from the player's present state, so the call must come
 * while that state still holds what is to be scored.
 */
#include "Classes/League/RatingController.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/League/HarvestPoints.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/UserController/UserController.h"

#include <cstdint>

using NQ::NQAmfCpp;

static std::int64_t worthOf(int resourceId, int count) {
    // An unknown resource is worth nothing. One widened factor keeps the product from overflowing
    // an int.
    const NQAmfCpp* const resource = DataHolder::instance()->getResourceById(resourceId);
    return resource ? std::int64_t{resource->at("levelMin").intValue()} * count : 0;
}

static std::int64_t pointsFor(RatingAction kind, int argument, const NQAmfCpp& settings) {
    UserController& user = *UserController::instance();
    const auto setting = [&settings](const char* key) { return settings.at(key).intValue(); };
    switch (kind) {
    case RatingAction::Harvest:
        return harvestPoints(settings, user.getSelfLevel(),
                             RecipeData::instance()->getRecipeForId(argument)->getLevelMin());
    case RatingAction::GuestOrder: {
        const GuestOrderData* const order = user.getGuestBySlot(argument);
        return order ? worthOf(order->resourceId, order->count) * setting("updateCoeffGuestDone") : 0;
    }
    case RatingAction::OwnTrainBox:
    case RatingAction::FriendsTrainBox: {
        const TrainBox& box = user.getTrainData().getBoxById(argument);
        return worthOf(box.resourceId, box.count) * setting("updateCoeffTrainBoxDone");
    }
    // The coefficient applies to the whole sum: two goods of level 5 and one of level 8 are worth
    // 18, which a coefficient of 2 makes 36.
    case RatingAction::Order: {
        std::int64_t worth = 0;
        for (const auto& [id, count] : user.getLastDoneOrder().resources) worth += worthOf(id, count);
        return worth * setting("updateCoeffOrderDone");
    }
    case RatingAction::FullTrain:
        return user.getTrainData().reward.rating;
    case RatingAction::DestroyedObject:
        return setting("ratingValueDestroyObject");
    case RatingAction::FriendsTree:
        return setting("ratingValueFriendTreeDone");
    }
    return 0;
}

int RatingController::action(RatingAction kind, const NQAmfCpp& argument) {
    UserController& user = *UserController::instance();
    const NQAmfCpp* const settings = DataHolder::instance()->ratingSettings;
    if (LeagueUtils::instance()->getVariables(RatingType::Week).countingStopped || !settings) return 0;
    if (user.getSelfLevel() < settings->at("levelMin").intValue()) return 0;

    // Narrowed only here, after all factors are in.
    const int points = static_cast<int>(pointsFor(kind, argument.intValue(), *settings));
    user.getLeagueData(RatingType::Week).addValue(points);
    return points;
}
