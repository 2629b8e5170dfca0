#include "Classes/AchievementController/AchievementController.h"
#include "Classes/League/RatingEggHandler.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"

using NQ::NQAmfCpp;

// Hands members of a record to the player's state. What the record lacks stays as it is.
class StateReader {
public:
    explicit StateReader(const NQAmfCpp& record) : record_(record) {}

    void read(const char* key, void (UserController::*set)(const NQAmfCpp&)) const {
        if (record_.isSet(key)) (UserController::instance()->*set)(record_.at(key));
    }
    void read(const char* key, void (UserController::*set)(int)) const {
        if (record_.isSet(key)) (UserController::instance()->*set)(record_.at(key).intValue());
    }
    void read(const char* key, void (UserController::*set)(bool)) const {
        if (record_.isSet(key)) (UserController::instance()->*set)(record_.at(key).intValue() > 0);
    }

private:
    const NQAmfCpp& record_;
};

static void readStatistics(const NQAmfCpp& statistics) {
    StatisticsManager& manager = *StatisticsManager::instance();
    manager.resetStatistics();
    for (const auto& [key, counters] : statistics) {
        for (const auto& [subKey, value] : counters.at("value")) {
            manager.setStatistics(key, subKey, value.intValue());
        }
    }
}

// The record is that of the player's own farm, and brings him home from any other.
static void readOwner(int uid) {
    if (uid <= 0) return;
    UserController& user = *UserController::instance();
    user.setUid(uid);
    user.setSelfUid(uid);
    user.setIsUserFarm(true);
}

static void readMoney(const NQAmfCpp& money) {
    if (!money.isSet("1") || !money.isSet("2")) return;
    UserController::instance()->updateMoney(money.at("1").intValue(), money.at("2").intValue());
}

static void readEnvironment(const NQAmfCpp& environment) {
    UserController& user = *UserController::instance();
    const RainData rain(environment.at("rain"));
    // One that goes on stays as it is, with the growth that it has already given.
    if (rain.start > user.getRainData().till) user.setRainData(rain);
    const StateReader state(environment);
    state.read("rainEnabled", &UserController::setIsRainShown);
    state.read("nightEnabled", &UserController::setIsNightShown);
}

void ServerConnection::userInfo(const NQAmfCpp& record) {
    UserController& user = *UserController::instance();
    AchievementController& achievements = *AchievementController::instance();
    const StateReader state(record);
    const StateReader skills(record.at("skills"));
    achievements.setIsStartGame(true);

    state.read("achievementRating", &UserController::setAchievementRating);
    if (record.isSet("statistics")) readStatistics(record.at("statistics"));
    if (record.isSet("chest")) user.setChestData(ChestData(record.at("chest")));
    if (record.isSet("achievements")) {
        user.setAchievements(record.at("achievements"));
        achievements.updateUserAch(record.at("achievements"));
    }
    user.updatePersonalData(record, PersonalTypeFriend);
    user.parsePersonalInfo(record.at("friends"), PersonalTypeFollower);
    if (record.isSet("market")) user.getSelfMarket().updateFromData(record.at("market"));
    if (record.isSet("wishes")) user.getWishData().updateFromData(record.at("wishes"));
    skills.read("marketSlots", &UserController::setMarketSlots);
    skills.read("achievementPoints", &UserController::setAchievmentPoints);
    readOwner(record.at("uid").intValue());
    state.read("collectionItems", &UserController::setCollectionItemsFromAmf);
    state.read("collectionItemThanks", &UserController::setCollectionItemThanksFromAmf);
    state.read("collectionItemRequests", &UserController::setRequestedCollectionItemsFromAmf);
    state.read("collectionItemDrop", &UserController::setCollectionItemDropFromAmf);
    state.read("level", &UserController::changeLevel);
    state.read("exp", &UserController::updateExp);
    readMoney(record.at("money"));
    if (record.isSet("serverTime")) {
        user.setServerTime(record.at("serverTime").intValue());
        user.performServerTimeIncrement();
    }
    state.read("courier", &UserController::setCourier);
    state.read("train", &UserController::setTrainData);
    state.read("expansions", &UserController::setExpansions);
    state.read("orderDone", &UserController::createDoneOrder);
    state.read("orders", &UserController::setOrders);
    state.read("tutorialStep", &UserController::setTutorialStep);
    readEnvironment(record.at("environment"));
    if (record.isSet("objects")) user.setMapObjects(record.at("objects"), false);
    state.read("resources", &UserController::setResources);
    state.read("resourceDrop", &UserController::setResourceDrop);
    state.read("artikulStorage", &UserController::setObjectsStorage);
    state.read("artikulUnlocked", &UserController::setUnlockedArtikuls);
    state.read("guests", &UserController::setGuests);
    state.read("declinedGevents", &UserController::setDeclinedGlobalEvents);
    const int registerTime = record.at("registerTime").intValue();
    if (registerTime > 0) user.setRegisterTime(registerTime);

    achievements.setIsStartGame(false);
}

void ServerConnection::getUserInfo(const NQAmfCpp& record) {
    UserController& user = *UserController::instance();
    const bool isLeavingOwnFarm = user.getUid() == user.getSelfUid();
    // The eggs that wait for the player's next harvest are those of his own farm.
    RatingEggHandler::instance()->lockUpdates();
    user.setIsUserFarm(false);
    user.setUid(record.at("uid").intValue());
    user.updatePersonalData(record, PersonalTypeFollower);
    user.setFriendTrain(record.at("train"));
    user.setFriendExpansions(record.at("expansions"));
    user.getMarket().updateFromData(record.at("market"));
    const NQAmfCpp& storages = record.at("guestData").at("storages");
    user.setFriendBarnItemsCount(storages.at("barn").intValue());
    user.setFriendSiloItemsCount(storages.at("silo").intValue());
    user.setMapObjects(record.at("objects"), isLeavingOwnFarm);
    user.setFriendMarketSlotCount(record.at("skills").at("marketSlots").intValue());
    user.setFriendRequestedCollectionItemsFromAmf(record.at("collectionItemRequests"));
    RatingEggHandler::instance()->unlockUpdates();
}
