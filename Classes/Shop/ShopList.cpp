/*
 * Makes the rows of the active tab. initUnits() replaces the scroll view, collects copies of the
 * items and reserves the height for the whole list, so that it can scroll before its rows exist.
 * scrollToStart() picks the row to begin with, and showPartOfItems() adds rows on both sides of it
 * in small portions until none is left. scrollViewDidScroll() then hides the rows outside the view
 * and takes the new mark from those that come into sight.
 */
#include "Ads/AdManager.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Shop/Shop.h"
#include "Classes/Shop/ShopListItem.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"

#include <algorithm>
#include <functional>

// The rows of the active tab.

using engine::Point;
using engine::Size;

// Up to four rows for each call of showPartOfItems().
static constexpr int kRoundsAtOnce = 2; // of two rows
static constexpr float kRoundsInterval = 0.01f;

// The same for all rows, so a row's place follows from its index alone, before it is made.
static float rowHeight() { return byDevice(480); }

static ShopDataItem adItem() {
    ShopDataItem item;
    item.id = item.artikulId = Shop::kAdArtikul;
    item.isExact = true;
    item.title = phrase("ad_chest_title");
    item.description = phrase(AdManager::instance()->hasVideoAds() ? "ad_chest_text" : "ad_chest_tomorrow");
    return item;
}

// What the player has put away comes first, and what he has yet to win last.
static std::vector<ShopDataItem> itemsOfTab(const std::string& tab) {
    const UserController& user = *UserController::instance();
    const ShopData& catalogue = *ShopData::instance();
    std::vector<ShopDataItem> items;
    for (const auto& [artikulId, count] : user.getStoredObjects()) {
        // Objects used up or no longer in the catalogue get no row.
        if (count < 1 || !catalogue.haveItemWithArtikulId(artikulId)) continue;
        const ShopDataItem& item = *catalogue.getItemByArtikulId(artikulId);
        if (item.tab == tab) items.push_back(item);
    }
    if (!TutorialManager::instance()->isActive()) items.push_back(adItem());
    const std::ptrdiff_t countBefore = std::ssize(items);
    for (const ShopDataItem& item : catalogue.getItems()) {
        // Stored items are left out here because they already stand at the top.
        if (item.isSold() && item.tab == tab && user.getStoredObjectCount(item.artikulId) < 1)
            items.push_back(item);
    }
    // Sorts just the part after the stored items and the advertisement. If A and C of A, B, C, D
    // are unwon, the order becomes B, D, A, C: both groups keep the catalogue's order.
    std::stable_partition(items.begin() + countBefore, items.end(), std::not_fn(isUnwonPrize));
    return items;
}

void Shop::initUnits() {
    if (scrollView_) {
        removeButtonStateObserver(scrollView_);
        scrollView_->removeFromParent();
    }
    const Size size = frame_->getContentSize();
    scrollView_ = addTo(frame_, ScrollView2::create(size, ScrollVertical), at(0, 0));
    scrollView_->setDelegate(this);
    scrollView_->setIsScrollOptimizeEnabled(false);
    addButtonStateObserver(scrollView_);
    // The shop feeds it the touches, and the view cuts off the buttons that it does not show.
    itemButtons_ = ButtonsController::create(scrollView_, false, 0);
    scrollView_->getContainerContentProxy()->addChild(itemButtons_);

    // A call left from the previous tab would go on making rows in the new list.
    cancelCalls(this, &Shop::showPartOfItems);
    items_ = itemsOfTab(kTabs[activeTab]);
    // Must come before scrollToStart(), whose bounds depend on the content's size.
    scrollView_->setContentSize({size.width, static_cast<float>(items_.size()) * rowHeight()});
    firstMade_ = nextToMake_ = scrollToStart();
    showPartOfItems();
    // The wish holds for one opening of the list.
    openAtArtikul = kNoArtikul;
}

int Shop::scrollToStart() {
    const float top = -scrollView_->getUpperScrollBound();
    // A list shorter than the view could put bottom above top, and std::clamp needs them in order.
    const float bottom = std::max(top, -scrollView_->getLowerScrollBound());
    const auto wanted = std::ranges::find(items_, openAtArtikul, &ShopDataItem::artikulId);
    if (wanted != items_.end()) {
        scrollOffset = {0, top + static_cast<float>(wanted - items_.begin()) * rowHeight()};
    } else if (scrollOffset == kNoOffset) {
        // Nothing to return to: the view keeps the offset it was created with.
        return 0;
    }
    scrollOffset.y = std::clamp(scrollOffset.y, top, bottom);
    scrollView_->setContentOffset(scrollOffset);
    // The row at the view's upper edge. With top at -4800, bottom at -900 and rows of 480, a wish
    // for row 9 gives -480, is held at -900 and returns 3900 / 480, cut to 8.
    return static_cast<int>((scrollOffset.y - top) / rowHeight());
}

// The list grows outward from where it opened, so that no frame has to make it all.
void Shop::showPartOfItems() {
    const int count = static_cast<int>(items_.size());
    // Takes the side asked for, or the other one when that is used up. Of 10 rows opened at 4, the
    // first call makes 3, 4, 2, 5, the second 1, 6, 0, 7 and the third 8 and 9.
    const auto makeRow = [&](bool ratherAbove) {
        if (firstMade_ > 0 && (ratherAbove || nextToMake_ == count))
            createListItem(--firstMade_);
        else if (nextToMake_ < count)
            createListItem(nextToMake_++);
    };
    for (int round = 0; round < kRoundsAtOnce; ++round) {
        makeRow(true);
        makeRow(false);
    }
    if (firstMade_ > 0 || nextToMake_ < count) callLater(kRoundsInterval, this, &Shop::showPartOfItems);
    // New rows need their visibility set now, not at the next scroll.
    scrollViewDidScroll(scrollView_, {});
}

void Shop::createListItem(int index) {
    const float width = scrollView_->getViewSize().width;
    const float depth = static_cast<float>(index) * rowHeight();
    const float margin = byDevice(20);
    ShopListItem* const row = ShopListItem::create(pictures_, itemButtons_, width);
    row->setData(items_[index]);
    scrollView_->addChildAtPos(row, {0, depth});
    // The button is no child of the row but of itemButtons_, so it is placed separately, with y
    // pointing up: row 2 at a depth of 960 puts it at -980 for a margin of 20. setData() must have
    // made it by then.
    row->getButton()->setPosition({width - margin, -depth - margin});
}

void Shop::scrollViewDidScroll(ScrollView2*, Point) {
    const float top = -scrollView_->getContentOffset().y - scrollView_->getContentSize().height;
    const float bottom = top - scrollView_->getViewSize().height;
    for (const engine::Ref<Node>& node : *scrollView_->getItems()) {
        auto& row = static_cast<ShopListItem&>(*node);
        const float y = row.getPosition().y;
        // y is the row's upper edge. A row from -960 to -1440 shows in a view from -1000 to -1900,
        // as does one that merely touches an edge.
        row.setVisible(y - row.getContentSize().height <= top && y >= bottom);
        // The advertisement must not get further: its id is -1, and clearNew(-1) forgets all that
        // the player has seen.
        if (!row.isVisible() || !row.isMarkedNew() || row.getArticulId() == kAdArtikul) continue;
        clearNew(row.getArticulId());
        updateNewItems(kTabs[activeTab]);
        row.hideNewLabel();
    }
}

ScaleButton* Shop::getShopItemButtonByArtikulId(int artikulId) const {
    // setData() tags each button with its item's id.
    return static_cast<ScaleButton*>(itemButtons_->getButtonByTag(artikulId));
}
