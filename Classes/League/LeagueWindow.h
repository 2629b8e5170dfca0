#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/League/LeagueTimer.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "EngineExtensions/ScrollView2/ScrollView2Protocol.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"
#include "engine/sprite/Sprite.h"

#include <vector>

class Batch;
class HtmlLabel;
class LeagueItem;

// The board of a rating: the table of the player's group, or that of his friends.
class LeagueWindow : public FarmWindow,
                     public NQSingleton<LeagueWindow>,
                     public LeagueProtocol,
                     public LeagueTimerProtocol,
                     public ScrollView2Protocol,
                     public FriendsProtocol {
public:
    static void show(RatingType type);
    // Builds it, and downloads the tables unless they are current.
    void initInterface(RatingType type);

    void clcClose(Node* sender) override;
    void clickOutsideWindow() override { clcClose(this); }
    void leaguesDidUpdate(const LeagueTables& tables) override;
    void updateTime(int secondsLeft, const RatingType& type) override;
    void timerDidStop(int, const RatingType&) override { clcClose(this); }
    void scrollViewDidScroll(ScrollView2* view, engine::Point offset) override;
    void updateFriend(_PersonalType type) override;

private:
    void addFrame();
    void updateLeaguePanel();
    engine::Sprite* createLeagueIcon(LeagueType league);
    // Makes it the shown league.
    void updateArrowPosition(LeagueType league);

    void updateLeagueAmfs(RatingType type);
    void showLoadingCircle(bool isShown);

    void updateBoard();
    void updateFriends();
    void endWaitForFriends();
    void showFriendsLeague();
    void showItems(const LeagueRows& rows, int place, int points);
    void removeItems();
    LeagueItem* makeItem(const LeagueUserData& row);
    // Gives the height that it takes from the table.
    float pinOwnRow(int points);
    void scrollToRow(int index);

    void onInfo(Node* sender);
    void onLeagueClick(Node* icon);

    Batch* batch_ = nullptr;
    HtmlLabel* timerLabel_ = nullptr;
    engine::Ref<engine::Sprite> arrow_;
    engine::Sprite* circle_ = nullptr; // behind the icon of the shown league
    engine::Rect panel_;               // of the icons
    engine::Rect board_;
    float iconGap_ = 0;

    ScrollView2* scroll_ = nullptr;
    std::vector<LeagueItem*> items_;
    LeagueItem* pinnedItem_ = nullptr; // of a player without a place
    engine::Ref<engine::Sprite> bottomLine_;

    LeagueType shownLeague_ = LeagueType::Bronze;
    bool areFriendsRequested_ = false;
    bool isCircleShown_ = false;

    Listening<LeagueProtocol> tablesListening_{this};
    Listening<LeagueTimerProtocol> timerListening_{this};
    Listening<FriendsProtocol> friendsListening_{this};
};
