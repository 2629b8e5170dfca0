/*
 * Clears state that the client holds, by telling each owner to drop its part; nothing is stored
 * here. The three functions cover requests still open, rewards and other things in progress, and
 * what belongs to the last farm and its player. None of them calls another, so a caller that needs
 * a wider reset has to call each one.
 */
#include "Classes/Network/Forgetting.h"

#include "Classes/Bank/BankRewardDrop.h"
#include "Classes/Chest/Chest.h"
#include "Classes/DailyBonus/DailyBonusHelper.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/League/RatingEggHandler.h"
#include "Classes/LevelUp/LevelUp.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/TreeMapObject.h"
#include "Classes/Market/Market.h"
#include "Classes/NewSettings/PromoCodes.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/Sale/DeviceDiscountsManager.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/User.h"

void forgetOpenRequests() {
    GameLogic::instance()->inviteFriendToFabricComplete(false);
    user().forgetOpenRequests();
    Market::forgetPurchase();
}

void forgetWhatIsUnderWay() {
    RatingEggHandler::instance()->resetRaiting();
    LevelUp::forgetRewards();
    Occasions::instance()->suspendPromises();
    // Objects reached through existing() are skipped if they were never created, so forgetting
    // doesn't create them.
    if (Chest* const chest = Chest::existing()) chest->forgetReward();
    if (BankRewardDrop* const gift = BankRewardDrop::existing()) gift->forgetRewards();
    for (const auto& [id, record] : *user().getMapObjects()) {
        // The ids come from the user's records, and not each one has a tree on the map; for the
        // others the lookup gives null.
        if (auto* const tree = MapController::instance()->getObject<TreeMapObject>(id)) tree->forgetHarvest();
    }
    if (DropController* const drops = DropController::existing()) drops->forgetCredits();
    user().setEntryPoint(EntryPointNone);
    if (TutorialManager* const tutorial = TutorialManager::existing()) tutorial->forgetLesson();
}

void forgetLastFarm() {
    user().forgetFarm();
    DeviceDiscountsManager::instance()->forgetPlayer();
    DailyBonusHelper::instance()->clearOffer();
    PromoCodes::forgetAll();
}
