#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/GoodsScrollSelector/StorageTabs.h"
#include "NQ/NQSingleton.h"

class GoodsScrollSelector;

// On a friend's farm: the player chooses a good, how many he wishes for, and what he pays for them.
class WishReqWindow : public HeaderWindow, public NQSingleton<WishReqWindow> {
public:
    static void show();
    // False when it is built already.
    bool initWishReqWindow();
    void windowOpened() override;

    void onTabSelected(Node* tab) { setTabMode(tab->getTag()); }
    // A _StorageType.
    void setTabMode(int mode);
    void onArticleSelected(Node* cell);
    void setDealArticle(int resourceId);
    // Both keep to their bounds. The count brings its usual price.
    void setArticleCount(int count);
    void setArticleCost(int price);

    void onDealLessArticle(Node* button) { onStep(button); }
    void onDealMoreArticle(Node* button) { onStep(button); }
    void onDealLessCost(Node* button) { onStep(button); }
    void onDealMoreCost(Node* button) { onStep(button); }
    // A stepping button that is held steps by itself, in tens.
    void ButtonPushed(AButton* button) override;
    void ButtonReleased(AButton*) override { heldButton_ = nullptr; }
    void tapOnScedule();
    void resetTapButton();

    void onMakeDeal(Node* button);
    void showStatusWindow();

private:
    struct Stepper {
        ScaleButton* less = nullptr;
        ScaleButton* more = nullptr;
        HtmlLabel* value = nullptr;
    };
    using Handler = void (WishReqWindow::*)(Node*);

    void addPanel(engine::Point middle, engine::Size size);
    Stepper addStepper(engine::Point middle, float reach, Handler onLess, Handler onMore);
    void updateStepper(const Stepper& stepper, int value, int least, int most);
    void onStep(const Node* button);
    void stepHeldButton(int step);

    bool isBuilt_ = false;
    // 0 while none is chosen.
    int resourceId_ = 0;
    int count_ = 0;
    // In coins, for all of them.
    int price_ = 0;
    engine::WeakRef<AButton> heldButton_;
    int pressTime_ = 0;

    Batch* icons_ = nullptr;
    StorageTabs tabs_;
    GoodsScrollSelector* goods_ = nullptr;
    HtmlLabel* goodTitle_ = nullptr;
    Node* goodHolder_ = nullptr;
    Stepper countStepper_;
    Stepper priceStepper_;
};
