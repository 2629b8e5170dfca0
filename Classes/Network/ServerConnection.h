#pragma once

#include "Classes/GameLogic/ActionsProtocol.h"
#include "Classes/Network/ConnectParams.h"
#include "Classes/Network/SendingBuffer.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSingleton.h"
#include "engine/node/Node.h"

#include <functional>
#include <map>
#include <set>
#include <string>

class TovanAsynkConnection;
struct ConnectParamsRes;

// The command channel to the game server. It sends only while it is in the scene.
class ServerConnection : public engine::Node,
                         public CallerProtocol,
                         public ActionsProtocol,
                         public NQSingleton<ServerConnection> {
public:
    ServerConnection();
    ~ServerConnection() override;

    // --- The link ---

    // The callback is called with true once there is a link; a failure ends in an alert unless it is silent.
    void connectToHost(const ConnectParams& params, std::function<void(bool)> callback, bool silent);
    // Logs in with the keys of the authorisation's reply. Nothing leaves before this.
    void authOutput(const NQ::NQAmfCpp& authorisationReply);
    void disconnect();
    // At once, and with what the server would hear of later.
    void sendEverything();
    // Disconnects when the server has taken what was sent. Waits a moment for that: the game may end any
    // time.
    void leave();
    // The game's clock has stood still: holds the player up until it is right again.
    void catchUp();
    bool getIsConnectedToTovan() const { return isConnectedToTovan_; }
    TransportType getTransportType() const;
    // What the last connect went by, and the authorisation that the last login used.
    const ConnectParams& getConnectParams() const { return connectParams_; }
    const NQ::NQAmfCpp& getAuthReply() const { return authReply_; }
    // No command waits to be sent or confirmed.
    bool isIdle() const { return sendingBuffer_.empty() && sendingBuffer_.getSendedBuffer().empty(); }

    // Forgets every command that waits to be sent or confirmed.
    void cleanupBuffers();
    void stopAllReconnects() { sendingBuffer_.stopAllReconnects(); }
    // With the id of the last confirmed command, a login goes on where the last one ended.
    bool haveLastRequestId() const { return !lastRequestId_.empty(); }
    void cleanLastRequestId() { lastRequestId_.clear(); }
    SendingBuffer& getSendingBuffer() { return sendingBuffer_; }

    // --- Commands; each waits in the sending buffer ---

    // Production and the things on the map.
    void startProduction(int objectId, int recipeId, int slot) override;
    void harvestProduction(int objectId, int slot) override;
    void speedupProduction(int objectId, int slot) override;
    void buyArtikulManufactureSlot(int objectId);
    void askHelpForTree(int objectId);
    void helpFriendWithTree(int userId, int objectId);
    void helpMeWithTreeThankYou(int objectId);
    void moveToStorage(int objectId);
    void removeObject(int objectId);
    void destroyObject(int objectId) override;
    void upgradeObject(int objectId);
    void moveObject(int objectId, int x, int y, int rotate) override;
    void buyArtikul(int objectId, int artikulId, int x, int y) override;
    void buyAnimal(int objectId, int artikulId, int containerId) override;
    void placeArtikul(int artikulId, int x, int y);
    void completeBuilding(int objectId) override;
    void speedupBuilding(int objectId) override;
    void buyExpansion(int expansionId);
    void openChest();
    void takeResourceDrop();
    void rainWaterBed(int objectId, int time);
    void takeRainDrop(int resourceId);

    // The player and his friends.
    void buyResource(int resourceId, int count);
    void getAchievementReward(int achievementId);
    void setUserName(const std::string& name);
    void setNextTutorialStep(int step, bool finish);
    void getUserInfo(int userId);
    void getMyInfo();
    void followUser(int userId);
    void unfollowUser(int userId);
    void markRatingChangeSeen();
    void markRatingEggChangeSeen();
    void enableRain();
    void enableNight();

    // Guests, orders and the courier.
    void completeGuestOrder(int slotId);
    void dropGuestOrder(int slotId);
    void completeOrder(int slotId);
    void dropOrder(int slotId);
    void resetOrderCD(int slotId);
    void completeOrderGetReward();
    void employCourier(int employType);
    void createCourierOrder(int resourceId);
    void resetCourierRestTime();
    void buyCourierOffer(int slotId);
    void dropCourierOrder();
    void takeCourierItem();

    // The market.
    void addMarketItem(int resourceId, int count, int slotId, int price, bool advertise);
    void buyMarketItem(int resourceId, int count, int slotId, int price, const std::string& sellerId);
    void dropMarketItem(int slotId);
    void getSoldMarketItemMoney(int slotId);
    void buyMarketSlot();
    void getMarketSlotUsingFriends();
    void buyMarketAdvertise(int slotId);

    // The train.
    void completeTrainBoxOrder(int boxId);
    void completeTrainFriendBoxOrder(int userId, int boxId);
    void helpMeWithTrainBox(int boxId);
    void completeTrain();
    void repairTrain(bool isAlterPrice);
    void repairTrainSpeedUp();
    void speedUpTrainArrive();

    // Collections.
    void takeCollectionItemDrop();
    void requestCollectionItem(int slotId, int itemId);
    void cancelCollectionItemWish(int slotId, bool toPay);
    void sendCollectionItem(int userId, int slotId, int itemId);
    void takeGiftedCollectionItem(int slotId, bool toThank);
    void takeThanksForCollectionItem();
    void buyCollectionItems(int id, int count);
    void realizeCollection(int collectionId);

    // Wishes.
    void addNewWish(int resourceId, int resourceCount, int price, int userId, int slotId);
    void askForWish(bool approve, const std::set<int>& slotIds);
    void markWishesChangeSeen();
    void cancelWish(int slotId);
    void skipWishUserCooldown(int userId);
    void takeApprovedWish(int slotId);
    void takeRefusedWish(int slotId);

    // The joint factory.
    void inviteFriendToFabric(int objectId, int friendId);
    void startFabricProduction(int objectId);
    void takeFabricProductionReward(int objectId);
    void acceptFabricInvite(int friendId);
    void refuseFabricInvite(int friendId);

    // Any other, as keys and values in turn: requestTemplate("rc", "guestEventStart", "id", 5).
    template <class... Pairs>
    void requestTemplate(const Pairs&... pairs) {
        const auto command = std::make_shared<NQ::NQAmfCpp>();
        fillRequest(*command, pairs...);
        sendingBuffer_.add(command);
    }

    // --- What the server says ---

    // In turn its error or confirmation, its events, its time, and the reply that it is.
    void parseTovanCommand(const std::shared_ptr<NQ::NQAmfCpp>& message);
    // Hands an event to the handler that its code "ec" names.
    void parseTovanMessage(const NQ::NQAmfCpp& event);

    // The record of the player, and that of the farm which he visits.
    void userInfo(const NQ::NQAmfCpp& record);
    void getUserInfo(const NQ::NQAmfCpp& record);
    // Only the first record after a login sets experience and money; from then on events change them.
    bool getLockExpMoneyResourcesServerUpdate() const { return lockExpMoneyResourcesServerUpdate_; }
    void setLockExpMoneyResourcesServerUpdate(bool lock) { lockExpMoneyResourcesServerUpdate_ = lock; }

    // Sorts rewards into money by type and resources by id. The first entry of each counts.
    static void fillBonusItemsFromAmf(const NQ::NQAmfCpp& rewards, std::map<int, int>& money,
                                      std::map<int, int>& resources);

private:
    using Parameters = NQ::NQAmfCpp::Members;
    struct Refusal {
        std::string command;
        int time = 0;
    };

    void send(const std::string& command, Parameters parameters = {});
    // The same for one that is answered: under its own name, unless it is given a tag.
    void request(const std::string& command, Parameters parameters = {});
    void request(const std::string& command, const char* replyTag, Parameters parameters);
    template <class... Pairs>
    static void fillRequest(NQ::NQAmfCpp& command, const char* key, NQ::NQAmfCpp value,
                            const Pairs&... rest) {
        command[key] = std::move(value);
        if constexpr (sizeof...(rest) > 0) fillRequest(command, rest...);
    }

    void connectToHostCallback(bool ok, const ConnectParamsRes* attempt);
    void connectToSocketFailed(const std::string& text);
    // Moves the time in the last request's id up to the server's last. False for a malformed id.
    bool raiseLastRequestTime();
    void runLoop(float);
    static void tellWhatIsUntold();
    void sendMessage();

    bool checkForError(const NQ::NQAmfCpp& message);
    void handleError(const NQ::NQAmfCpp& message);
    std::string hideSecrets(std::string text) const;
    void checkForConfirmedMessage(const NQ::NQAmfCpp& message);
    void checkForRefusal(const NQ::NQAmfCpp& message);
    // Whether it is worthless once its link is gone.
    static bool isOpenRequest(const SendingBuffer::Request& request);
    // Whether a record in the reply lacks what the player did: he did it since the request, or it was lost.
    bool isOvertaken(const NQ::NQAmfCpp& reply) const;
    // Holds him up until it comes.
    void askForRecord();
    void parseTovanMessages(const NQ::NQAmfCpp& events, bool hasOutdatedRecord);
    void parseSq(const std::string& tag, const NQ::NQAmfCpp& message);

    // The handlers that need the connection itself, or that two files share.
    void newLogin(const NQ::NQAmfCpp& event);
    void passEnded(const NQ::NQAmfCpp& event);
    void serverStop(const NQ::NQAmfCpp& event);
    static void rainStarted(const NQ::NQAmfCpp& event);
    void reportConnectionMetric();
    void completeTrainFriendBoxOrderCallback(const NQ::NQAmfCpp& reply);

    SendingBuffer sendingBuffer_{*this};
    const std::unique_ptr<TovanAsynkConnection> connection_;
    ConnectParams connectParams_;
    NQ::NQAmfCpp authReply_;
    NQ::NQAmfCpp answeredKeys_; // of the last login that was answered
    std::string lastRequestId_;
    int lastServerTime_ = 0;
    Refusal lastRefusal_;
    int pendingTrainBoxId_ = 0;
    bool silentConnect_ = false;
    bool isConnectedToTovan_ = false;
    bool lockExpMoneyResourcesServerUpdate_ = false;
};
