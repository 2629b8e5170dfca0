#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"
#include "engine/sprite/Sprite.h"

#include <array>
#include <map>
#include <string>
#include <vector>

class Batch;
class HtmlLabel;
class ScaleButton;
class SkeletAnimation;

// A row of sheets, one for each order, and below it the page of the selected one: on its front the order, on
// its back the wait of a slot whose order was dropped.
class OrdersBoard : public FarmWindow, public NQSingleton<OrdersBoard>, public OrdersProtocol {
public:
    // Opens it, unless it is open or has nothing to show.
    static void show();
    // Builds it, once. Without an order to show it says so and discards the window.
    bool initOrders();
    // Shows the selected sheet anew.
    void updatePage();

    void onClickItem(Node* sheet);
    void onCompleteOrder(Node* sender);
    void onDropOrder(Node* sender);
    void onAccelerate(Node* sender);
    void clcClose(Node* sender) override;

    void newOrder(int slot, UserOrderSlot order) override;
    void collectOrder() override {}
    void collectError() override {}

private:
    // OrdersBoardLayout.cpp
    void addFrame();
    void addNamePlank();
    void addDeliveryButton();
    void addFrontPage();
    void addBackPage();
    void addSheets();

    void setSheetPicture(ScaleButton* sheet, const std::string& picture);
    // A special order has a paper of its own.
    void showSheet(ScaleButton* sheet, const UserOrderSlot& order, const std::string& ordinaryPaper);
    void createSheetLabels(const UserOrderSlot& order, ScaleButton* sheet);
    void makeSheetTick(const UserOrderSlot& order, ScaleButton* sheet);
    void setCooldown(ScaleButton* sheet);
    void markSheet(ScaleButton* sheet);

    void showPay(const UserOrderSlot& order);
    void showCustomer(int customerId);
    void showGoods(const UserOrderSlot& order);
    void showDeliveryButton(bool isCarHere);
    void showSpeedUpPrice(int price);
    void clearResourceLabels();
    void onFront();
    void onBack();

    // OrdersBoard.cpp
    UserOrderSlot& selectedOrder() const;
    void showOrder();
    void showCooldown();
    void updateTime();
    void updateOrderTimer();

    engine::Size frameSize_;
    Batch* batch_ = nullptr;
    Batch* iconsBatch_ = nullptr;
    std::map<int, ScaleButton*> sheets_; // by slot, which is also their tag
    ScaleButton* selectedSheet_ = nullptr;
    engine::Ref<engine::Sprite> selectionMark_;

    std::vector<engine::Ref<Node>> frontPage_;
    HtmlLabel* customerName_ = nullptr;
    engine::Sprite* customerPicture_ = nullptr;
    Node* goodsList_ = nullptr;
    HtmlLabel* expiryLabel_ = nullptr;
    HtmlLabel* rewardHeading_ = nullptr;
    std::array<HtmlLabel*, 3> payLines_{};
    ScaleButton* dropButton_ = nullptr;
    ScaleButton* deliveryButton_ = nullptr;
    SkeletAnimation* deliveryAnimation_ = nullptr;

    std::vector<engine::Ref<Node>> backPage_;
    HtmlLabel* cooldownTime_ = nullptr;
    engine::Ref<engine::Sprite> pricePlate_;
    HtmlLabel* priceLabel_ = nullptr;

    bool canDeliver_ = false;
    int lastCrop_ = 0; // of which the delivery would take the last
    Listening<OrdersProtocol> ordersListening_{this};
};
