#pragma once

#include "Classes/UserController/PersonalData.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "EngineExtensions/ScrollView2/ScrollView2Protocol.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "NQ/NQSingleton.h"

#include <array>
#include <deque>
#include <vector>

class Batch;
class FriendIcon;
class ScaleButton;

// A bar at the bottom edge with the player's friends, whose farms he can visit. The map above it stays
// usable.
class Friends : public Window,
                public NQSingleton<Friends>,
                public FriendsProtocol,
                public ScrollView2Protocol {
public:
    Friends();
    ~Friends() override;

    void open() override;
    Node* getWindowNode() override;
    // Slides out. From now on it is not the instance, and the map takes its touches itself.
    void onClose(Node* sender);
    void safeRemove() override { onClose(nullptr); }
    void clcClose(Node* sender) override;

    void onFriends(Node*) { showTab(PersonalTypeFriend); }
    void onSubscribers(Node*) { showTab(PersonalTypeFollower); }
    void onBadPlayers(Node*) { showTab(PersonalTypeBadPlayer); }
    void onAddFriends(Node* sender);
    void friendClicked(Node* sender);

    void updateFriend(_PersonalType type) override;
    void scrollViewDidScroll(ScrollView2* view, engine::Point offset) override;
    // Null while his place is out of view, and for lost players.
    FriendIcon* getFriendWithUid(int uid, _PersonalType type) const;
    // Nothing in it or on the map answers to touches.
    void lock(bool locked);

    // Whether that point of the screen is on the bar's side of the map.
    bool covers(engine::Point point) const { return point.y <= touchLimit_; }
    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesMoved(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;
    void touchesCancelled(const engine::TouchSet& touches) override { touchesEnded(touches); }

private:
    void addTabs(float left, float barTop);
    void slideIn(float barHeight);

    void showTab(_PersonalType tab);
    void makeTabLabels();
    void makeList();
    // Null for a place that stays empty.
    FriendIcon* addButton(PersonalData* record, _PersonalType tab, int place);
    void decorate(FriendIcon* icon, const PersonalData& record, bool isFollowing);

    bool isForMap(const engine::TouchSet& touches) const;

    Batch* batch_; // null once it has closed
    std::array<ScaleButton*, 3> tabButtons_{};
    _PersonalType tab_ = PersonalTypeNone;
    float screenScale_ = 1;
    float slideDistance_ = 0;
    float touchLimit_ = 0; // on the screen
    bool touchFromMap_ = false;
    bool locked_ = false;

    // Copies: the player's friends may be sorted out while another tab shows them.
    std::vector<PersonalData> list_;
    ScrollView2* listView_ = nullptr;
    engine::Size listSize_;
    float listX_ = 0;
    float itemStep_ = 0;
    // One for each place from the first on.
    std::deque<FriendIcon*> shownIcons_;
    int first_ = 0;
};
