#pragma once

#include "Classes/ResourceBar/ResourceBarController.h"
#include "Classes/Tutorial/TutorialProtocol.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "EngineExtensions/Windows/WindowManager/WindowManagerProtocol.h"
#include "NQ/Listening.h"
#include "NQ/NQGSCpp/NQGSProtocol.h"
#include "NQ/NQSingleton.h"

#include <map>
#include <set>
#include <vector>

namespace engine {
class Sprite;
}
class DayNightTimer;
class PhraseHint;
class ProgressBar;
class SaleTimer;
class ScaleButton;

// The heads-up interface over the map: the window at the bottom of the stack. It never closes.
class MainMapInterface : public Window,
                         public ExpProtocol,
                         public LevelProtocol,
                         public MoneyProtocol,
                         public WindowManagerProtocol,
                         public TutorialProtocol,
                         public NQSingleton<MainMapInterface>,
                         public NQGSProtocol {
public:
    enum ButtonTag : int {
        AllButtons = 0,
        SettingsButton = 100,
        FriendsButton = 101,
        ShopButton = 102,
        BankButtons = 103,
        GoHomeButton = 104,
    };

    MainMapInterface();

    // Rebuilds what depends on whose farm is on screen.
    void updateUser(int uid);
    void updateMoney(int gold, int brilliants) override;
    void updateExp(int exp) override;
    void updateLevel(int level) override;
    void setExp(int exp);
    void setLevel(int level);
    void updateShopBadge();
    static void updateBadge(int count, HtmlLabel* label, Node* badge);
    // Opens the level-up window.
    void onLevelUp(int level, const std::map<int, int>& money, const std::map<int, int>& goods);

    // Its buttons are off while any node locks it. It locks itself while a window covers it.
    void setLockMapInteface(const Node* node, bool lock);
    virtual bool getLockMapInterface() const { return !locks_.empty(); }
    bool isLockedOnlyByTarget(const Node* node) const { return locks_.size() == 1 && locks_.contains(node); }
    // Not those under the shop.
    bool showsButtonsAt(engine::Point point) const override;
    void enableIterfaceButton(int tag, bool enabled) { buttonsController->setButtonEnabled(tag, enabled); }
    void disableGoldPlus();
    void disableBrillsPlus();

    // Positions are in the window's units.
    virtual Batch* getBatch() const { return batch_; }
    virtual AButton* getBtnGold() const;
    virtual AButton* getBtnBrills() const;
    virtual AButton* getBtnShop() const { return shopButton_; } // null on a visited farm
    virtual ResourceBarController* getResourceBarController() { return &resourceBars_; }
    virtual Node* getLongPressNode() const { return longPressNode_; }
    virtual engine::Point getXpButtonPos() const { return xpButtonPos_; }
    virtual engine::Point getEggButtonPos() const { return eggButtonPos_; }

    void startDayNightTimer();
    void stopDayNightTimer();
    void checkDayNightHint();

    // Opens the shop in a moment, or as soon as the present one is gone.
    void forceShop();
    // Gives back what opening the panel has taken away.
    void friendsPanelClosed();
    void goHome(Node* sender = nullptr);
    void openOrdersBoard(Node* sender);
    // After each load of a map. This platform has no games service that could keep a farm.
    void showGameCenterWarning() {}

    // The buttons of the offers are there while their actions run.
    void refreshSale();
    void checkSale();
    // Once for each step of the sale.
    void showSaleWindow();
    void checkDiscounts(Node* sender);
    void hideDiscounts();
    void refreshGoogleDiscounts();
    void showGoogleDiscounts();
    void hideGoogleDiscounts();
    void createEggLeagueButton();

    // A while later, and not during the tutorial.
    void showBanner();
    void tutorialEnded() override;
    void onNqgsAdvertisingLoaded() override {}
    void onNqgsAdvertisingFinished() override;

    // The shop or the friends, which leave the farm in view and the buttons in use.
    static bool isPanelOpen();
    bool addingNewWindow(Window* window) override;
    void disableButtons() override;
    void enableButtons() override;
    bool onBackKey() override;
    void onMenuKey() override;

private:
    // An amount on a plate to the left of a plus button.
    struct Counter {
        ScaleButton* plus = nullptr;
        engine::Sprite* plate = nullptr;
        HtmlLabel* label = nullptr;
        float widthBesideLabel = 0;

        void show(int amount) const;
    };

    void addFixedElements();
    void addSettingsAndChest();
    void addCounters();
    Counter addCounter(void (MainMapInterface::*handler)(Node*), const char* icon, float top, float padding);
    void addOfferButtons();
    void addFriendsAndCountdown();
    void addExpBar();
    void addShopButton();
    void addOwnerPlate();
    void addGoHomeButton();
    void removeFarmElements();
    void changeBCPriority();

    void openSettings(Node* sender);
    void showAds(Node* sender);
    void onBankGold(Node* sender);
    void onBankBrill(Node* sender);
    void openSale(Node* sender);
    void showGoogleDiscountsWindow(Node* sender);
    void openDiscounts(Node* sender);
    void openFriends(Node* sender);
    void openUserInfo(Node* sender);
    void openShop(Node* sender);
    void openExpStats(Node*) {}
    void followNeighbour(Node* sender);
    void clcEggLeague(Node* sender);
    void loadSelfFarm();
    void shopGuard();

    bool beginSaleStep();
    void withdrawSale();
    void tryToShowBanner();
    void showBannerImpl();

    Batch* batch_ = nullptr;
    Counter gold_;
    Counter brilliants_;
    AButton* friendsButton_ = nullptr;
    DayNightTimer* dayNightTimer_ = nullptr;
    PhraseHint* dayNightHint_ = nullptr;
    Node* longPressNode_ = nullptr;
    ResourceBarController resourceBars_;

    // What updateUser has added; the pointers are null for what this farm lacks.
    std::vector<Node*> farmElements_;
    ProgressBar* expBar_ = nullptr;
    HtmlLabel* expLabel_ = nullptr;
    HtmlLabel* levelLabel_ = nullptr;
    AButton* shopButton_ = nullptr;
    Node* shopBadge_ = nullptr;
    HtmlLabel* shopBadgeLabel_ = nullptr;
    AButton* ownerPlate_ = nullptr;
    ButtonsController* ownerButtons_ = nullptr;
    engine::Point xpButtonPos_;

    AButton* saleButton_ = nullptr;
    SaleTimer* saleBadge_ = nullptr;
    int saleStepEnd_ = 0; // server time
    AButton* googleDiscountsButton_ = nullptr;
    AButton* discountsButton_ = nullptr;
    AButton* eggLeagueButton_ = nullptr; // null until the league is open to the player
    engine::Point eggButtonPos_;

    std::set<const Node*> locks_;
    int activations_ = 0; // how often it has become the top window, outside of lessons
    bool isBannerShown_ = false;

    Listening<LevelProtocol> levelListening_{this};
    Listening<MoneyProtocol> moneyListening_{this};
    Listening<ExpProtocol> expListening_{this};
    Listening<TutorialProtocol> tutorialListening_{this};
};
