/*
 * Builds the panel, slides it in from the left and locks the map for as long as it is open. A tab
 * is chosen through onTab(), which swaps the tab pictures and has initUnits() build the rows.
 * Closing takes two steps: onClose() gives up the instance, saves the scroll position and slides
 * out, and the window itself closes after that. The active tab and the scroll position are static,
 * so the next opening starts where this one ended.
 */
#include "Classes/Shop/Shop.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/SoundController/SoundController.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "NQ/FormatString.h"
#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"

// The panel and its tabs.

using namespace engine;

static constexpr float kSlideTime = 0.25f;
static constexpr float kPauseAfterSlide = 0.2f;
// Finds the old badge among the children of a tab's picture.
static constexpr int kBadgeTag = -123;

static void lockMap(const Shop* shop, bool lock) {
    if (MainMap* const map = MainMap::existing()) map->setLockMapClicking(shop, lock);
}

Shop::Shop() : interface_(addBatch(this, "Interface", 11)), pictures_(addBatch(this, "ShopIcons", 12)) {
    SoundController::instance()->playSound("OpeningWindow");
    const float scale = getWindowScale();
    const float width = byDevice(872);
    // Divided by the scale, so that the panel fills the screen's height once the window is scaled.
    const float height = NQDefine::height() / scale;
    const auto header = FarmHeaderBase::createAtBatch(interface_, static_cast<int>(width));
    const float headerHeight = header->getContentSize().height;
    const float margin = std::trunc(headerHeight / 8);
    const float baseWidth = width + 2 * margin;
    const float listTop = std::trunc(height / 2 - headerHeight - 2 * margin);

    addSkin(this, Skin::Base, baseWidth, height, at(0, 0));
    placePlank(*header, at(-width / 2, height / 2 - margin).anchor(0, 1));
    const HtmlLabel* const title = addLabel(this, phrase("shop_title"), Font::Caption,
                                            at(0, height / 2 - headerHeight / 2 - margin).z(15));
    frame_ =
        addSkin(this, Skin::Frame, width, height - headerHeight - 3 * margin, at(0, listTop).anchor(0.5f, 1));
    silent(addButton(this, &Shop::onClose, interface_, "btn_hide_shop.png",
                     at(baseWidth / 2 + margin / 3, margin / 3 - height / 2).anchor(0, 0)));
    addTabs(width / 2, listTop);
    // Counted from the screen's left edge: the tabs begin at margin + width and add their own
    // breadth. With 10, 800, 90 and a scale of 0.5 the map begins at 450.
    mapBoundary_ = std::trunc((margin + width + tabButtons_.front()->getContentSize().width) * scale);
    slideDistance_ = width + title->getContentSize().width;

    if (openAtArtikul != kNoArtikul) {
        const ShopDataItem* const item = ShopData::instance()->getItemByArtikulId(openAtArtikul);
        const std::optional<int> tab = item ? tabNamed(item->tab) : std::nullopt;
        activeTab = tab.value_or(activeTab);
        // An unknown item or tab drops the request, and the shop opens at the last tab. Otherwise
        // the id is kept for scrollToStart().
        if (!tab) openAtArtikul = kNoArtikul;
    }
    // Not onTabClick(), which would ignore the tab that is already active.
    onTab(tabButtons_[activeTab]);

    // Starts just outside the screen. With a screen of 1000, a scale of 1 and a base of 400 it
    // moves from -700 to -300, where its left edge meets the screen's at -500.
    setPosition({-std::trunc(NQDefine::width() / (2 * scale)) - baseWidth / 2, 0});
    runAction(EaseBackOut::create(MoveBy::create(kSlideTime, {baseWidth, 0})));
    lockMap(this, true);
}

// Unlocks the map even if the window goes without onClose().
Shop::~Shop() { lockMap(this, false); }

void Shop::close() {
    // A list that is still growing has a call pending on this object.
    cancelCalls(this, &Shop::showPartOfItems);
    Window::close();
}

void Shop::onClose(Node*) {
    // The button and safeRemove() both lead here, and the slide takes time, so later calls must do
    // nothing.
    if (std::exchange(closeStarted, true)) return;
    resetInstance();
    disableButtons();
    scrollOffset = scrollView_->getContentOffset();
    lockMap(this, false);
    // A finger that is still down on the map is passed on, so that its gesture goes on without the
    // shop. touchStart_ is emptied in either case.
    if (std::exchange(touchStart_, std::nullopt) && isMapTouch_) MainMap::instance()->adoptGesture();
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->updateShopBadge();
    SoundController::instance()->playSound("ClosingWindow");
    // A slide in that is not finished would add to the slide out.
    stopAllActions();
    runAction(
        Sequence::create({EaseBackIn::create(MoveBy::create(kSlideTime, {-slideDistance_, 0})),
                          Delay::create(kPauseAfterSlide), Call::create([this](Node*) { clcClose(this); })}));
}

std::optional<int> Shop::tabNamed(const std::string& name) {
    const auto found = std::ranges::find(kTabs, name);
    if (found == kTabs.end()) return std::nullopt;
    return static_cast<int>(found - kTabs.begin());
}

void Shop::addTabs(float left, float top) {
    for (int tab = 0; tab < std::ssize(kTabs); ++tab) {
        ScaleButton* const button = addButton(this, &Shop::onTabClick, interface_, "shop_tab_inactive.png",
                                              at(left, top).anchor(0, 1).z(-1));
        button->pressedScale = 1;
        // onTabClick() and onTab() read the tab's number from here.
        button->setTag(tab);
        tabButtons_[tab] = button;
        setTabSprite(tab, false);
        top -= button->getContentSize().height;
    }
}

void Shop::onTabClick(Node* button) {
    if (button->getTag() == activeTab) return;
    // The saved position belongs to the old tab; the new one opens at its top.
    scrollOffset = kNoOffset;
    onTab(button);
}

void Shop::onTab(Node* button) {
    if (button->getTag() != activeTab) setTabSprite(activeTab, false);
    // Set before initUnits(), which picks the items by it.
    activeTab = button->getTag();
    setTabSprite(activeTab, true);
    initUnits();
}

void Shop::setTabSprite(int tab, bool active) {
    Sprite* const picture = makePicture(interface_, active ? "shop_tab_active.png" : "shop_tab_inactive.png");
    addPicture(picture, interface_, formatString("shop_tab_icon%d.png", tab + 1), at(middleOf(picture)));
    tabButtons_[tab]->setButtonSprite(picture);
    tabButtons_[tab]->setZOrder(active ? 0 : -1);
    // The badge was a child of the old picture and went with it, so the new picture needs its own.
    updateNewItems(kTabs[tab]);
}

void Shop::updateNewItems(const std::string& tab) {
    const std::optional<int> number = tabNamed(tab);
    if (!number) return;
    Sprite* const picture = tabButtons_[*number]->getSprite();
    // Removed before counting, so that a count of 0 leaves no badge behind.
    if (Node* const old = picture->getChildByTag(kBadgeTag)) old->removeFromParent();
    const int count = countNew(tab);
    if (count == 0) return;
    const Size size = picture->getContentSize();
    Sprite* const badge = addPicture(picture, interface_, "btn_items.png", at(size.width, size.height / 2));
    badge->setTag(kBadgeTag);
    addLabel(badge, std::to_string(count), Font::Default, at(middleOf(badge)));
}
