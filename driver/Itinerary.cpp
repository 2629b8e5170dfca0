/*
 * Lists, as data, the windows and map views to be shown in one run through the game, in legs that
 * build on each other. A leg has the steps that prepare it, then named stops with the steps that
 * bring each one up; a suffix after a hyphen tells variants of a window apart. A step is a text
 * command or a function that works on the game itself, mostly by filling a window and handing it
 * to WindowManager. Building the list touches nothing in the game: the functions look up objects,
 * prices and phrases when they are run, so they count on the legs before them.
 */
#include "driver/Itinerary.h"

#include "Ads/AdWindow.h"
#include "Classes/Alerts/AlertType.h"
#include "Classes/Alerts/Alerts.h"
#include "Classes/Alerts/SilenceAlert.h"
#include "Classes/Assistance/AssistanceWindow.h"
#include "Classes/Bank/Bank.h"
#include "Classes/Bank/BankPlatform.h"
#include "Classes/Bank/BankRewardDrop.h"
#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/Barn/BarnSilo.h"
#include "Classes/BrillianceFactory/BrillianceFactoryWindow.h"
#include "Classes/BrillianceFactory/FactoryProductionStoppedWindow.h"
#include "Classes/Chest/Chest.h"
#include "Classes/Collections/CollectionItemWindow.h"
#include "Classes/Collections/CollectionsController.h"
#include "Classes/Collections/CollectionsFriendHelpWindow.h"
#include "Classes/Collections/CollectionsFriendNeedHelpWindow.h"
#include "Classes/Collections/CollectionsInfoWindow.h"
#include "Classes/Collections/CollectionsSlotWindow.h"
#include "Classes/Collections/CollectionsThanksWindow.h"
#include "Classes/Collections/CollectionsWindow.h"
#include "Classes/Collections/InviteFriendsFromCollectionsWindow.h"
#include "Classes/ConfirmClosingGame/ConfirmClosingGame.h"
#include "Classes/Courier/CourierDialog.h"
#include "Classes/DailyBonus/DailyBonus.h"
#include "Classes/Dialog/Dialog.h"
#include "Classes/Friends/ChoiceNetworkWindow.h"
#include "Classes/Friends/Friends.h"
#include "Classes/Friends/PublishConfirmWindow.h"
#include "Classes/Friends/SocialFriendInviteWindow.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/Resource.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/GameLogic/Money.h"
#include "Classes/House/House.h"
#include "Classes/HouseUpgrade/HouseSpeedupWindow.h"
#include "Classes/HouseUpgrade/HouseUpgradeWindow.h"
#include "Classes/HouseUpgrade/UpgradeHouseResourceWindow.h"
#include "Classes/LastCrop/LastCrop.h"
#include "Classes/League/EggsLeague/EggsLeagueRewardWindow.h"
#include "Classes/League/LeagueInfoWindow.h"
#include "Classes/League/LeagueRewardWindow.h"
#include "Classes/League/LeagueWindow.h"
#include "Classes/LevelUp/LevelUp.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/MainMap/ConfirmDeletion.h"
#include "Classes/ManufactureUpgrade/ManufactureUpgradeWindow.h"
#include "Classes/ManufactureUpgrade/UpgradeResourceWindow.h"
#include "Classes/Market/Market.h"
#include "Classes/Market/MarketGoodsInfo.h"
#include "Classes/Minigames/Fortune/FortuneInfoWindow.h"
#include "Classes/Minigames/Fortune/FortuneWindow.h"
#include "Classes/Minigames/Interface/MinigameAttempts.h"
#include "Classes/Minigames/Interface/MinigameAttemptsBought.h"
#include "Classes/Minigames/Interface/MinigameChests.h"
#include "Classes/Minigames/Interface/MinigamePlay.h"
#include "Classes/Minigames/Interface/MinigameResources.h"
#include "Classes/Minigames/Interface/MinigameStart.h"
#include "Classes/Minigames/Mine/MineBuildWindow.h"
#include "Classes/Minigames/MinigameBase.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/Network/Authorization.h"
#include "Classes/NewSettings/NewAccounts.h"
#include "Classes/NewSettings/NewAdvanced.h"
#include "Classes/NewSettings/NewCommunity.h"
#include "Classes/NewSettings/NewCustomerCare.h"
#include "Classes/NewSettings/NewFAQ.h"
#include "Classes/NewSettings/NewHelp.h"
#include "Classes/NewSettings/NewPushNotify.h"
#include "Classes/NewSettings/NewSettings.h"
#include "Classes/NewSettings/NewSound.h"
#include "Classes/NewSettings/PromoCodes.h"
#include "Classes/Newspaper/Newspaper.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "Classes/Orders/OrdersBoard.h"
#include "Classes/Sale/Discounts.h"
#include "Classes/Sale/GoogleDiscountsDrop.h"
#include "Classes/Sale/GoogleDiscountsWindow.h"
#include "Classes/Sale/Sale.h"
#include "Classes/Settings/FarmNameDialog.h"
#include "Classes/Settings/HelpDialog.h"
#include "Classes/Settings/InfoDialog.h"
#include "Classes/Settings/Rate.h"
#include "Classes/Settings/RateFeedback.h"
#include "Classes/Shop/Shop.h"
#include "Classes/SocialNetwork/AuthorizationWindow.h"
#include "Classes/SocialNetwork/AuthorizationWindowChoice.h"
#include "Classes/SocialNetwork/DeleteConfirmDialog.h"
#include "Classes/SocialNetwork/GameCenter/GameCenterWarning.h"
#include "Classes/SocialNetwork/KestroAuthViewController.h"
#include "Classes/TrainStation/StationBuildWindow.h"
#include "Classes/TrainStation/TrainRewardWindow.h"
#include "Classes/TrainStation/TrainStation.h"
#include "Classes/TrainStation/TrainWait.h"
#include "Classes/Tutorial/DemoMode.h"
#include "Classes/Tutorial/Lessons.h"
#include "Classes/Tutorial/TutorialBubble.h"
#include "Classes/Tutorial/TutorialDemoWindow.h"
#include "Classes/Tutorial/TutorialMan.h"
#include "Classes/UserController/User.h"
#include "Classes/UserInfo/UserInfo.h"
#include "Classes/Wishes/WishListWindow.h"
#include "Classes/Wishes/WishReqWindow.h"
#include "Classes/Wishes/WishStatusWindow.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/Localization/Phrase.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "driver/Failure.h"
#include "engine/java/JavaBridge.h"

#include <algorithm>

using NQ::NQAmfCpp;
using Record = NQAmfCpp::Members;

namespace driver::itinerary {

// kWheat goes into a resource and the crop window. The other four numbers go through objectOf,
// which finds the object on the map that has this artikulId, so they must not be mixed up with the
// ids of objects.
static constexpr int kWheat = 101;
static constexpr int kFence = 71;
static constexpr int kMill = 51;
static constexpr int kHouse = 321;
static constexpr int kJointFactory = 60;
static constexpr const char* kMine = "mine";
// As long as a name can be, in wide letters.
static constexpr const char* kLongestName = "MAMMA MIAS WOMBATHOF";
// Also 20 characters, like the name above, but its 18 Cyrillic letters take two bytes each in
// UTF-8. That makes 38 bytes against 20, so the two differ for code that counts bytes.
static constexpr const char* kLongestRussianName = "ЩЕДРЫЙ ДВОР ШИШКИНЫХ";

// Goes through the player's map objects and takes the first that matches, so with several of a
// kind it is the container's order that decides. The result is an id for the calls that want one
// object, such as ConfirmDeletion::show.
static int objectOf(int artikulId) {
    for (const auto& [id, record] : *user().getMapObjects())
        if (record->getArtikulId() == artikulId) return id;
    // Stops the step with a clear reason instead of opening a window for an object that isn't
    // there.
    throw Failure("there is no such object on the map");
}

// Gives the shared object of a class that has a static instance(), and a new one of any other
// class. The caller gets a plain pointer either way, and nothing here deletes it: it is handed on
// to WindowManager.
template <class T>
static T* make() {
    // The requires expression is checked by the compiler and never run, so a class without
    // instance() takes the other branch instead of failing to compile.
    if constexpr (requires { T::instance(); })
        return T::instance();
    else
        return new T;
}

// For a window that its constructor fills.
template <class T>
static Step opened() {
    // The window is made when the step is run, not when the list is built, and running the step
    // again asks make for it again.
    return [] { WindowManager::instance()->addWindow(make<T>()); };
}

// For a window that needs more than its constructor. T is named by the caller, which lets the
// filling function be a lambda with auto&: std::function<void(T&)> settles the type.
template <class T>
static Step opened(std::function<void(T&)> fill) {
    // The function is captured by value, because the step outlives this call. It runs before
    // addWindow, so the manager is given a window that is already filled.
    return [fill] {
        T* const window = make<T>();
        fill(*window);
        WindowManager::instance()->addWindow(window);
    };
}

// Alerts and SilenceAlert share this, as both are filled by initAlerts with a type; the class
// decides the look and the type decides the case.
template <class Alert>
static Step alert(AlertType type) {
    return opened<Alert>([type](Alert& window) { window.initAlerts(type); });
}

// The signature in the call has to match the arguments: two strings, a whole number, and a truth
// value as the result, which is ignored here. All that the card says travels in the one details
// string, with its fields parted by a bar or a line break.
static void showCard(const char* kind, const std::string& details) {
    engine::java::callBool("ru/quorvo/games/android/tillbrook/Cards", "nativeShow",
                           "(Ljava/lang/String;Ljava/lang/String;I)Z", kind, details, 0);
}

// The amounts are the price of the dearest pack.
static Step card(const char* kind) {
    // The price is read when the step is run, so the bank's products must be known by then. It is
    // repeated for the three fields: a price P makes the details P|P|P.
    return [kind] {
        const std::string price =
            BankPlatform::instance()->getProductsInfo()->at("brills_6").at("price").toStr();
        showCard(kind, price + "|" + price + "|" + price);
    };
}

// As the Java layer breaks the address.
static void showLinkCard() { showCard("link", "http://127.0.0.1:45678/\npassword_reset/"); }

// The number becomes part of the key: 4 looks up "tutorial_phrase_4". The text thus depends on the
// language of the game.
static std::string tutorsWords(int number) { return phrase("tutorial_phrase_" + std::to_string(number)); }

// Compares the phrases by their size and returns the longest; among equals it is the one listed
// first. If phrases 6, 7 and 12 had the sizes 40, 75 and 75, the words of 7 would be returned. The
// list must not be empty, as the maximum of nothing is undefined. Which phrase wins can differ
// from language to language, so callers ask for it when their step is run.
static std::string longestWords(const std::vector<int>& numbers) {
    return tutorsWords(std::ranges::max(numbers, {}, [](int number) { return tutorsWords(number).size(); }));
}

// The mode and the number are copied into the step, and the phrase is looked up when it is run.
static Step demonstration(DemoMode mode, int words) {
    return [=] { TutorialDemoWindow::show(mode, lesson::kTutorId, tutorsWords(words), false); };
}

// Makes up the record of a farm as the login windows take it. The network is itself a key of the
// record: with "fb_id" the record gets a field "fb_id" that holds "7", and it has no field for
// another network.
static NQAmfCpp farmCalled(const char* name, int uid, const char* network) {
    return Record{{"uid", uid}, {"name", name}, {"level", 24}, {"reg_time", 1'420'113'600}, {network, "7"}};
}

// The login window is to show an error that has not happened. The error is put in the place of the
// real result while the window is made and added, and the real one is put back afterwards, so that
// later steps find the login as it was. The reply is kept as a copy for this, because the setting
// in between replaces it.
static Step loginAfter(const char* error) {
    return [error] {
        Authorization& authorization = *Authorization::instance();
        const NQAmfCpp reply = authorization.getResultMsg();
        authorization.setResultMsg(error);
        WindowManager::instance()->addWindow(make<AuthorizationWindow>());
        authorization.setResultMsg(reply);
    };
}

// The first farm has the player's own uid and the second another, so the choice is between the
// farm in play and a strange one. The uid is read inside the lambda, when a user is there to be
// asked.
static Step farmChoice(_AuthorizationType type) {
    return opened<AuthorizationWindowChoice>([type](auto& window) {
        window.initWithUsers({farmCalled(kLongestName, user().getSelfUid(), "mob_id"),
                              farmCalled(kLongestRussianName, 4, "fb_id")},
                             type);
    });
}

// Takes the item with tag 1 from the market, so it needs goods on offer. The two stops that use it
// come after the preparation that offers some, and both open the Market first.
static Step firstOffer() {
    return opened<MarketGoodsInfo>(
        [](auto& window) { window.initWithMarketItem(Market::instance()->getMarketItemByTag(1)); });
}

// The place, league and rating are the same for each league window that uses this; the rewards are
// what varies, and an empty record stands for a result without any.
static NQAmfCpp leagueResult(const Record& rewards) {
    return Record{{"place", 12}, {"league", 2}, {"rating", 1250}, {"rewards", rewards}};
}

// The cell is the one that the step before it, "look-at 34 14", brings into view; if one of them
// is changed, the other must follow. The list of phrases shares no number with the one of
// TutorialBubble below.
static void showTutor() {
    const engine::Point cell{34, 14};
    TutorialMan::create("tutor", cell, lesson::kTutorId)
        ->setWords(longestWords({6, 7, 12, 13, 15, 17, 18, 20, 22, 36, 38, 40}), 0, "", DemoNone);
}

// Gives each Facebook friend the longest name. The list is a copy, changed through the reference
// in the loop, and takes effect when it is handed back as if it had just been received. It needs
// the friends to be there: with an empty list nothing is lengthened.
static void lengthenNetworkNames() {
    using enum kssocial::SocialNetwork;
    std::vector<kssocial::KSSocialUser> friends = UserController::instance()->getSocialFriends(Facebook);
    for (kssocial::KSSocialUser& person : friends) person.fullName = kLongestName;
    UserController::instance()->socialFriendsReceived(Facebook, friends);
}

// Hands the game a reply as if the server had sent it, so the stop must run this before
// PromoCodes::show. The two codes differ in their status, 1 and 0, which puts both cases into one
// window.
static void receivePromoCodes() {
    NQGSCpp::loadServerDataDidFinished(R"({"Promos": [
        {"id": 1, "promo_level": 1, "promo_code": "4F0A-77C2-D913", "status": 1},
        {"id": 2, "promo_level": 2, "promo_code": "B86E-05AD-31F4", "status": 0}]})");
}

// Nothing in the itinerary takes this back. The plain NewAdvanced stop therefore belongs to an
// earlier leg than NewAdvanced-privacy.
static void moveToCalifornia() {
    engine::java::callVoid("ru/quorvo/games/desktop/Device", "remember",
                           "(Ljava/lang/String;Ljava/lang/String;)V", "ccpaApplies", "true");
}

// Takes the first result of the courier's search, so there must be an order with at least one
// result. The search is started in withFriends, and this is run at the beginning of the leg after
// it.
static void buyFromCourier() {
    GameLogic::instance()->courierBuyOffer(user().getCourier().order->results.front().slotId);
}

// With what the server has dealt for the last game.
static void enterMine() {
    // Each of the two stops that use this gets a game of its own. The game is set up before it is
    // added, and what it is set up from must be there already: the leg's preparation starts a game
    // for that.
    MinigameBase* const game = MinigameBase::createMinigameWithType(kMine);
    game->initGame();
    WindowManager::instance()->addWindow(game);
}

// The first leg waits for the farm and does nothing else to it, so its stops must manage with what
// a farm has from the start. What needs a hired courier, goods on offer, friends or a later date
// has its place in a later leg. A stop with no steps is the bare map. The numbers of cells and
// objects belong to the farm that is loaded: on another one these taps would hit something else.
static Leg atTheStart() {
    return {{"until loaded 30"},
            {
                {"MainMapInterface", {}},
                {"MainMapInterface-seeds", {"tap-cell 49 22"}},
                {"MainMapInterface-growing", {"tap-cell 42 27"}},
                {"MainMapInterface-yard", {"tap-cell 58 34"}},
                {"LoadingScreen", {opened<LoadingScreen>()}},
                {"LoadingCircle", {LoadingCircle::show}},
                {"ConfirmClosingGame", {opened<ConfirmClosingGame>()}},
                {"UserInfo", {opened<UserInfo>()}},
                {"Shop", {opened<Shop>(), "press shop_tab_icon1"}},
                {"Shop-animals", {opened<Shop>(), "press shop_tab_icon2"}},
                {"Shop-factories", {opened<Shop>(), "press shop_tab_icon3"}},
                {"Shop-trees", {opened<Shop>(), "press shop_tab_icon4"}},
                {"Shop-decorations", {opened<Shop>(), "press shop_tab_icon5"}},
                {"Shop-gifts", {opened<Shop>(), "press shop_tab_icon6"}},
                {"BarnSilo", {"tap-object 339"}},
                {"BarnSilo-silo", {"tap-object 349"}},
                {"BarnSilo-expansion", {"tap-object 339", [] { BarnSilo::instance()->initAsExpand(); }}},
                {"AssistanceWindow", {[] { AssistanceWindow::show(AssistanceSilo); }}},
                {"AssistanceWindow-barn", {[] { AssistanceWindow::show(AssistanceBarn); }}},
                {"OrdersBoard", {OrdersBoard::show}},
                {"NotEnoughRes",
                 {[] { NotEnoughRes::show({nullptr, Resource{kWheat, 99}, NotEnoughForGuest}); }}},
                {"LastCrop", {opened<LastCrop>([](auto& window) { window.init(kWheat); })}},
                {"ExpandFarm", {"tap-cell 17 13"}},
                {"LevelUp", {opened<LevelUp>([](auto& window) {
                     window.initLevelUp(12, {{Money::Gold, 120}}, {{181, 2}});
                 })}},
                {"House", {opened<House>()}},
                {"HouseUpgradeWindow", {[] { HouseUpgradeWindow::openFor(objectOf(kHouse)); }}},
                {"UpgradeHouseResourceWindow", {opened<UpgradeHouseResourceWindow>([](auto& window) {
                     // The house is looked up inside the lambda, when the stop is reached. Outside
                     // it, the search would run while the list is being built, whether or not a
                     // farm is loaded.
                     window.initWindow(objectOf(kHouse), {});
                 })}},
                {"HouseSpeedupWindow", {opened<HouseSpeedupWindow>([](auto& window) {
                     window.initForObject(objectOf(kHouse), 5, {});
                 })}},
                {"ManufactureUpgradeWindow", {opened<ManufactureUpgradeWindow>([](auto& window) {
                     window.initForObject(objectOf(kMill));
                 })}},
                {"UpgradeResourceWindow", {opened<UpgradeResourceWindow>([](auto& window) {
                     // The middle amount has two digits and its neighbours have one, so the row
                     // holds both widths.
                     window.initWindow(objectOf(kMill), 3600, {{171, 4}, {172, 40}, {173, 4}}, {});
                 })}},
                {"Market", {opened<Market>()}},
                {"SaleOfGoods", {opened<Market>(), "press @new_product"}},
                {"Newspaper", {"tap-object 152"}},
                {"Newspaper-adverts", {"tap-object 152", [] { Newspaper::instance()->showNextPage(); }}},
                {"Friends", {opened<Friends>()}},
                {"ChoiceNetworkWindow", {opened<ChoiceNetworkWindow>()}},
                {"PublishConfirmWindow", {[] {
                     // The name of the first entry serves as the text, whichever it is, so the
                     // stop depends on no particular key. The table must hold at least one entry.
                     PublishConfirmWindow::show(
                         DataHolder::instance()->facebookOpenGraph->begin()->second.at("name").toStr(),
                         PublishShare, {});
                 }}},
                {"LeagueWindow", {[] { LeagueWindow::show(RatingType::Week); }}},
                {"LeagueInfoWindow",
                 {opened<LeagueInfoWindow>([](auto& window) { window.initialization(RatingType::Week); })}},
                {"LeagueRewardWindow", {[] {
                     // A result with both experience and money. The money is a record of its own
                     // within the rewards, with the amount and its type side by side.
                     LeagueRewardWindow::show(
                         leagueResult({{"exp", 1400}, {"money", Record{{"money", 6}, {"moneyType", 2}}}}));
                 }}},
                {"EggsLeagueRewardWindow-empty", {[] { EggsLeagueRewardWindow::show(leagueResult({})); }}},
                {"CollectionsWindow", {opened<CollectionsWindow>()}},
                {"CollectionsInfoWindow", {opened<CollectionsInfoWindow>()}},
                {"CollectionItemWindow", {opened<CollectionItemWindow>([](auto& window) {
                     // Item 1 is also the one for which the next leg asks help, so this stop shows
                     // it before that has happened.
                     window.initWithCollectionItem(*CollectionsController::instance()->getCollectionItem(1));
                 })}},
                {"InviteFriendsFromCollectionsWindow", {opened<InviteFriendsFromCollectionsWindow>()}},
                {"WishListWindow-empty", {WishListWindow::show}},
                {"CourierHireWindow", {CourierDialog::showHireWindow}},
                {"StationBuildWindow", {opened<StationBuildWindow>()}},
                {"MineBuildWindow", {MineBuildWindow::show}},
                {"Bank", {Bank::showBankBrill}},
                {"Bank-coins", {Bank::showBankGold}},
                {"ConfirmGoToBank", {ConfirmGoToBank::openBankBrill}},
                {"ConfirmGoToBank-coins", {ConfirmGoToBank::openBankGold}},
                {"AdWindow", {AdWindow::show}},
                {"Card", {card("store")}},
                {"Card-purse", {card("purse")}},
                {"Card-over", {card("over")}},
                {"Card-video", {card("video")}},
                {"Card-offerwall", {card("offerwall")}},
                {"Card-interstitial", {card("interstitial")}},
                {"Card-link", {showLinkCard}},
                {"NewSettings", {opened<NewSettings>()}},
                {"NewSound", {NewSound::show}},
                {"NewAccounts", {NewAccounts::show}},
                {"NewAdvanced", {NewAdvanced::show}},
                {"NewPushNotify", {NewPushNotify::show}},
                {"NewCustomerCare", {NewCustomerCare::show}},
                {"NewHelp", {NewHelp::show}},
                {"NewFAQ", {NewFAQ::show}},
                {"NewCommunity", {NewCommunity::show}},
                {"PromoCodes", {receivePromoCodes, PromoCodes::show}},
                {"FarmNameDialog", {FarmNameDialog::show}},
                {"HelpDialog", {HelpDialog::show}},
                {"InfoDialog", {InfoDialog::show}},
                {"Rate", {Rate::show}},
                {"RateFeedback", {RateFeedback::show}},
                {"AuthorizationWindow", {opened<AuthorizationWindow>()}},
                {"AuthorizationWindow-new-password", {loginAfter(Authorization::kNewPasswordError)}},
                {"AuthorizationWindow-without-farm", {loginAfter(Authorization::kAccountWithoutFarmError)}},
                {"AuthorizationWindow-farm-not-found", {loginAfter(Authorization::kFarmNotFoundError)}},
                {"AuthorizationWindowChoice", {farmChoice(AuthorizationTypeDeviceFarms)}},
                {"AuthorizationWindowChoice-bound", {farmChoice(AuthorizationTypeBoundFarms)}},
                {"DeleteConfirmDialog", {[] {
                     // Unlike in farmChoice, neither uid is taken from the player: both farms are
                     // made up, and the dialog is given the two names at their longest.
                     DeleteConfirmDialog::show(farmCalled(kLongestName, 3, "mob_id"),
                                               farmCalled(kLongestRussianName, 4, "fb_id"));
                 }}},
                {"KestroAuthViewController", {KestroAuthViewController::show}},
                {"GameCenterWarning", {opened<GameCenterWarning>()}},
                {"TutorialMan", {"look-at 34 14", showTutor}},
                {"TutorialBubble", {[] {
                     // One stop stands for 22 phrases: the longest is shown, and none of the
                     // others takes up more bytes.
                     TutorialBubble::show(lesson::kTutorId,
                                          longestWords({1,  5,  8,  14, 16, 19, 23, 24, 25, 26, 27,
                                                        28, 29, 30, 31, 32, 33, 34, 41, 42, 43, 44}),
                                          false);
                 }}},
                {"TutorialDemoWindow", {demonstration(DemoSowing, 4)}},
                {"TutorialDemoWindow-harvest", {demonstration(DemoHarvest, 2)}},
                {"TutorialDemoWindow-feeding", {demonstration(DemoFeeding, 11)}},
                {"TutorialDemoWindow-moving", {demonstration(DemoMoving, 37)}},
                {"TutorialDemoWindow-rain", {demonstration(DemoRain, 39)}},
            }};
}

// Does the work that the stops need. It offers goods on the market, hires a courier, and begins
// the station and the mine, each of which is then tapped on the map and sped up; a tap and its
// button belong together, so these steps must keep their order. Then events are made to happen
// that the stops show: wishes for WishListWindow, a guest for Dialog, a fortune for FortuneWindow
// and a chest for Chest. The wait at the end gives them time to arrive.
static Leg afterSomeWork() {
    return {{"tap-object 51",
             "close",
             opened<Market>(),
             "press @new_product",
             "press @offeringItemsWP",
             "close",
             CourierDialog::showHireWindow,
             "press settings_btn",
             opened<StationBuildWindow>(),
             "press settings_btn",
             "tap-cell 13 47",
             "press button_accelerate",
             MineBuildWindow::show,
             "press settings_btn",
             "tap-cell 21 2",
             "press button_accelerate",
             opened<CollectionItemWindow>([](auto& window) {
                 // The same item as in the first leg. The window has to be open for the press that
                 // follows, which asks for help with it.
                 window.initWithCollectionItem(*CollectionsController::instance()->getCollectionItem(1));
             }),
             "press @collections_ask_help",

             "happen newWish",
             "happen newWish",
             "happen newGuest",
             "happen newFortune",
             "happen chestDrop",
             "wait 5"},
            {
                {"MainMapInterface-factory", {"tap-object 51"}},
                {"MainMapInterface-bakery", {"tap-object 52"}},
                {"MainMapInterface-kitchen", {"tap-object 56"}},
                {"MarketGoodsInfo", {opened<Market>(), firstOffer()}},
                {"ConfirmRemoval",
                 {opened<Market>(), firstOffer(), [] { MarketGoodsInfo::instance()->onDelete(nullptr); }}},
                {"ConfirmDeletion", {[] { ConfirmDeletion::show(objectOf(kFence)); }}},
                {"CourierSelectResourceWindow", {CourierDialog::showSelectResourceWindow}},
                {"TrainStation", {opened<TrainStation>()}},
                {"MinigameStart", {[] { MinigameStart::show(kMine); }}},
                {"MineInfoWindow", {[] { MinigameManager::instance()->showRules(kMine); }}},
                {"MinigamePlay", {[] { MinigamePlay::show(kMine, 1); }}},
                {"MinigameResources", {[] { MinigameResources::show(kMine, 1); }}},
                {"MinigameAttempts", {[] { MinigameAttempts::show(kMine); }}},
                {"MinigameAttemptsBought", {[] { MinigameAttemptsBought::show(kMine); }}},
                {"CollectionsSlotWindow",
                 {opened<CollectionsSlotWindow>([](auto& window) { window.initWithSlot(0); })}},
                {"NewAdvanced-privacy", {moveToCalifornia, NewAdvanced::show}},
                {"WishListWindow", {WishListWindow::show}},
                {"Dialog", {[] { Dialog::show(user().getGuestBySlot(1)); }}},
                {"FortuneWindow", {opened<FortuneWindow>()}},
                {"FortuneInfoWindow", {opened<FortuneInfoWindow>([](auto& window) { window.initWindow(); })}},
                {"Chest", {opened<Chest>()}},
            }};
}

static Leg withFriends() {
    // Pressing the network's button makes the game load again. The wait for LoadingScreen must
    // come first: the old farm is still loaded at that moment, and "until loaded" alone could be
    // satisfied by it. The names are lengthened last, because a friend list that arrives with the
    // loading would replace them.
    return {{CourierDialog::showSelectResourceWindow, "press @courier_search", "wait 20",
             opened<ChoiceNetworkWindow>(), "press btn_facebook", "until window LoadingScreen 5",
             "until loaded 30", lengthenNetworkNames},
            {
                {"CourierOfferWindow", {CourierDialog::showOfferWindow}},
                {"Friends-connected", {opened<Friends>()}},
                {"NewAccounts-connected", {NewAccounts::show}},
                {"SocialFriendInviteWindow",
                 {opened<SocialFriendInviteWindow>([](auto& window) { window.init(); })}},
                {"CollectionsFriendHelpWindow", {opened<CollectionsFriendHelpWindow>([](auto& window) {
                     window.initWithFriendHelpInfo(2, 1, 1);
                 })}},
                {"BrillianceFactoryWindow", {opened<BrillianceFactoryWindow>([](auto& window) {
                     // Both factory windows need an object of this kind on the map; without one,
                     // objectOf throws when the stop is reached.
                     window.initWithMapObject(objectOf(kJointFactory));
                 })}},
                {"FactoryProductionStoppedWindow", {opened<FactoryProductionStoppedWindow>([](auto& window) {
                     window.initForObject(objectOf(kJointFactory), {1, 2}, true);
                 })}},
            }};
}

static Leg onAVisit() {
    // The purchase comes first, while the player is still at home with the results of the search.
    // The visit then needs a loading of its own before its buttons can be pressed. The skip is 21
    // minutes, made in the foreground, so the game lives through it as one long frame. The leg
    // doesn't go home again: the next one begins on this farm.
    return {{buyFromCourier, "wait 40", "visit 5", "until loaded 30", "press btn_follow", "skip 1260"},
            {
                {"MainMapInterface-visit", {}},
                {"Market-visit", {opened<Market>()}},
                {"CollectionsFriendNeedHelpWindow", {opened<CollectionsFriendNeedHelpWindow>()}},
                {"WishReqWindow", {WishReqWindow::show}},
            }};
}

// Still on the visited farm, where the leg before ended. Help and a wish are asked for there, and
// WishStatusWindow has something to tell only after that, which is why it has a leg to itself.
static Leg withAWish() {
    return {{opened<CollectionsFriendNeedHelpWindow>(), "press btn_ask_for_help", "close",
             WishReqWindow::show, "press @wish_ask"},
            {{"WishStatusWindow", {WishStatusWindow::show}}}};
}

static Leg inTheMine() {
    // Goes home first, as the visit has lasted until now. Then a game is begun and left to run
    // until its chests appear; 300 is a limit and not a pause, so the step ends as soon as the
    // window is there. This start is what gives MinigameChests and enterMine their data. The
    // thanks are made to happen here for CollectionsThanksWindow.
    return {{"press btn_back_to_home", "until loaded 30", "happen newCollectionThank",
             [] { MinigameStart::show(kMine); }, "press difficulty_1", "until window MinigameChests 300",
             "close", "tap-object 154"},
            {
                {"MinigameChests", {[] { MinigameChests::show(kMine); }}},
                {"MinigameMine", {enterMine}},
                {"CollectionsThanksWindow", {opened<CollectionsThanksWindow>()}},
                {"MinigamePause", {enterMine, "press btn_pause"}},
                {"CourierRestWindow", {CourierDialog::showRestWindow}},
                {"WishListWindow-own", {WishListWindow::show, "press @wish_list_outgoing_caption"}},
            }};
}

// A long time is skipped in the background, where Game::skip moves the clocks and runs no frames.
// The game notices on its return to the foreground and may load again, hence the wait. 60000
// seconds are 16 hours and 40 minutes.
static Leg betweenTrains() {
    return {{"background", "skip 60000", "foreground", "until loaded 30"},
            {{"TrainWait", {opened<TrainWait>()}}}};
}

// Another 19 hours and some 27 minutes pass the same way. The tap on object 211 comes back in the
// next two legs and opens a different window each time: what decides is how far the event has
// come, so these legs can't change places.
static Leg onThursday() {
    return {{"background", "skip 70000", "foreground", "until loaded 30", "wait 25"},
            {
                {"GlobalEventGuestWindow", {"tap-object 211"}},
                {"DailyBonus", {opened<DailyBonus>()}},
            }};
}

// Takes the daily bonus, which the DailyBonus stop before this had to find untaken, and then gets
// past the window that object 211 opened there. Afterwards the same tap brings up
// GlobalEventWindow.
static Leg atTheFestival() {
    return {{"tap-cell 37 4", "press daily_bonus_box", "press @daily_bonus_ok", "tap-object 211",
             "press settings_btn"},
            {
                {"GlobalEventWindow", {"tap-object 211"}},
            }};
}

// The player acts in the event before the time is skipped, since the reward window belongs to its
// end. 346000 seconds are four days and 400 seconds, which leads from Thursday to Monday.
static Leg onMonday() {
    return {{"tap-object 211", "press @global_event_take", "close", "background", "skip 346000", "foreground",
             "until loaded 30", "wait 25"},
            {
                {"GlobalEventRewardWindow", {"tap-object 211"}},
            }};
}

// After the days away there is a daily bonus to take again. The skip is 130000 seconds, a little
// over a day and a half. The league windows are those of the first leg, opened here with the
// rating of the eggs, which needs the season to be on.
static Leg inTheEggSeason() {
    return {{"tap-cell 37 4", "press daily_bonus_box", "press @daily_bonus_ok", "background", "skip 130000",
             "foreground", "until loaded 30"},
            {
                {"Sale", {opened<Sale>()}},
                {"LeagueWindow-eggs", {[] { LeagueWindow::show(RatingType::Eggs); }}},
                {"LeagueInfoWindow-eggs",
                 {opened<LeagueInfoWindow>([](auto& window) { window.initialization(RatingType::Eggs); })}},
            }};
}

// The longest skip of all, 12 days, 3 hours and 40 minutes. Both stops show offers that depend on
// the date, so a change to any earlier skip moves this leg as well.
static Leg inTheMarketWeek() {
    return {{"background", "skip 1050000", "foreground", "until loaded 30"},
            {
                {"GoogleDiscountsWindow", {GoogleDiscountsWindow::show}},
                {"Discounts", {opened<Discounts>()}},
            }};
}

// These give the game what the server knows nothing of, or take the link to it away.
static Leg atTheEnd() {
    // No preparation: the farm is taken as the market week leaves it. The stops with alerts first
    // wait 5 and then until the farm is loaded, because the alert before may have cost the game
    // its link; the short wait gives a new loading time to begin, so that the old farm isn't taken
    // for the new one.
    return {{},
            {
                {"EggsLeagueRewardWindow", {[] {
                     // The unlocked items are a record with the keys "1" and "2", counted from
                     // one, and not a plain list. The first leg shows the same window without
                     // rewards.
                     EggsLeagueRewardWindow::show(
                         leagueResult({{"artikulsUnlock", Record{{"1", 88}, {"2", 89}}}}));
                 }}},
                {"BankRewardDrop", {[] { BankRewardDrop::showDrop(3); }}},
                {"TrainRewardWindow", {[] {
                     // The reward is built from a record with the fields that TrainData::Reward
                     // reads, so no train has to come back for it.
                     TrainRewardWindow::show(
                         TrainData::Reward(Record{{"exp", 128}, {"resourceId", 171}, {"resourceAmount", 1}}));
                 }}},
                {"GoogleDiscountsDrop", {[] { GoogleDiscountsDrop::showArtikulDrop(71, 2); }}},
                {"SilenceAlert", {"wait 5", "until loaded 30", alert<SilenceAlert>(AlertConnectionLost)}},
                {"SilenceAlert-maintenance",
                 {"wait 5", "until loaded 30", alert<SilenceAlert>(AlertMaintenance)}},
                {"SilenceAlert-error", {"wait 5", "until loaded 30", alert<SilenceAlert>(AlertServerError)}},
                {"Alerts", {"wait 5", "until loaded 30", alert<Alerts>(AlertConnectionLost)}},
                {"Alerts-maintenance", {"wait 5", "until loaded 30", alert<Alerts>(AlertMaintenance)}},
                {"Alerts-error", {"wait 5", "until loaded 30", alert<Alerts>(AlertServerError)}},
                {"Alerts-device", {"wait 5", "until loaded 30", alert<Alerts>(AlertAnotherClient)}},
                {"Alerts-version", {"wait 5", "until loaded 30", alert<Alerts>(AlertClientLowVersion)}},
                {"Alerts-disk", {"wait 5", "until loaded 30", alert<Alerts>(AlertDiskFull)}},
            }};
}

const std::vector<Leg>& legs() {
    // Built on the first call and kept until the program ends, so the reference that is returned
    // stays valid. Being inside the function, it doesn't depend on the order in which the static
    // objects of different source files are set up. The order of the legs is part of their
    // meaning: each starts from the farm, the place and the date that the one before has left, and
    // the clock is never turned back.
    static const std::vector<Leg> all{atTheStart(),    afterSomeWork(), withFriends(),    onAVisit(),
                                      withAWish(),     inTheMine(),     betweenTrains(),  onThursday(),
                                      atTheFestival(), onMonday(),      inTheEggSeason(), inTheMarketWeek(),
                                      atTheEnd()};
    return all;
}

}
