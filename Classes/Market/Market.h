#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/GameLogic/Money.h"
#include "NQ/NQSingleton.h"

#include <string>

class Batch;
class MarketItem;
class PersonalData;
class ScrollView2;

// The roadside market of the farm on screen: the player sells at his own, and buys at those of others.
class Market : public FarmWindow, public NQSingleton<Market> {
public:
    // The tags of the buttons that are no slots; a slot's tag is its number.
    enum Tag : int { BuyForMoneyTag = -1, BuyForFriendsTag = -2, CloseTag = -123 };

    Market();
    ~Market() override;
    // Sets out for that player's farm, and opens his market there.
    static void visit(int uid);

    // Makes all baskets anew.
    void updateScrollItems();
    // Null for none.
    MarketItem* getMarketItemByTag(int tag) const;
    Money getSlotPrice() const;

    void openSaleOfGoods(Node* basket);
    void visitFriends(Node* arrow);

    // The server's answer to buying a friend's goods. The window may be gone by then, and the player
    // elsewhere.
    static void onBuyItemComplete(bool success);
    // No answer will come, or it says neither yes nor no.
    static void forgetPurchase();

private:
    void initialization();
    // The arrows hang below that height.
    void updateFriendsMarket(int y);
    void addArrow(PersonalData& owner, int side, int y);

    MarketItem* createSlot(int slot);
    MarketItem* createBuyForFriendsSlot();
    MarketItem* createBuyForMoneySlot();
    MarketItem* createExtraSlot(Tag tag, const std::string& price);

    void buySlot(MarketItem* basket);
    void getSlotForFriends();
    void processSlotClick(MarketItem* basket, int slot);
    void collectMoney(const MarketItem& basket, int slot);
    void buyGoods(MarketItem* basket, int slot);
    static void clearSlot(int slot);

    Batch* batch_ = nullptr;
    Node* back_ = nullptr;
    ScrollView2* scrollView_ = nullptr;
    int slotCount_ = 0;
    int scrollOffsetX_ = 0;
};
