/*
 * Takes in the whole record of a farm, the player's own through userInfo or a visited one through
 * getUserInfo. userInfo hands the members of the record to the static readers here or to setters
 * of UserController, largely through StateReader, and in an order that matters, because some steps
 * rely on state set by earlier ones. A record read without the lock also sets experience and money
 * and leaves the lock set; while it holds, further records don't touch those two. getUserInfo
 * points the current uid at the visited farm and fills the friend's fields instead.
 */
#include "Ads/AdManager.h"
#include "Ads/SupersonicController.h"
#include "Classes/AchievementController/AchievementController.h"
#include "Classes/Benchmark/Benchmark.h"
#include "Classes/DailyBonus/DailyBonusHelper.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/League/RatingEggHandler.h"
#include "Classes/LevelUp/LevelUp.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Minigames/Fortune/FortuneData.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/Network/Authorization.h"
#include "Classes/Network/Forgetting.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/NewSettings/PromoCodes.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/ReleaseLogging/CrashReporter.h"
#include "Classes/Sale/DeviceDiscountsManager.h"
#include "Classes/SocialNetwork/AuthorizationWindowChoice.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQSettings.h"
#include "NQ/Profiler.h"

using NQ::NQAmfCpp;

static constexpr const char* kUidSetting = "uid";

// Hands members of a record to the player's state. What the record lacks stays as it is.
class StateReader {
public:
    explicit StateReader(const NQAmfCpp& record) : record_(record) {}

    // The type of the setter picks the overload, and with it whether the member is passed whole,
    // as a number or as a flag.
    void read(const char* key, void (UserController::*set)(const NQAmfCpp&)) const {
        if (record_.isSet(key)) (UserController::instance()->*set)(record_.at(key));
    }
    void read(const char* key, void (*reader)(const NQAmfCpp&)) const {
        if (record_.isSet(key)) reader(record_.at(key));
    }
    void read(const char* key, void (UserController::*set)(int)) const {
        if (record_.isSet(key)) (UserController::instance()->*set)(record_.at(key).intValue());
    }
    void read(const char* key, void (UserController::*set)(bool)) const {
        if (record_.isSet(key)) (UserController::instance()->*set)(record_.at(key).intValue() > 0);
    }

private:
    // Held by reference, so the record must outlive the reader, as it does in userInfo, where the
    // readers are locals.
    const NQAmfCpp& record_;
};

static void readStatistics(const NQAmfCpp& statistics) {
    StatisticsManager& manager = *StatisticsManager::instance();
    // Cleared first, so that counters missing from this record don't survive from an earlier one.
    manager.resetStatistics();
    for (const auto& [key, counters] : statistics) {
        for (const auto& [subKey, value] : counters.at("value")) {
            manager.setStatistics(key, subKey, value.intValue());
        }
    }
}

// A profile holds the experience too, which a locked record must not change.
static void readProfile(const NQAmfCpp& record, bool keepExp) {
    UserController& user = *UserController::instance();
    PersonalData* const player = user.getSelfPersData();
    // Noted before the update, which may overwrite it. With keepExp it is put back, provided the
    // player's profile was there before the record came.
    const int exp = user.getExp();
    user.updatePersonalData(record, PersonalTypeFriend);
    if (keepExp && player) player->setExp(exp);
}

static void readFortune(const NQAmfCpp& fortune) {
    if (fortune.isSet("session")) {
        // One that the session doesn't name was paid while the connection was down.
        FortuneData::instance()->resetWinReward();
        FortuneData::instance()->setSession(fortune.at("session"));
    }
    if (fortune.isSet("rewards")) FortuneData::instance()->setRewards(fortune.at("rewards"), false);
}

// Also when the last one was played before the game was started.
static bool isOfAnotherFarm(const NQAmfCpp& record) {
    // The uid in the settings outlasts the process. With 41 stored, a record for 57 gives true; if
    // either uid is 0, the answer is false.
    const int uid = record.at("uid").intValue();
    const int lastUid = NQ::NQSettings::instance()->intForKey(kUidSetting);
    return uid > 0 && lastUid > 0 && uid != lastUid;
}

// The record is that of the player's own farm, and brings him home from any other.
static void readOwner(int uid) {
    if (uid <= 0) return;
    UserController& user = *UserController::instance();
    // Set even when his own uid is unchanged, for the player may be coming back from a visit. The
    // settings and the crash reporter are told only of a new one.
    user.setUid(uid);
    if (uid != user.getSelfUid()) {
        NQ::NQSettings::instance()->setInt(uid, kUidSetting);
        user.setSelfUid(uid);
        CrashReporter::instance()->setUid(std::to_string(uid));
    }
    user.setIsUserFarm(true);
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->updateUser(uid);
}

static void readMoney(const NQAmfCpp& money) {
    // updateMoney sets both balances at once, gold from 1 and brilliants from 2, so a record with
    // just one of them changes neither.
    if (!money.isSet("1") || !money.isSet("2")) return;
    UserController::instance()->updateMoney(money.at("1").intValue(), money.at("2").intValue());
}

static void readCheatMoney(const NQAmfCpp& money) {
    if (money.isUndef()) return;
    UserController::instance()->setCheatMoney(money.at("1").intValue(), money.at("2").intValue());
}

static void readObjects(const NQAmfCpp& objects) {
    MapController& map = *MapController::instance();
    map.saveUserFarmInCache(objects);
    map.setIsStartOnLoadComplete(true);
    // Loading still under way is broken off before the new objects are set. The false stands where
    // getUserInfo tells whether the player is leaving his own farm.
    map.breakLoading();
    UserController::instance()->setMapObjects(objects, false);
}

static void readActions(const NQAmfCpp& actions) {
    const NQAmfCpp& offer = actions.at("firstPayment");
    UserController::instance()->setPaymentActionStart(offer.isSet("started") ? offer.at("started").intValue()
                                                                             : -1);
    if (MainMapInterface* const hud = MainMapInterface::existing()) {
        hud->refreshSale();
        hud->checkDiscounts(nullptr);
        // When the game data came, the server's time was not known yet.
        hud->refreshGoogleDiscounts();
    }
}

static void readDailyBonus(const NQAmfCpp& bonus) {
    DailyBonusHelper& helper = *DailyBonusHelper::instance();
    // An offer held from an earlier record goes first, so a record without bonusData leaves none
    // waiting.
    helper.clearOffer();
    if (bonus.isSet("count")) helper.setDay(bonus.at("count").intValue());
    if (bonus.isSet("bonusData")) helper.processAmf(bonus);
}

static void handleUserInfoLeague(const NQAmfCpp& record, RatingType type) {
    UserController& user = *UserController::instance();
    // With a levelMin of 10, level 9 returns here and level 10 goes on. The level held now counts,
    // so userInfo reads the level before the ratings.
    if (user.getLevel() < LeagueUtils::getRatingSettings(type).at("levelMin").intValue()) return;
    user.setLeagueData(LeagueData(record), type);
    LeagueUtils::instance()->getVariables(type).needsReload = true;
}

static void readEggRating(const NQAmfCpp& rating) {
    handleUserInfoLeague(rating, RatingType::Eggs);
    if (!rating.isSet("lastWeekScore")) return;
    // While a season runs it is that of the one before.
    const bool isSeasonRunning = rating.at("startTime").intValue() != 0;
    // With a startTime of 0 the last score is stored; otherwise an empty object replaces it, much
    // as ratingChange does when a season begins. A level too low for the standing above doesn't
    // prevent this.
    NQ::NQSettings::instance()->setObject(isSeasonRunning ? NQAmfCpp() : rating.at("lastWeekScore"),
                                          LeagueUtils::getLastEggLeagueRewardKey());
}

static void readGuestEvent(const NQAmfCpp& event) {
    UserController::instance()->setGlobalEventSelfScore(event.at("score").intValue());
    UserController::instance()->setActiveGlobalEvent(event.at("id").intValue());
}

void ServerConnection::userInfo(const NQAmfCpp& record) {
    // The player is choosing which farm he wants.
    if (WindowManager::instance()->containsWindow(AuthorizationWindowChoice::existing())) return;
    Profiler loadingTime;
    loadingTime.startTimer();
    // Copied at the start, because the lock is set near the end of this call. A call that finds no
    // lock forgets whatever is under way and takes the record in full.
    const bool isLocked = lockExpMoneyResourcesServerUpdate_;
    isLocked ? LevelUp::forgetGoods() : forgetWhatIsUnderWay();
    // Must come before readOwner, which stores the new uid, after which the two would no longer
    // differ.
    if (isOfAnotherFarm(record)) forgetLastFarm();
    UserController& user = *UserController::instance();
    AchievementController& achievements = *AchievementController::instance();
    const StateReader state(record);
    const StateReader skills(record.at("skills"));
    const StateReader environment(record.at("environment"));
    // Taken back once the record has been read, so a return added in between would leave it set.
    achievements.setIsStartGame(true);

    state.read("cheatMoney", readCheatMoney);
    state.read("achievementRating", &UserController::setAchievementRating);
    state.read("statistics", readStatistics);
    if (record.isSet("chest")) user.setChestData(ChestData(record.at("chest")));
    if (record.isSet("achievements")) {
        user.setAchievements(record.at("achievements"));
        achievements.updateUserAch(record.at("achievements"));
    }
    readProfile(record, isLocked);
    state.read("friends", &UserController::setFollowing);
    if (record.isSet("market")) user.getSelfMarket().updateFromData(record.at("market"));
    state.read("wishes", &UserController::setWishes);
    skills.read("marketSlots", &UserController::setMarketSlots);
    skills.read("achievementPoints", &UserController::setAchievmentPoints);
    state.read("fortune", readFortune);
    readOwner(record.at("uid").intValue());
    state.read("collectionItems", &UserController::setCollectionItemsFromAmf);
    state.read("collectionItemThanks", &UserController::setCollectionItemThanksFromAmf);
    state.read("collectionItemRequests", &UserController::setRequestedCollectionItemsFromAmf);
    state.read("collectionItemDrop", &UserController::setCollectionItemDropFromAmf);
    state.read("level", &UserController::changeLevel);
    // The game may be ahead of the server, so under the lock the record's experience and money are
    // ignored, though its level is taken.
    if (!isLocked) {
        state.read("exp", &UserController::updateExp);
        state.read("money", readMoney);
    }
    // Read before the actions, whose refresh of the Google discounts relies on the server's time.
    if (record.isSet("serverTime")) {
        user.setServerTime(record.at("serverTime").intValue());
        user.performServerTimeIncrement();
    }
    state.read("courier", &UserController::setCourier);
    state.read("train", &UserController::setTrainData);
    state.read("expansions", &UserController::setExpansions);
    // Orders without a delivered one say that no reward waits, whatever was held before a reload.
    if (record.isSet("orderDone") || record.isSet("orders")) user.createDoneOrder(record.at("orderDone"));
    state.read("orders", &UserController::setOrders);
    state.read("tutorialStep", &UserController::setTutorialStep);
    environment.read("rain", rainStarted);
    environment.read("rainEnabled", &UserController::setIsRainShown);
    environment.read("nightEnabled", &UserController::setIsNightShown);
    // The mine among the objects looks as its state says.
    if (record.isSet("minigames")) MinigameManager::instance()->parseUserInfo(record.at("minigames"));
    state.read("objects", readObjects);
    state.read("resources", &UserController::setResources);
    state.read("resourceDrop", &UserController::setResourceDrop);
    state.read("artikulStorage", &UserController::setObjectsStorage);
    state.read("artikulUnlocked", &UserController::setUnlockedArtikuls);
    state.read("guests", &UserController::setGuests);
    state.read("actions", readActions);
    state.read("dailyBonus", readDailyBonus);
    if (record.isSet("rating")) handleUserInfoLeague(record.at("rating"), RatingType::Week);
    state.read("ratingEgg", readEggRating);
    state.read("guestEvent", readGuestEvent);
    state.read("declinedGevents", &UserController::setDeclinedGlobalEvents);
    // Once more, for what has been put on the map meanwhile.
    state.read("collectionItemRequests", &UserController::setRequestedCollectionItemsFromAmf);
    if (record.isSet("socialLinkBonuses"))
        Authorization::instance()->parseSocialLinks(record.at("socialLinkBonuses"));
    if (record.isSet("bankDiscountsUsed"))
        DeviceDiscountsManager::instance()->parseUsed(record.at("bankDiscountsUsed"));
    const int registerTime = record.at("registerTime").intValue();
    if (registerTime > 0) user.setRegisterTime(registerTime);
    if (!isLocked) {
        Occasions::instance()->renewPromises();
        PromoCodes::askForMissing();
    }

    SupersonicController::instance()->start();
    achievements.setIsStartGame(false);
    lockExpMoneyResourcesServerUpdate_ = true;
    AdManager::instance()->init();
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->showBanner();
    // std::exchange returns the old value and stores false, so only the first record since the
    // start of the process hands over its timer.
    static bool isFirstRecord = true;
    if (std::exchange(isFirstRecord, false)) Benchmark::instance()->setLoadingTimeProfiler(loadingTime);
}

void ServerConnection::getUserInfo(const NQAmfCpp& record) {
    const int uid = record.at("uid").intValue();
    // Leaves before egg updates are locked, so a record without a uid can't keep them locked.
    if (uid == 0) return;
    UserController& user = *UserController::instance();
    // Worked out before setUid changes the current uid. From his own farm 41 to 57 gives true;
    // going on from 57 to 60 gives false.
    const bool isLeavingOwnFarm = user.getUid() == user.getSelfUid();
    // The eggs that wait for the player's next harvest are those of his own farm.
    RatingEggHandler::instance()->lockUpdates();
    // Sold market items and helped train boxes are still recorded for the player's own farm while
    // this is false, but they aren't redrawn.
    user.setIsUserFarm(false);
    user.setUid(uid);
    user.updatePersonalData(record, PersonalTypeFollower);
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->updateUser(uid);
    user.setFriendTrain(record.at("train"));
    user.setFriendExpansions(record.at("expansions"));
    user.getMarket().updateFromData(record.at("market"));
    const NQAmfCpp& storages = record.at("guestData").at("storages");
    user.setFriendBarnItemsCount(storages.at("barn").intValue());
    user.setFriendSiloItemsCount(storages.at("silo").intValue());
    user.setMapObjects(record.at("objects"), isLeavingOwnFarm);
    // The current uid is already the visited one, so this is the owner of that farm. If no profile
    // is found, the level is dropped.
    if (PersonalData* const owner = user.getCurrentPersData()) owner->setLevel(record.at("level").intValue());
    user.setFriendMarketSlotCount(record.at("skills").at("marketSlots").intValue());
    user.setFriendRequestedCollectionItemsFromAmf(record.at("collectionItemRequests"));
    // An early return added after lockUpdates would have to unlock as well.
    RatingEggHandler::instance()->unlockUpdates();
}
