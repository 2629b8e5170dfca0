#pragma once

#include "engine/node/Node.h"

#include <string>
#include <vector>

class FriendIcon;
class HtmlLabel;
class ScaleButton;

// The pieces of the joint factory's list of friends. Their nodes belong to the list, and y counts down from
// its top.

struct FactoryUserInfo {
    int uid = 0;
    int time = 0; // when his cool-down ends; 0 without one
};

enum FriendGroupType : int { ActiveFriends = 0, InactiveFriends = 1, WaitingFriends = 2 };

struct FriendItemNode {
    FactoryUserInfo info;
    FriendIcon* avatar = nullptr;
    HtmlLabel* name = nullptr;
    // One who waits has the label, every other the button.
    HtmlLabel* cooldown = nullptr;
    ScaleButton* button = nullptr;
    engine::Point position; // y up

    void setPosition(engine::Point place);
    engine::Point getPosition() const { return position; }
    void removeFromParent();
};

struct FriendsGroup {
    std::vector<FriendItemNode> rows;
    engine::Node* header = nullptr;
    HtmlLabel* title = nullptr;
    std::string titleFormat; // takes the number of rows
    bool isVisible = true;
    engine::Point position;
    FriendGroupType type = ActiveFriends;

    // With the gap to the next one.
    float getHeight() const;
    void setPosition(engine::Point corner);
    engine::Point getPosition() const { return position; }
    void updateCount();
    void removeFromParent();
};
