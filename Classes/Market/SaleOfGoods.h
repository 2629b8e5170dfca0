#pragma once

#include "Classes/GoodsScrollSelector/StorageTabs.h"
#include "Classes/Market/AdvertisingWindow.h"
#include "NQ/NQSingleton.h"

class ButtonText;
class GoodsScrollButton;
class GoodsScrollSelector;
class StorageBar;

namespace engine {
class Sprite;
}

// The player chooses goods, their count and their price for an empty slot of his market.
class SaleOfGoods : public AdvertisingWindow, public NQSingleton<SaleOfGoods> {
public:
    SaleOfGoods();
    ~SaleOfGoods() override;
    // Builds it. It opens with the barn, whatever the storage.
    void createWithStorageType(_StorageType storageType, int slot);
    virtual _StorageType getStorageType() const { return tabs_.getStorageType(); }

    void updateTabBar(Node* tab);
    void onGoodsSelected(Node* button);
    void onMinusGood(Node*) { changeCount(-getTapCount()); }
    void onPlusGood(Node*) { changeCount(getTapCount()); }
    void onMinusPrice(Node*) { changePrice(-getTapCount()); }
    void onPlusPrice(Node*) { changePrice(getTapCount()); }
    void onCheck(Node* sender);
    // Puts the goods up for sale.
    void onOfferingItems(Node* sender);
    void updateCounterLabel() override;

    // A stepper that is held steps by itself, and ever further.
    void ButtonPushed(AButton* button) override;
    void ButtonReleased(AButton*) override { heldButton_ = nullptr; }
    void tapOnScedule();
    int getTapCount() const;

private:
    struct Stepper {
        ScaleButton* minus = nullptr;
        ScaleButton* plus = nullptr;
        HtmlLabel* value = nullptr;

        bool has(const ScaleButton* button) const { return button == minus || button == plus; }
    };
    using Handler = void (SaleOfGoods::*)(Node*);

    void initInterface();
    void addChoice(engine::Point middle, float width);
    Stepper addStepper(engine::Point middle, float width, Handler onMinus, Handler onPlus);
    void addAdvertBox(engine::Point corner, float width);
    void createTabBar(_StorageType storageType);
    void createStorageBar();
    void updateStorageBar();

    // The next one is chosen by a tap, or by the list when it is filled.
    void forgetGood();
    void setCanOffer(bool can);
    int getSecondsHeld() const;
    int getMostCount() const;
    int getMostPrice() const;
    void changeCount(int step);
    void changePrice(int step);
    void updateCost();
    void updateCostButton();
    void enable(ScaleButton* stepper, const char* picture, bool enabled);

    int slot_ = 0;
    // Null while none is chosen.
    engine::Ref<GoodsScrollButton> selectedGood_;
    int count_ = 0;
    // In gold, for all of them.
    int price_ = -1;
    bool advertise_ = false;
    engine::WeakRef<AButton> heldButton_;
    int holdStart_ = 0;

    Batch* const batch_;
    Batch* const icons_;
    StorageTabs tabs_;
    engine::Point tabsCorner_;
    GoodsScrollSelector* goods_ = nullptr;
    engine::Point storageBarPlace_;
    StorageBar* storageBar_ = nullptr;
    HtmlLabel* storageLabel_ = nullptr;
    HtmlLabel* goodTitle_ = nullptr;
    engine::Sprite* goodPicture_ = nullptr;
    Stepper countStepper_;
    Stepper priceStepper_;
    engine::Sprite* tick_ = nullptr;
    HtmlLabel* advertLabel_ = nullptr;
    engine::Point countdownPlace_;
    ButtonText* offerButton_ = nullptr;
};
