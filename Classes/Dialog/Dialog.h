#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "NQ/NQSingleton.h"

class Batch;
class NPCMapObject;
class ScaleButton;
class SkeletAnimation;
struct GuestOrderData;

// A guest says what he would like to buy.
class Dialog : public FarmWindow, public NQSingleton<Dialog> {
public:
    Dialog();
    static void show(const GuestOrderData* order);
    // Without an order there is an empty balloon.
    using FarmWindow::init;
    bool init(const GuestOrderData* order);

    // Hands the goods over and takes the reward, if the player has them.
    static void serveGuest(int slotId);
    // Lets the reward for his order fly from the guest, and credits it.
    static void showGuestDrop(NPCMapObject* guest);

    void onClickYep(Node* sender);
    void onClickNope(Node* sender);
    void onClickClose(Node* sender) { clcClose(sender); }

    void clcClose(Node* sender) override;
    void clickOutsideWindow() override { clcClose(this); }
    void windowOpened() override;

private:
    void addGuest(int guestId);
    void addOrder(const GuestOrderData& order);
    void addStock(const GuestOrderData& order);
    void addAnswers();
    static void buttLabel(ScaleButton* button, const std::string& text);

    Batch* const batch_;
    SkeletAnimation* animation_ = nullptr;
    int slotId_ = 0;
    // As they were when it was built.
    bool haveEnough_ = true;
    bool isLastResource_ = false;
};
