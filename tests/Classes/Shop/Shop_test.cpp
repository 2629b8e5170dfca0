/*
 * Runs the shop window on a small farm whose items are each held back by something different: the
 * level, the limit, the price or nothing. The tests read the rows out of the node tree and pull
 * items with a simulated finger. Tab, scroll offset and requested item are static members of Shop,
 * so they outlive a window and have to be set before it opens.
 */
#include "Classes/Shop/Shop.h"

#include "Classes/MainMap/MainMap.h"
#include "Classes/Shop/ShopListItem.h"
#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "NQ/NQDefine.h"
#include "tests/support/Finger.h"
#include "tests/support/ShoppingFarm.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFont.h"

using engine::Node;
using engine::Point;
using testing::Contains;
using testing::ElementsAre;

// Collects the node itself and what lies below it, a parent before its children. The match is by
// dynamic_cast, so derived types are found too.
template <class T>
static std::vector<T*> allBelow(Node* node) {
    std::vector<T*> found;
    if (T* const match = dynamic_cast<T*>(node)) found.push_back(match);
    for (const engine::Ref<Node>& child : node->getChildren())
        std::ranges::copy(allBelow<T>(child.get()), std::back_inserter(found));
    return found;
}

// It opens at the decorations.
class ShopWindow : public ShoppingFarm {
protected:
    ShopWindow() {
        for (const char* const font : {"font_default.fnt", "font_caption.fnt", "font_description.fnt"})
            writeFont(font);
        writeAtlas("ShopIcons", Letters(80, std::string(80, 'W')),
                   {{"shop_item_nopreview.png", {0, 0, 80, 80}}});
        WindowManager::instance()->setPosition(NQDefine::getScreenCenter());
        // The tab is static and would otherwise be the one that the test before left active.
        Shop::activeTab = 4;
    }

    Shop& open(int artikulId = Shop::kNoArtikul) {
        // Set on each opening, also to kNoArtikul, so that an item asked for earlier does not
        // decide where the window opens.
        Shop::openAtArtikul = artikulId;
        WindowManager::instance()->addWindow(Shop::instance());
        stage.run(0.5f);
        return *Shop::instance();
    }
    void close() {
        Shop::instance()->onClose(nullptr);
        stage.run(0.6f);
    }

    // From top to bottom.
    static std::vector<int> rows() {
        std::vector<ShopListItem*> all = allBelow<ShopListItem>(Shop::instance());
        // y grows upwards, so sorting by its negative puts the highest row first. The order of the
        // children in the tree does not matter then.
        std::ranges::sort(all, {}, [](const Node* row) { return -row->getPosition().y; });
        std::vector<int> ids;
        for (const ShopListItem* const row : all) ids.push_back(row->getArticulId());
        return ids;
    }
    static std::vector<std::string> textsOf(int artikulId) {
        std::vector<std::string> texts;
        for (ShopListItem* const row : allBelow<ShopListItem>(Shop::instance())) {
            if (row->getArticulId() != artikulId) continue;
            for (const HtmlLabel* const label : allBelow<HtmlLabel>(row))
                texts.emplace_back(label->getString());
        }
        return texts;
    }
    static Point offset() { return allBelow<ScrollView2>(Shop::instance()).at(0)->getContentOffset(); }
    static const ShopDataItem* item(int artikulId) {
        return ShopData::instance()->getItemByArtikulId(artikulId);
    }

    // Gives whether the map carries something then.
    bool pull(int artikulId, Point step) {
        // Opening at the item brings its row into view, where the finger can reach it. The finger
        // stays down afterwards, so the caller has to lift it before the next pull.
        const Point tile = open(artikulId).getShopItemButtonByArtikulId(artikulId)->toWorld({40, 40});
        finger.press(tile);
        finger.moveTo(tile + step);
        return MainMap::instance()->getCurSessionMovingObject() != nullptr;
    }

    Finger finger;
};

TEST_F(ShopWindow, TheLevelCountsBeforeTheLimitAndTheLimitBeforeThePrice) {
    EXPECT_EQ(Shop::canBuyArtikul(item(Gate)), Shop::LevelTooLow);
    EXPECT_EQ(Shop::canBuyArtikul(item(Bench)), Shop::LimitReached);
    EXPECT_EQ(Shop::canBuyArtikul(item(Statue)), Shop::NotEnoughMoney);
    EXPECT_EQ(Shop::canBuyArtikul(item(Bush)), Shop::CanBuy);
}

TEST_F(ShopWindow, StoredItemsComeFirstAndOnceAndAreNeverGreyAndPrizesToWinLast) {
    // The player's level is too low for the Gate, as the test before shows. Owning one in the
    // storage overrides that: its row moves to the top, is enabled and shows the plain
    // description.
    user.addToObjectsStorage(Gate);
    const Shop& shop = open();
    EXPECT_THAT(rows(), ElementsAre(Gate, Shop::kAdArtikul, Bench, Bush, Statue, Prize));
    EXPECT_TRUE(shop.getShopItemButtonByArtikulId(Gate)->getIsEnabled());
    EXPECT_THAT(textsOf(Gate), Contains("description"));
    EXPECT_FALSE(shop.getShopItemButtonByArtikulId(Prize)->getIsEnabled());
}

TEST_F(ShopWindow, ARowSaysWhatStandsInTheWay) {
    open();
    EXPECT_THAT(textsOf(Bush), Contains("description"));
    EXPECT_THAT(textsOf(Statue), Contains("not_enough_money"));
    EXPECT_THAT(textsOf(Prize), Contains("shop_item_locked"));
    EXPECT_THAT(textsOf(Gate), Contains("shop_unlock_level"));
    EXPECT_THAT(textsOf(Bench),
                testing::IsSupersetOf({"shop_more_from_level", "<font color=#b4a480>1/1</font>"}));
}

TEST_F(ShopWindow, ItOpensWhereItWasLeftOrAtTheItemAskedFor) {
    open();
    const Point top = offset();
    close();
    // Another tab is chosen on purpose: asking for the Statue has to switch back to the tab that
    // holds it.
    Shop::activeTab = 0;
    EXPECT_TRUE(open(Statue).getShopItemButtonByArtikulId(Statue)->isVisible());
    EXPECT_EQ(rows().size(), 6u);
    const Point scrolled = offset();
    EXPECT_NE(scrolled, top);
    close();
    // Without a requested item the window returns to the remembered offset, here the one that
    // showing the Statue left behind.
    open();
    EXPECT_EQ(offset(), scrolled);
}

TEST_F(ShopWindow, AnEmptyTabBearsARememberedPlace) {
    user.setTutorialStep(1);
    Shop::activeTab = 5;
    // The offset lies far outside an empty list, and opening has to cope with that.
    Shop::scrollOffset = {0, -700};
    open();
    EXPECT_THAT(rows(), testing::IsEmpty());
}

TEST_F(ShopWindow, AnItemIsNewUntilItsRowWasInView) {
    EXPECT_EQ(Shop::countNew("decorations"), 2);
    open();
    // The first opening shows the top of the list, which the Statue's row lies below. Opening at
    // the Bush brings the remaining new rows into view, and the count falls from 2 to 0.
    EXPECT_TRUE(Shop::isNew(item(Statue)));
    close();
    open(Bush);
    EXPECT_EQ(Shop::countNew("decorations"), 0);
    Shop::restoreNew(Bush);
    EXPECT_EQ(Shop::countNew("decorations"), 1);
    // With -1 the whole memory of seen items is dropped, not that of a single one, so both count
    // as new again.
    Shop::clearNew(-1);
    EXPECT_EQ(Shop::countNew("decorations"), 2);
}

TEST_F(ShopWindow, OnlyAPullToTheRightTakesAnItemThatMayBeBought) {
    // The Bush may be bought, so its three pulls fail by their direction or length: to the left,
    // only 4 to the right, and more upwards than sideways. The Bench and the Gate are pulled
    // properly but may not be bought.
    const std::pair<int, Point> cases[] = {
        {Bush, {-20, 0}}, {Bush, {4, 0}}, {Bush, {20, 30}}, {Bench, {20, 0}}, {Gate, {20, 0}}};
    for (const auto& [artikulId, step] : cases) {
        EXPECT_FALSE(pull(artikulId, step)) << artikulId << " by " << step.x;
        finger.lift();
        close();
    }
    EXPECT_TRUE(pull(Bush, {20, 0}));
    // Taking the item closes the shop, but the gold is still untouched while the finger carries
    // it.
    EXPECT_EQ(Shop::existing(), nullptr);
    EXPECT_EQ(user.getMoneyGold(), 100);
}

TEST_F(ShopWindow, WhatTheFingerLosesToAWindowIsNotLeftForTheNextTap) {
    ASSERT_TRUE(pull(Bush, {20, 0}));
    MainMap& map = *MainMap::instance();
    // While the lock is on, the map does not get the lift. It has to drop the carried item by
    // itself afterwards, or the next tap would place and pay for it.
    map.setLockMapClicking(WindowManager::instance(), true);
    finger.lift();
    map.setLockMapClicking(WindowManager::instance(), false);
    stage.run(0.1f);
    EXPECT_EQ(map.getCurSessionMovingObject(), nullptr);
    EXPECT_EQ(user.getMoneyGold(), 100);
}

TEST_F(ShopWindow, WhatIsTooDearLeadsToTheBank) {
    EXPECT_FALSE(pull(Statue, {20, 0}));
    EXPECT_TRUE(isOpen("ConfirmGoToBank"));
}
