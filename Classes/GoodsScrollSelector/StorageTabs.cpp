/*
 * Puts a silo tab above a barn tab on a window and remembers which one is chosen. addTo must run
 * first, since choose compares with the tabs and reuses the batch that are stored there. A change
 * of choice swaps the pictures of both tabs, while their icons and tags stay.
 */
#include "Classes/GoodsScrollSelector/StorageTabs.h"

#include "Classes/FarmWindow/Vocabulary.h"

#include <cmath>

static engine::Sprite* makeTab(Batch* batch, bool isChosen) {
    engine::Sprite* const picture =
        makePicture(batch, isChosen ? "shop_tab_active.png" : "shop_tab_inactive.png");
    picture->setFlipX(true);
    return picture;
}

void StorageTabs::addTo(Window* window, NodeSelector handler, Batch* batch, engine::Point corner) {
    batch_ = batch;
    const auto add = [&](_StorageType storage, float row, const char* icon) {
        ScaleButton* const tab = ScaleButton::create(makeTab(batch, false), window, handler);
        const auto [width, height] = tab->getContentSize();
        // With the corner at (100, 400) and tabs of 80 by 120, the middles are (60, 340) and (60,
        // 220).
        const Placement place = at(std::trunc(corner.x - width / 2), corner.y - (row + 0.5f) * height);
        ::addTo(window->buttonsController, tab, place);
        tab->pressedScale = 1;
        tab->setTag(storage);
        addPicture(window, batch, icon, place.z(2))->setScale(0.75f);
        return tab;
    };
    silo_ = add(StorageSilo, 0, "new_sale_tab_icon1.png");
    barn_ = add(StorageBarn, 1, "new_sale_tab_icon2.png");
}

bool StorageTabs::choose(const engine::Node* tab) {
    if ((tab != silo_ && tab != barn_) || tab->getTag() == storageType_) return false;
    storageType_ = static_cast<_StorageType>(tab->getTag());
    for (ScaleButton* const each : {silo_, barn_}) each->setButtonSprite(makeTab(batch_, each == tab));
    return true;
}
