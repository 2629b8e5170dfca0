/*
 * Fills the scrolling rules window with two texts and then a row for each entry of the rock table.
 * Rows are appended at the growing end of the list.
 */
#include "Classes/Minigames/Mine/MineInfoWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/Minigames/Mine/MineDrop.h"
#include "Classes/Minigames/Mine/MineInfoItem.h"

#include <cmath>

void MineInfoWindow::initWindow() {
    initialization(1840, 1200, phrase("minigame_mine_info_title"));
    setVerticalIndent(byDevice(20));
    addItem(nullptr, phrase("minigame_mine_info_header"), Font::Default);
    addItem(nullptr, phrase("minigame_mine_info_descr"), Font::Description);
    const NQ::NQAmfCpp* const rocks = DataHolder::instance()->mineRocks;
    // Without the table the window still shows its two texts.
    if (!rocks) return;
    for (const auto& [key, rock] : *rocks)
        addMineInfoItem(MineInfoItem::create(MineDrop(rock)), byDevice(260));
}

void MineInfoWindow::addMineInfoItem(MineInfoItem* item, float x) {
    if (!item || !scrollView) return;
    ++itemCount;
    const engine::Size list = scrollView->getContentSize();
    const float top = std::trunc(list.height) + verticalIndent;
    // With a list 400 high, an indent of 20 and a row of 160, the row's middle lies at 500 and the
    // list grows to 580. A row of height 0 adds only the indent.
    scrollView->addChildAtPos(item, {x, top + item->getItemHeight() / 2});
    scrollView->setContentSize({std::trunc(list.width), top + item->getItemHeight()});
}
