#pragma once

#include "Classes/GameData/ShopData.h"
#include "EngineExtensions/ScrollView2/ScrollView2Protocol.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "NQ/NQSingleton.h"

#include <array>
#include <optional>

class Batch;
class ScaleButton;

// A panel at the left edge from which the player drags things onto his farm. He pays when he puts them down.
// The map beside it stays usable.
class Shop : public Window, public NQSingleton<Shop>, public ScrollView2Protocol {
public:
    enum Verdict { CanBuy = 1, NotEnoughMoney = 2, LimitReached = 3, LevelTooLow = 4 };

    static constexpr int kAdArtikul = -1; // stands for the row that shows an advertisement
    static constexpr int kNoArtikul = -2147483647;
    static constexpr engine::Point kNoOffset{-1, -1};

    // Where it was left.
    static inline int activeTab = 0;
    static inline engine::Point scrollOffset = kNoOffset;
    // The next opening shows this item instead.
    static inline int openAtArtikul = kNoArtikul;

    Shop();
    ~Shop() override;

    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesMoved(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;
    void touchesCancelled(const engine::TouchSet& touches) override { touchesEnded(touches); }
    void close() override;
    void safeRemove() override { onClose(nullptr); }
    // Slides out. From now on it is not the instance, and the map takes its touches itself.
    void onClose(Node* sender);
    void scrollViewDidScroll(ScrollView2* view, engine::Point offset) override;

    // Whether that point of the screen is on the panel's side of the map.
    bool covers(engine::Point point) const { return point.x <= mapBoundary_; }
    ScaleButton* getShopItemButtonByArtikulId(int artikulId) const; // null while its row is not made
    void lockAllItems(bool locked) { itemButtons_->setButtonEnabled(0, !locked); }
    bool wasItemDraggedOut() const { return wasItemDraggedOut_; }

    static Verdict canBuyArtikul(const ShopDataItem* item);

    // An item that the player may buy is new until he has seen its row.
    static bool isNew(const ShopDataItem* item);
    static int countNew(const std::string& tab);
    static void clearNew(int artikulId); // -1 forgets all that he has seen
    static void restoreNew(int artikulId);
    // The count on a tab.
    void updateNewItems(const std::string& tab);

private:
    static constexpr std::array kTabs{"beds",  "animals",     "manufactures",
                                      "trees", "decorations", "promotions"};
    static std::optional<int> tabNamed(const std::string& name);

    void addTabs(float left, float top);
    void onTabClick(Node* button);
    void onTab(Node* button);
    void setTabSprite(int tab, bool active);

    void initUnits();
    int scrollToStart(); // gives the row at the top
    void showPartOfItems();
    void createListItem(int index);

    bool mayTakePressedItem();
    void startDrag(engine::Touch* touch);

    Batch* const interface_;
    Batch* const pictures_;
    Node* frame_ = nullptr;
    std::array<ScaleButton*, kTabs.size()> tabButtons_{};
    float slideDistance_ = 0;
    float mapBoundary_ = 0; // on the screen

    ScrollView2* scrollView_ = nullptr;
    ButtonsController* itemButtons_ = nullptr;
    std::vector<ShopDataItem> items_;
    // The rows between these exist.
    int firstMade_ = 0;
    int nextToMake_ = 0;

    std::optional<engine::Point> touchStart_; // none without a touch that the shop has taken
    std::optional<int> pressedArtikul_;
    bool isMapTouch_ = false;
    bool wasItemDraggedOut_ = false;
};
