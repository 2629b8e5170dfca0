#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"
#include "SocialSDK/KSSocialRecords.h"

#include <string>
#include <vector>

struct Placement;
class ButtonText;
class CheckBox;
class VerticalAutoPaveScrollView;

// The player ticks those of his Facebook friends who don't play yet, and invites them.
class SocialFriendInviteWindow : public HeaderWindow, public NQSingleton<SocialFriendInviteWindow> {
public:
    // Builds it. False when it is built already, and so is not to be added again.
    bool init() override;
    void windowOpened() override { updateInviteButton(); }

    void onInviteAllChecked(Node* sender);
    void onFriendChecked(Node*) { updateInviteButton(); }
    void onInvite(Node* sender);
    // The user ids of the ticked friends.
    std::vector<std::string> getSelection() const;

private:
    CheckBox* makeCheckBox(const std::string& caption, void (SocialFriendInviteWindow::*handler)(Node*));
    void addSendButton(const Placement& place);
    void updateFriendsList();
    void updateInviteButton();

    bool built_ = false;
    CheckBox* allBox_ = nullptr;
    ButtonText* sendButton_ = nullptr;
    VerticalAutoPaveScrollView* listView_ = nullptr;
    std::vector<kssocial::KSSocialUser> candidates_;
    std::vector<CheckBox*> boxes_; // a box's tag is the index of its candidate
};
