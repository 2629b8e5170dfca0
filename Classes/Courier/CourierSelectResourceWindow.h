#pragma once

#include "Classes/Courier/CourierBaseWindow.h"
#include "Classes/GoodsScrollSelector/StorageTabs.h"

class GoodsScrollSelector;
class WindowFrame;
namespace engine {
class Sprite;
}

// The player chooses what the courier is to look for.
class CourierSelectResourceWindow : public CourierBaseWindow {
public:
    CourierSelectResourceWindow();

    void updateTabBar(Node* tab);
    void onGoodsSelected(Node* cell);
    // Sends him off.
    void onClick(Node* button) override;
    void updateTime() final;
    virtual _StorageType getStorageType() const { return tabs_.getStorageType(); }

private:
    void addGoods(const WindowFrame& frame, float top);
    void addChoice(const WindowFrame& frame, float top);
    void createTabBar(_StorageType storage, engine::Point corner);

    StorageTabs tabs_;
    GoodsScrollSelector* selector_ = nullptr;
    Node* selectedFrame_ = nullptr;
    engine::Sprite* preview_ = nullptr; // null until the first choice
    HtmlLabel* titleLabel_ = nullptr;
    HtmlLabel* timeLabel_ = nullptr;
    ButtonText* searchButton_ = nullptr; // its tag is the chosen resource
};
