#pragma once

#include "Classes/GameData/ShopData.h"
#include "engine/node/Node.h"

class Batch;
class ButtonsController;
class ScaleButton;

namespace engine {
class Sprite;
}

// One of the leagues' that the player may not buy yet.
bool isUnwonPrize(const ShopDataItem& item);

// A row of the shop: texts at the left, and at the right the tile that the player drags. Its origin is its
// upper left corner. The tile is a button of the list's controller, where the shop places it.
class ShopListItem : public engine::Node {
public:
    static ShopListItem* create(Batch* pictures, ButtonsController* controller, float rowWidth);
    // Once.
    void setData(const ShopDataItem& item);

    void setVisible(bool visible) override;
    virtual int getArticulId() const { return item_.artikulId; }
    ScaleButton* getButton() const { return button_; }

    bool isMarkedNew() const { return newMark_ != nullptr; } // not once the mark fades
    void hideNewLabel();

private:
    ShopListItem(Batch* pictures, ButtonsController* controller, float rowWidth)
        : pictures_(pictures), controller_(controller), rowWidth_(rowWidth) {}

    engine::Sprite* makeTile(bool isGrey) const;
    void addTexts();
    void addPrice();
    void addOwnedCount(float y);
    void addSeparator(float y);

    Batch* const pictures_;
    ButtonsController* const controller_;
    const float rowWidth_;
    ShopDataItem item_;
    ScaleButton* button_ = nullptr;
    Node* newMark_ = nullptr;
};
