/*
 * Turns the outcome of watering a friend's tree into something visible on the map. helpWithTree
 * keeps the cell and covers the wait with the loading circle; showHelpWithTree hides the circle
 * and shows either an error message or reward drops at that same cell, so the first has to run
 * before the second.
 */
#include "Classes/GameData/DataHolder.h"
#include "Classes/League/RatingController.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "NQ/Localization/Phrase.h"

void MapController::helpWithTree(engine::Point cell) {
    helpWithTreeCell_ = cell;
    LoadingCircle::show();
}

void MapController::showHelpWithTree(bool ok) {
    LoadingCircle::hide();
    const CellPlaceholder* const cell = MainMapModel::instance()->getPlaceholderAtPos(
        static_cast<int>(helpWithTreeCell_.x), static_cast<int>(helpWithTreeCell_.y));
    if (!cell) return;
    if (!ok)
        return MapMessageController::instance()->showOneInTime(phrase("tree_watering_error"), cell,
                                                               MessageTree, true);

    const NQ::NQAmfCpp* const settings = DataHolder::instance()->settings;
    // Checked before the rating action, so without this setting neither drop is shown and no
    // rating points are asked for.
    if (!settings || !settings->isSet("helpFriendTreeExp")) return;
    DropController& drops = *DropController::instance();
    const engine::Point from = MapMessageController::convertToWorldCordsRelativeCenter(cell, {});
    if (const int points = RatingController::action(RatingAction::FriendsTree, {}); points > 0)
        drops.displayDropAnimation(DropRating, from, "icon_rating.png", points, 0, 1, {});
    drops.displayDropAnimation(DropExp, from, "exp_star.png", settings->at("helpFriendTreeExp").intValue(), 0,
                               1, {});
}
