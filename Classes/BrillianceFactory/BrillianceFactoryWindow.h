/*
 * Declares the window of a joint factory, which listens to three sources: factory events, changes
 * to friends and reconnects. Changed friends lead to rebuildLists, which sorts them into lists_,
 * makes the groups from these and sets the buttons; a successful invitation moves a friend from a
 * group into a slot. Both pages share factory_ and record_, and a one-second tick renews the
 * countdown and the cool-downs. The node pointers belong to the window's tree, so code that can
 * run late must check closed before using them.
 */
#pragma once

#include "Classes/BrillianceFactory/BrillianceFactoryProtocol.h"
#include "Classes/BrillianceFactory/FriendsGroup.h"
#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/Network/ReconnectProtocol.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "EngineExtensions/CallerManager/BoundCall.h"
#include "EngineExtensions/ScrollView2/ScrollView2Protocol.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"

#include <array>
#include <memory>
#include <set>
#include <unordered_map>
#include <vector>

class BrillianceFactoryMapObject;
class MapObjectDataBase;
class ScrollView2;
class SkeletAnimation;

// The joint factory: on the left the friends who can be invited, on the right the crew and its work.
class BrillianceFactoryWindow : public HeaderWindow,
                                public NQSingleton<BrillianceFactoryWindow>,
                                public ScrollView2Protocol,
                                public BrillianceFactoryProtocol,
                                public FriendsProtocol,
                                public ReconnectProtocol {
public:
    BrillianceFactoryWindow();
    ~BrillianceFactoryWindow() override;
    // It stays empty when that is no joint factory.
    void initWithMapObject(int objectId);
    void windowOpened() override;
    void clcClose(Node* sender) override;

    void scrollViewDidScroll(ScrollView2* view, engine::Point offset) override;
    void productionStarted(int objectId) override;
    void friendInvited(int objectId, PersonalData* worker, bool success) override;
    void productionFinished(int objectId) override;
    void productionStopped(int objectId) override;
    void friendsBecameInactive(int objectId, const std::set<int>& uids) override;
    void updateFriend(_PersonalType) override { rebuildLists(); }
    void updateLoginTime() override { rebuildLists(); }
    // The login has brought a new record, perhaps with another crew.
    void onReconnect() override { clcClose(this); }

    ACCESSORS(bool, IsShowActiveFriends, isShown_[ActiveFriends])
    ACCESSORS(bool, IsShowInactiveFriends, isShown_[InactiveFriends])
    ACCESSORS(bool, IsShowWaitingFriends, isShown_[WaitingFriends])
    // By their types; none in an empty window.
    const std::vector<FriendsGroup>& getGroups() const { return groups_; }

    void onFriendsFilter(Node* box);
    void onInviteFriend(Node* button);
    void onCallBadPlayer(Node* button);

private:
    struct FilterCheckbox {
        ScaleButton* button = nullptr;
        engine::Sprite* tick = nullptr;
    };
    // uid stays -1 while the slot is free; slots fill from the first free one.
    struct ProductionSlotNode {
        engine::Sprite* sprite = nullptr;
        int uid = -1;
    };

    void initInterface();
    void updateTimerLabels();
    FriendIcon* createFriendIcon(PersonalData* worker, bool active);

    // The friends' page.
    void initFriendsWindow();
    void rebuildLists();
    void updateFriendLists();
    void updateFriendGroups();
    void updateScroll();
    void updateInterface();
    void updateCooldowns();
    FriendGroupType groupByLogin(const PersonalData& worker) const;
    FriendsGroup createFriendsGroup(const std::vector<FactoryUserInfo>& list, FriendGroupType type);
    FriendItemNode createFriendItemNode(FactoryUserInfo entry, FriendGroupType type);
    // The new row has no place on the screen until updateScroll lays the list out.
    void addFriendToGroup(int group, int uid, int time);
    void removeFriendFromGroup(int group, int uid);
    // Null when the node is no known button or the friend has no profile; either is reported as an
    // error.
    PersonalData* friendOf(Node* button) const;
    void cancelInviteResponseWaiting();

    // The production page.
    void initProductionWindow();
    void addSlots(Node* panel);
    void addFriendToProductionSlot(int uid);
    void showWork();
    void updateCountdown();

    int objectId_ = -1;
    // Null marks an empty window.
    engine::Ref<BrillianceFactoryMapObject> factory_;
    std::shared_ptr<MapObjectDataBase> record_;

    ScrollView2* friendsList_ = nullptr;
    // These three go by the groups' types.
    std::array<std::vector<FactoryUserInfo>, 3> lists_;
    std::vector<FilterCheckbox> filterBoxes_;
    // Outlives the groups, so a rebuild brings back the player's choice of what is hidden.
    std::array<bool, 3> isShown_{true, true, true};
    std::vector<FriendsGroup> groups_;
    // Keys are node addresses, so an entry must go together with its button; a waiting friend has
    // none.
    std::unordered_map<const ScaleButton*, int> uidsByButton_;
    // True from the invitation until its answer, its time-out or the closing, whichever is first;
    // it says whether this window still has a loading circle to hide.
    bool isWaitingForAnswer_ = false;
    BoundCallPtr tick_;
    BoundCallPtr answerTimeOut_;

    HtmlLabel* heading_ = nullptr;
    SkeletAnimation* animation_ = nullptr;
    // Its visibility also tells updateCountdown whether there is work to count down.
    GroupSprite9x* timerPlate_ = nullptr;
    HtmlLabel* timerLabel_ = nullptr;
    std::vector<ProductionSlotNode> slots_;

    // Declared last, so they are constructed after the other members and destroyed before them.
    Listening<BrillianceFactoryProtocol> factoryListening_{this};
    Listening<FriendsProtocol> friendsListening_{this};
    Listening<ReconnectProtocol> reconnectListening_{this};
};
