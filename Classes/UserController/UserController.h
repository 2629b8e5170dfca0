#pragma once

#include "Classes/Chest/ChestData.h"
#include "Classes/GameData/ById.h"
#include "Classes/League/LeagueData.h"
#include "Classes/Market/MarketData.h"
#include "Classes/Orders/OrdersStructs.h"
#include "Classes/TrainStation/TrainData.h"
#include "Classes/UserController/CollectionRecords.h"
#include "Classes/UserController/CourierData.h"
#include "Classes/UserController/EnvConfig.h"
#include "Classes/UserController/GuestOrderData.h"
#include "Classes/UserController/MapObjects.h"
#include "Classes/UserController/PersonalData.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "Classes/Wishes/WishData.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/Accessors.h"
#include "NQ/NQSingleton.h"
#include "NQ/ObserversContainer.h"
#include "SocialSDK/KSSocialDelegate.h"
#include "engine/geometry/Geometry.h"

#include <queue>
#include <set>
#include <source_location>
#include <unordered_map>

class MapObjectDataBase;
class Task;
struct AuthAsynkParams;
struct FarmCollection;

// Where a visit was started from.
enum _EntryPoint : int {
    EntryPointNone = 0,
    EntryPointMarket = 1, // which opens again once the visited farm is on screen
};

// All that the client knows of the player and of the farm on screen, which is his own or a friend's.
// The server fills it, the game's actions change it at once, and the listeners hear of it. Times are
// server times in seconds.
class UserController : public NQSingleton<UserController>,
                       public ObserverManager,
                       public CallerProtocol,
                       public kssocial::KSSocialDelegate {
public:
    UserController();
    ~UserController() override;

    // Plain values. Their order is fixed.
    ACCESSORS(int, Uid, uid_)
    ACCESSORS(int, SelfUid, selfUid_)
    ACCESSORS(int, RegisterTime, registerTime_)
    ACCESSORS(int, MaxObjectId, maxObjectId_)
    ACCESSORS(int, LastNonServerId, lastNonServerId_)
    ACCESSORS(int, BarnCapacity, barn_.capacity)
    ACCESSORS(int, SiloCapacity, silo_.capacity)
    virtual int getFoeBarnCapacity() const { return visitedBarn_.capacity; }
    virtual int getFoeSiloCapacity() const { return visitedSilo_.capacity; }
    ACCESSORS(int, FriendBarnItemsCount, visitedBarn_.itemsCount)
    ACCESSORS(int, FriendSiloItemsCount, visitedSilo_.itemsCount)
    ACCESSORS(bool, IsUserFarm, isUserFarm_)
    ACCESSORS(int, MarketSlots, own_.marketSlots)
    ACCESSORS(int, AchievmentPoints, achievementPoints_)
    ACCESSORS(int, FriendMarketSlotCount, visited_.marketSlots)
    ACCESSORS(NQ::NQAmfCpp, Achievements, achievements_)
    ACCESSORS(int, AchievementRating, achievementRating_)
    ACCESSORS(_EntryPoint, EntryPoint, entryPoint_)
    ACCESSORS(int, TutorialStep, tutorialStep_)
    ACCESSORS(ChestData, ChestData, chest_)
    ACCESSORS(bool, IsRainShown, isRainShown_)
    ACCESSORS(bool, IsNightShown, isNightShown_)
    ACCESSORS(int, PaymentActionStart, paymentActionStart_)
    ACCESSORS(int, CurrentNewsArticle, currentNewsArticle_)
    ACCESSORS(int, GlobalEventSelfScore, globalEventSelfScore_)
    virtual std::set<int> getDeclinedGlobalEvents() const { return declinedGlobalEvents_; }
    ACCESSORS(int, ActiveGlobalEvent, activeGlobalEvent_)
    ACCESSORS(int, BadPlayerTime, badPlayerTime_)
    ACCESSORS(int, lastCollectionItemsAskTime, lastCollectionItemsAskTime_)
    ACCESSORS(int, ServerTimeZone, serverTimeZone_)

    // See Classes/Network/Forgetting.h.
    void forgetOpenRequests();
    void forgetFarm();

    // The server clock. It runs once it was set.
    int getServerTime() const { return serverTime_; }
    void setServerTime(int time) { serverTime_ = time; }
    void performServerTimeIncrement(); // starts the tick anew
    void incServerTime();

    // Experience and level, the player's own; but getLevel() is that of the farm on screen, be it a friend's.
    int getLevel();
    int getSelfLevel();
    int getExp();
    void updateExp(int exp);
    void changeLevel(int level);

    // Level-up records that wait to be shown, the oldest first.
    void addLevelupData(const NQ::NQAmfCpp& record) { levelups_.push(record); }
    bool haveLevelupData() const { return !levelups_.empty(); }
    NQ::NQAmfCpp getLevelupData();

    // Money. The purse is that of the amount's currency; nothing is refused.
    int getMoneyGold() const { return gold_.getCount(); }
    int getMoneyBrilliant() const { return brilliants_.getCount(); }
    void addMoney(const Money& amount);
    void takeMoney(const Money& amount);
    void updateMoney(const Money& amount);
    void updateMoney(int gold, int brilliants);
    bool checkEnoughMoney(const Money& amount) const;
    bool guardEnoughResources(const Money& amount) const { return checkEnoughMoney(amount); }
    // How much free money the server has granted him.
    void setCheatMoney(int gold, int brilliants) { cheatGold_ = gold, cheatBrilliants_ = brilliants; }
    int getCheatMoneyGold() const { return cheatGold_; }
    int getCheatMoneyBrilliant() const { return cheatBrilliants_; }

    // The barn and the silo. Adding is refused above the capacity unless it is forced.
    void setResources(const NQ::NQAmfCpp& counts);
    bool addResource(int resourceId, int count, bool force);
    bool canAddResoource(int resourceId, int count);
    bool takeResource(int resourceId, int count);
    bool addResources(const std::map<int, int>& resources, bool force);  // all or none
    bool takeResources(const std::map<int, int>& resources);             // all or none
    std::string getFullStorageName(const std::map<int, int>& resources); // empty when all would fit
    std::string getResurceStorage(int resourceId) const;
    int getResourceCount(int resourceId) const;
    std::map<int, int> getResources() const; // the counts of both, by resource id
    int getStorageItemsCount(const std::string& storage) const;
    float getStorageFilledPercent(const std::string& storage) const; // 0 to 1, of the farm on screen
    // Whether giving the count away leaves nothing of a crop that no bed is growing.
    bool isLastResource(int resourceId, int count) const;
    void setStoragesCapacity(); // from the farm's objects

    // Catalogue items that the player owns but has not placed, and those unlocked for him.
    void setObjectsStorage(const NQ::NQAmfCpp& counts);
    void addToObjectsStorage(int artikulId);
    void takeFromObjectsStorage(int artikulId);
    const std::map<int, int>& getStoredObjects() const { return storedObjects_; }
    int getStoredObjectCount(int artikulId) const;
    void setUnlockedArtikuls(const NQ::NQAmfCpp& artikuls) { unlockedArtikuls_ = readIds(artikuls); }
    void unlockArtikul(int artikulId) { unlockedArtikuls_.insert(artikulId); }
    bool isArtikulUnlocked(int artikulId) const { return unlockedArtikuls_.contains(artikulId); }

    // The object records of the farm on screen. With keepOwn the replaced ones are put aside.
    void setMapObjects(const NQ::NQAmfCpp& objects, bool keepOwn);
    void exchangeMapObjects(std::shared_ptr<MapObjects> objects, bool keepOwn);
    void removeNonServerData();
    const std::shared_ptr<MapObjects>& getMapObjects() const { return mapObjects_; }
    const std::shared_ptr<MapObjects>& getSavedMapObjects() const { return savedMapObjects_; } // may be null
    std::shared_ptr<MapObjectDataBase> getMapObjectDataForObjectId(int objectId) const;
    std::shared_ptr<MapObjectDataBase> createMapObjectData(bool serverId);
    void removeMapObjectData(int objectId);
    int getObjectsCountByArtikulId(int artikulId) const; // with those in the objects storage
    int getDestroyableObjectsCount() const;

    // Guests, by slot.
    void setGuests(const NQ::NQAmfCpp& guests);
    void addGuest(const NQ::NQAmfCpp& record);
    GuestOrderData* getGuestBySlot(int slotId); // null for none
    const std::map<int, GuestOrderData>& getGuestsData() const { return guests_; }
    void removeGuestInSlot(int slotId) { guests_.erase(slotId); }

    // The orders board, by slot.
    void setOrders(const NQ::NQAmfCpp& orders);
    void newOrder(int slotId, const NQ::NQAmfCpp& record);
    void addOrder(int slotId, const UserOrderSlot& order) { orders_[slotId] = order; }
    const std::map<int, UserOrderSlot>& getOrders() const { return orders_; }
    UserOrderSlot& getOrder(int slotId) { return orders_[slotId]; }
    void setOrderCooldown(int slotId) { orders_[slotId].cooldown = serverTime_; }
    int getOrderCooldown(int slotId) { return orders_[slotId].cooldown; }
    _FinishedOrdersValType checkOrderState(int slotId) const;
    _FinishedOrdersValType checkOrderState(const UserOrderSlot& order) const;
    FinishedOrders getFinishedOrders() const;

    // The last completed order, which waits until its reward is taken.
    void createDoneOrder(const NQ::NQAmfCpp& record) { doneOrder_ = UserOrderSlot(record); }
    void setDoneOrder(const UserOrderSlot& order) { doneOrder_ = order; }
    bool haveDoneOrder() const { return doneOrder_.customer != 0; }
    const UserOrderSlot& getLastDoneOrder() const { return doneOrder_; }
    bool dropDoneOrder(); // false when there is no room for the reward

    void setCourier(const NQ::NQAmfCpp& record);
    void setCourierOrder(const NQ::NQAmfCpp& order);
    void hireCourier(int seconds) { courier_.employTimeout = serverTime_ + seconds; }
    void restCourier(int seconds) { courier_.relaxTimeout = serverTime_ + seconds; }
    void dropCourierOrder();
    CourierData& getCourier() { return courier_; }
    int getCourierHireTime() const; // seconds left
    int getCourierRestTime() const;

    void setTrainData(const NQ::NQAmfCpp& train) { own_.train = TrainData(train); }
    void setFriendTrain(const NQ::NQAmfCpp& train) { visited_.train = TrainData(train); }
    void updateTrainData(const NQ::NQAmfCpp& train);
    TrainData& getTrainData() { return farmOnScreen().train; }
    TrainData& getSelfTrainData() { return own_.train; }
    bool checkIsFullTrain() const;
    void buildStation();

    MarketData& getMarket() { return farmOnScreen().market; }
    MarketData& getSelfMarket() { return own_.market; }

    // Land expansions that were bought.
    void setExpansions(const NQ::NQAmfCpp& expansions) { own_.expansions = readIds(expansions); }
    void setFriendExpansions(const NQ::NQAmfCpp& expansions) { visited_.expansions = readIds(expansions); }
    void addExpansion(int expansionId) { own_.expansions.insert(expansionId); }
    bool haveExpansion(int expansionId) const { return farmOnScreen().expansions.contains(expansionId); }

    // A resource that comes with the next harvest.
    void setResourceDrop(const NQ::NQAmfCpp& record);
    bool haveResourceDrop() const { return !resourceDrop_.empty(); }
    void takeResourceDrop();
    const std::map<int, int>& getDropResourceInfo() const { return resourceDrop_; }

    void declineEvent(int eventId) { declinedGlobalEvents_.insert(eventId); }
    void setDeclinedGlobalEvents(const NQ::NQAmfCpp& events) { declinedGlobalEvents_ = readIds(events); }

    LeagueData& getLeagueData(RatingType type) { return leagues_[static_cast<int>(type)]; }
    void setLeagueData(const LeagueData& league, RatingType type) { getLeagueData(type) = league; }

    // Rain, night and day.
    void setEnvConfig(const NQ::NQAmfCpp& settings) { envConfig_ = EnvConfig(settings); }
    const EnvConfig& getEnvConfig() const { return envConfig_; }
    RainData& getRainData() { return rain_; }
    void setRainData(const RainData& rain) { rain_ = rain; }
    bool isRainActive() const;
    RainDrop getNextRainDrop() const;
    bool switchDayNight(); // whether that changed anything
    bool getIsNight() const { return isNight_ && isNightShown_; }
    int getTimeBeforeDayChange();
    bool canShowNightTutor();
    bool getIsAllowSwitchDayNight() const;
    void setIsAllowSwitchDayNight(bool allow); // forbids it until it is allowed again

    // Profiles, null when there is none: any player's, his own, and that of the farm on screen.
    PersonalData* getFriendByUid(const std::string& uid);
    PersonalData* getSelfPersData() { return getFriendByUid(std::to_string(selfUid_)); }
    PersonalData* getCurrentPersData() { return getFriendByUid(std::to_string(uid_)); }
    std::string getFarmName();
    void updatePersonalData(const NQ::NQAmfCpp& record, _PersonalType type);
    void parsePersonalInfo(const NQ::NQAmfCpp& list, _PersonalType type);
    // All who follow the player or are followed by him; nobody else does.
    void setFollowing(const NQ::NQAmfCpp& list);
    void addSuperFriend();
    static int getSuperFriendId();
    void dispatchUpdateFriends(_PersonalType type);

    // Lists of profiles, the super friend first, then by level.
    std::vector<PersonalData*> getFriendsList();
    std::vector<PersonalData*> getFollowersList();
    std::vector<PersonalData*> getBadPlayersList();
    int getFollowedCount() const;

    // Finding friends.
    void requestFriends();
    void requestFriendsPersonData(kssocial::SocialNetwork network, const NQ::NQAmfCpp& body);
    void sendFriendsInThread(Task* task, AuthAsynkParams params);
    void processFriendsResult(bool ok, std::string reply, kssocial::SocialNetwork network);
    void clearFriendsFromNetwork(kssocial::SocialNetwork network, const std::set<std::string>& seen);
    bool isMySocialFriend(const SocialData& ids) const;
    void socialFriendsReceived(kssocial::SocialNetwork network,
                               const std::vector<kssocial::KSSocialUser>& users);
    // Also those who don't play.
    std::vector<kssocial::KSSocialUser> getSocialFriends(kssocial::SocialNetwork network) const;
    void checkFriendsLoginTimeOnServer();
    void resetFriendsUpdateTime() { friendsRequestTime_ = 0; }
    void saveFriends() const;

    // Market slots that friends unlock.
    int getFriendsCountForNextMarketSlot() const; // -1 when none is left
    void getMarketSlotUsingFriends(int friendsCount);

    // Collection items. Requests are those of the farm on screen.
    void initRequestsSlots();
    const std::map<int, int>& getCollectionItems() const { return collections_.items; }
    const std::vector<CollectionRequestSlot>& getCollectionRequestsSlots() const {
        return farmOnScreen().requestSlots;
    }
    const CollectionRequestSlot& getCollectionRequestSlot(int index) const {
        return getCollectionRequestsSlots()[index];
    }
    bool hasRequestedCollectionsItems() const;
    bool hasGiftedCollectionsItems() const;
    int getRequestSlotIdForCollectionItem(int itemId) const; // -1 for none
    int getFreeCollectionRequestSlotId() const;              // -1 for none
    bool canRealizeCollection(int collectionId) const;
    std::vector<CollectionItemThank>& getCollectionsThanks() { return collections_.thanks; }
    bool hasCollectionsThanks() const;

    void setCollectionItemsFromAmf(const NQ::NQAmfCpp& record);
    void setCollectionItemDropFromAmf(const NQ::NQAmfCpp& record);
    void setRequestedCollectionItemsFromAmf(const NQ::NQAmfCpp& record);
    void setFriendRequestedCollectionItemsFromAmf(const NQ::NQAmfCpp& record);
    void setCollectionItemThanksFromAmf(const NQ::NQAmfCpp& record);
    void processCollectionItemDrop(const NQ::NQAmfCpp& record);
    void processNewCollectionItemGift(const NQ::NQAmfCpp& record);
    void processNewCollectionThank(const NQ::NQAmfCpp& record);

    void addCollectionItems(int itemId, int count);
    bool takeCollectionItems(int itemId, int count);
    void takeCollectionItemsDrops(engine::Point from);
    void buyCollectionItem(int itemId);
    bool requestCollectionItem(int slotId, int itemId);
    void cancelCollectionItemRequest(int slotId, bool pay);
    void onCancelCollectionItemRequestComplete(bool ok);
    void sendCollectionItem(int userId, int slotId, int itemId);
    void onSendCollectionItemComplete(bool ok);
    void forgetSentCollectionItem(); // the oldest, when its answer says nothing
    void takeGiftedCollectionItem(int slotId, bool thank);
    void takeGiftedCollectionItemThanks();
    void realizeCollection(const FarmCollection& collection);

    // Wishes.
    WishData& getWishData() { return wishes_; }
    void setWishes(const NQ::NQAmfCpp& record);
    int getNumFreeWishDogSlots() const;
    int getFreeWishDogSlot() const; // 0 for none
    // The player's cool-down towards the friend on screen and his wish to him.
    void getOutWishStatusForCurrentNeighbour(int& coolDownEnd, WishReqData& wish);
    void addNewWish(int resourceId, int resourceCount, int price, int userId, int slot);
    void removeOutgoingWish(int slot);
    void removeWishCooldown(int userId);
    void answerIncominWishs(bool approve, const std::set<int>& slots);
    bool markWishesChangeSeen(bool outgoing, int slot); // whether it was new
    void updateIngoingWishes(const NQ::NQAmfCpp& event);
    void updateOutgoingWishes(const NQ::NQAmfCpp& event);
    void checkIngoingWishesCD();
    void checkOutgoingWisesTimoutEnds();
    // 0 no wish, 1 waiting, 2 approved, 3 refused, 4 timed out.
    int getOutogingWishStatus(int slot) const;

    void onFriendsIdsSuccess(kssocial::SocialNetwork network, const std::vector<std::string>& ids) override;
    void onFriendsIdsError(kssocial::SocialNetwork network,
                           const kssocial::KSSocialException& error) override;
    void onUsersSuccess(kssocial::SocialNetwork network,
                        const std::vector<kssocial::KSSocialUser>& users) override;
    void onUsersError(kssocial::SocialNetwork network, const kssocial::KSSocialException& error) override;

private:
    // What is known of the player's own farm and of the visited one.
    struct Farm {
        int marketSlots = 0;
        MarketData market;
        TrainData train;
        std::set<int> expansions;
        std::vector<CollectionRequestSlot> requestSlots;
    };

    struct Storage {
        int capacity = 0;
        std::map<int, int> stock; // by resource id

        int itemsCount() const;
    };
    struct VisitedStorage {
        int capacity = 0;
        int itemsCount = 0;
    };

    struct Collections {
        struct Send {
            int userId;
            int slotId;
            int itemId;
        };

        std::map<int, int> items; // by item id
        std::map<int, int> drops; // not yet taken
        std::vector<CollectionItemThank> thanks;
        std::queue<Send> sends;  // not yet answered
        int paidCancelSlot = -1; // not yet answered
    };

    // Reports under the class's own name, whichever of its files the caller is in.
    static void report(const std::string& message,
                       const std::source_location& place = std::source_location::current());

    Farm& farmOnScreen() { return isUserFarm_ ? own_ : visited_; }
    const Farm& farmOnScreen() const { return isUserFarm_ ? own_ : visited_; }
    Money& purseFor(const Money& amount) { return amount.isGold() ? gold_ : brilliants_; }
    const Money& purseFor(const Money& amount) const { return amount.isGold() ? gold_ : brilliants_; }
    void notifyMoney();
    Storage& storageFor(int resourceId);
    bool hasNights();
    void loadFriends();
    bool mayBeSocialFriend(const SocialData& ids) const; // of a network that has yet to answer
    void askLoginTimesInThread(Task* task, AuthAsynkParams params);
    void processLoginTimes(bool ok, std::string reply);
    void readRequestSlots(std::vector<CollectionRequestSlot>& slots, const NQ::NQAmfCpp& record,
                          const std::source_location& caller = std::source_location::current());
    void clearRequest(int slotId, bool paid);

    int uid_ = 0; // of the farm on screen
    int selfUid_ = 0;
    bool isUserFarm_ = true;
    Farm own_;
    Farm visited_;
    _EntryPoint entryPoint_ = EntryPointNone;

    int serverTime_ = 0;
    int serverTimeZone_ = 0;
    int registerTime_ = 0;
    int tutorialStep_ = -1;
    std::queue<NQ::NQAmfCpp> levelups_;
    int achievementPoints_ = 0;
    int achievementRating_ = 0;
    NQ::NQAmfCpp achievements_;
    int paymentActionStart_ = -1;
    int currentNewsArticle_ = 0;
    int activeGlobalEvent_ = -1;
    int globalEventSelfScore_ = 0;
    std::set<int> declinedGlobalEvents_;

    Money gold_{0, Money::Gold};
    Money brilliants_{0, Money::Brilliants};
    int cheatGold_ = 0;
    int cheatBrilliants_ = 0;
    Storage barn_;
    Storage silo_;
    VisitedStorage visitedBarn_;
    VisitedStorage visitedSilo_;
    std::map<int, int> storedObjects_; // by artikul id
    std::set<int> unlockedArtikuls_;

    std::shared_ptr<MapObjects> mapObjects_ = std::make_shared<MapObjects>();
    std::shared_ptr<MapObjects> savedMapObjects_; // of the own farm, from the last visit on
    int maxObjectId_ = 0;
    int lastNonServerId_ = -1;

    std::map<int, GuestOrderData> guests_;
    std::map<int, UserOrderSlot> orders_;
    UserOrderSlot doneOrder_;
    CourierData courier_;
    std::map<int, int> resourceDrop_;
    ChestData chest_;
    std::array<LeagueData, 3> leagues_;

    EnvConfig envConfig_;
    RainData rain_;
    bool isRainShown_ = false;
    bool isNightShown_ = false;
    bool isNight_ = false;

    static inline int superFriendId_ = 0;
    std::unordered_map<std::string, PersonalData> persons_; // by uid
    std::map<kssocial::SocialNetwork, std::vector<kssocial::KSSocialUser>> socialFriends_;
    std::map<kssocial::SocialNetwork, std::vector<std::string>> socialFriendIds_;
    std::set<kssocial::SocialNetwork> answeredNetworks_; // whose social friends are up to date
    int friendsRequestTime_ = 0;
    int badPlayerTime_ = 0; // seconds without a login after which a friend counts as lost

    Collections collections_;
    int lastCollectionItemsAskTime_ = 0;
    WishData wishes_;
};
