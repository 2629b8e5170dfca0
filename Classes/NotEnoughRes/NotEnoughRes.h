#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/NotEnoughRes/NotEnoughResInfo.h"
#include "NQ/Accessors.h"
#include "NQ/NQSingleton.h"

class MapObjectDataBase;

// Lists what an action lacks. The player can buy all of it, and the action is then carried out, or turn to
// the courier.
class NotEnoughRes : public HeaderWindow, public NQSingleton<NotEnoughRes> {
public:
    // Fills the dialog and opens it, unless nothing is missing or it is open already.
    static void show(const NotEnoughResInfo& info);
    // A dialog is filled once: a second call gives false.
    bool initDialog(const NotEnoughResInfo& info);

    // Rows of four, centred around its origin. The width is in the units of big devices.
    static Node* createItemsListNode(int width, const NotEnoughResInfo& info);
    // What the goods cost here, and about what they would cost through the courier.
    static void getItemsPrice(int& brilliants, int& goldEstimate, const NotEnoughResInfo& info);

    // Warns before the purchase, like the action itself, if that takes the player's last of a crop.
    void onClick(Node* button);
    void buy(Node* button);
    void onCourier(Node* button);

    // Where the fan that opened it stood, to open it there again.
    ACCESSORS(engine::Point, SowingFantouchInScreenCoordsAtOpenTime, fanPoint_)
    virtual const NotEnoughResInfo& getNotEnoughResInfo() const { return info_; }

private:
    void payForChest(const Node* button);
    void buyGoods(Node* button);
    void carryOutAction(const Node* button) const;
    void fillEmptySlots(const MapObjectDataBase& record) const;

    engine::Point fanPoint_;
    NotEnoughResInfo info_;
    int price_ = 0; // in brilliants
    bool initialised_ = false;
};
