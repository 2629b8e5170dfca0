#pragma once

#include "Classes/Network/Authorization.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "NQ/NQSingleton.h"

#include <vector>

class AuthorizationFarmItem;
class Batch;

// Lets a player who owns several farms choose one, from two cards at a time. Every way out of it authorises
// anew.
class AuthorizationWindowChoice : public Window, public NQSingleton<AuthorizationWindowChoice> {
public:
    using Farms = NQ::NQAmfCpp::Elements;

    // Once, before the window is added.
    void initWithUsers(const Farms& users, _AuthorizationType type);

    // The farms on offer.
    ACCESSORS(Farms, Users, users_)
    // The farms that belong to an account of the primary network, and the rest.
    ACCESSORS(Farms, SlotFarmsAmf, slotFarms_)
    ACCESSORS(Farms, OtherFarmsAmf, otherFarms_)
    // That account has no room for one of the rest.
    ACCESSORS(bool, IsMaxSlotConflict, isMaxSlotConflict_)

    // Closes it and asks the server again.
    virtual void closeWnd();
    void clcClose(Node* sender) override;
    bool onBackKey() override;
    static bool isOpenedWithDisconnectedServer();

private:
    void createGUI();
    void addBottomButtons(Batch* batch, float y);

    void showItems();
    void showItem(int index, int otherIndex, bool left); // -1 for no other one
    void clearItems();
    void onTouchLeftArrow(Node*) { turn(-1); }
    void onTouchRightArrow(Node*) { turn(1); }
    void turn(int step);

    void onPlayWithoutSocialNetwork(Node*);
    void sendFeedback(Node*);
    void onCreateNewFarm(Node*);

    Farms users_;
    Farms slotFarms_;
    Farms otherFarms_;
    bool isMaxSlotConflict_ = false;
    _AuthorizationType type_ = AuthorizationTypeBoundFarms;
    float margin_ = 0;
    std::vector<AuthorizationFarmItem*> items_;
    int currentIndex_ = 0;
};
