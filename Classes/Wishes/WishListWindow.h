#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "Classes/Wishes/WishData.h"
#include "EngineExtensions/ScrollView2/ScrollView2Protocol.h"
#include "NQ/NQSingleton.h"

#include <map>
#include <set>
#include <string>
#include <vector>

class ButtonText;

// On the player's own farm: the wishes of his friends, to grant or refuse, and what became of his own.
class WishListWindow : public HeaderWindow,
                       public ScrollView2Protocol,
                       public WishProtocol,
                       public NQSingleton<WishListWindow> {
public:
    enum Tab { Incoming = 1, Outgoing = 2 };

    static void show();
    ~WishListWindow() override;
    // False when it is built already.
    bool initWishListWindow();

    // Builds its list anew.
    void setSelectedTab(int tab);
    std::set<int> getIncomingSelectedSlots() const;

    // The tags of these buttons are a tab, a uid, and the slots of wishes.
    void onTabClick(Node* tab) { setSelectedTab(tab->getTag()); }
    void onAvatarClick(Node* avatar);
    void onIncomimgWishCheck(Node* box);
    void onOutgoingTakeWish(Node* button);
    void onIncomingAnswerClick(Node* button);

    void checkIngoingWishesCD();
    void windowOpened() override;
    void updateWishStatus() override { setSelectedTab(selectedTab_); }
    // A row that is in view as a whole has been seen.
    void scrollViewDidScroll(ScrollView2*, engine::Point) override;

private:
    struct Page {
        ButtonText* tab = nullptr;
        Node* content = nullptr;
        engine::Rect listArea;
        HtmlLabel* emptyMessage = nullptr;
    };

    // Its buttons, with badge and tick, belong to the list's controller.
    struct WishListBoxItem : Node {
        WishReqData wish;
        engine::Sprite* badge = nullptr;
        engine::Sprite* tick = nullptr; // of an incoming wish

        // The place that lies those shares of width and height from the middle.
        engine::Point spot(float across, float up) const;
    };

    Page makePage(Tab tab, const std::string& caption, const std::string& emptyMessage, float footerHeight);
    void updateWishCapacity();
    void updateAnswerButtons();
    void updateWarnings(); // the messages of empty lists
    void updateIncomingWishListScroll();
    void updateOutgoingWishListScroll();
    void updateWishListScroll(const std::map<int, WishReqData>& wishes, const engine::Rect& area);
    void resetWishListScroll();
    void hideNewLabel(WishListBoxItem& row);

    // Both add a row below the others, unless the good can't be shown.
    void createIncomingWishListItem(const WishReqData& wish);
    void createOutgoingWishListItem(const WishReqData& wish);
    WishListBoxItem& addRow(const WishReqData& wish);
    void addAvatar(WishListBoxItem& row, float across);
    void addRowButton(const WishListBoxItem& row, ScaleButton* button, int tag, engine::Point place);

    bool isBuilt_ = false;
    Tab selectedTab_ = Incoming;
    Batch* icons_ = nullptr;
    Batch* shopIcons_ = nullptr;
    Page incoming_;
    Page outgoing_;
    ButtonText* acceptButton_ = nullptr;
    ButtonText* refuseButton_ = nullptr;
    HtmlLabel* capacityLabel_ = nullptr;
    // The wishes of the selected tab.
    ScrollView2* list_ = nullptr;
    std::vector<WishListBoxItem*> rows_;
};
