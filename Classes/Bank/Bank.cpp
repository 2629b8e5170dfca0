/*
 * Fills one window with the products of two currencies and shows one currency at a time. The
 * products are laid out once, hidden, and sorted by moneyType into lists. A tab carries its
 * currency as its tag, and that tag is the key by which showTab finds the buttons and hints to
 * show or hide. Switching tabs thus builds nothing new.
 */
#include "Classes/Bank/Bank.h"

#include "Classes/Bank/BankButton.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using engine::Size;
using engine::Sprite;

static constexpr int kColumns = 3;
static constexpr int kProductsOnTab = 6;
static constexpr int kProducts = 2 * kProductsOnTab;
static constexpr int kActivePictureTag = 10;
static constexpr int kHintsPriority = -999;

// Keeps the gloss of the large packs loaded.
static void addHiddenGloss(engine::Node* window) {
    SkeletAnimation* const gloss = SkeletAnimation::create("bank_anim_2");
    if (!gloss) return;
    gloss->playAnimation("default", false);
    addTo(window, gloss, at(0, 0))->setVisible(false);
}

void Bank::showBank(int type) {
    const bool isOpen = existing() && WindowManager::instance()->containsWindow(existing());
    Bank* const bank = instance();
    bank->setBankType(type);
    // A failed initWindow has already discarded the bank, so the pointer must not be used after
    // it.
    if (!isOpen && !bank->initWindow()) return;
    // A type without a tab leaves the selection as it is.
    if (bank->tabs_.contains(type)) bank->onTab(bank->tabs_.at(type));
    WindowManager::instance()->addWindow(bank);
}

bool Bank::initWindow() {
    if (!initData()) {
        discard();
        return false;
    }
    addHiddenGloss(this);
    initWithSize(1600, 1190);
    setTitle(phrase("bank_title"));
    // Products come before the tabs: addTab ends with showTab(false), which hides the hints
    // created here.
    addProducts();
    addTab(Money::Gold);
    addTab(Money::Brilliants);
    onTab(tabs_.at(Money::Gold));
    // The tabs stick out on the left, so the window moves right by half a tab to keep the whole in
    // the middle.
    setPosition(getPosition() + engine::Point{tabs_.at(Money::Brilliants)->getContentSize().width / 2, 0});
    return true;
}

bool Bank::checkProducts() {
    const int count = static_cast<int>(productIds.size());
    if (count < kProducts) {
        reportError(formatString("Incorrect product count for current product type, need %d, received %d",
                                 kProducts, count));
    }
    return count >= kProducts;
}

void Bank::addProducts() {
    ButtonsController* const hints = ButtonsController::create(this, true, kHintsPriority);
    addChild(hints);
    addButtonStateObserver(hints);
    const Size body = baseSkin->getContentSize();
    for (int i = 0; i < std::min(static_cast<int>(productIds.size()), kProducts); ++i) {
        // The place comes from the index and the tab from moneyType. Index 4 gives column 0 and
        // row -1, the middle of the lower row; index 7 gives column 0 and row 1, the same place as
        // index 1. Buttons on one tab don't overlap as long as their indices differ modulo 6.
        const float column = static_cast<float>(i % kColumns - 1);
        const float row = i % kProductsOnTab < kColumns ? 1 : -1;
        BankButton* const button =
            addButton(buttonsController.get(),
                      truncated({column * body.width * 0.33f, row * body.height * 0.2f}), productIds[i]);
        // A refused product leaves its place empty, as the others keep their indices.
        if (!button) continue;
        const int type = rateOf(productIds[i]).at("moneyType").intValue();
        button->setVisible(false);
        products_[type].push_back(button);
        if (button->getBonusId() != 0) hints_[type].push_back(addHint(hints, button));
    }
}

void Bank::addTab(int type) {
    Sprite* const picture = makePicture(batch, "shop_tab_inactive.png");
    picture->setFlipX(true);
    const Size size = picture->getContentSize();
    const Size window = getContentSize();
    const float top = window.height / 2 - header->getContentSize().height * 0.1f;
    // Counts the tabs made so far, so the order of the calls is the order from top to bottom: 0.5
    // tab heights down for the first, 1.5 for the second.
    const float row = static_cast<float>(tabs_.size()) + 0.5f;
    ScaleButton* const tab = addTo(buttonsController, ScaleButton::create(picture, this, &Bank::onTab),
                                   at(window.width * -0.50125f, top - row * size.height).anchor(1, 0.5f));
    tab->pressedScale = 1;
    tab->setTag(type);
    // The inactive picture stays as the button's body and the parent of the other two, but isn't
    // seen itself.
    picture->setOpacity(0);

    Sprite* const active =
        addPicture(picture, batch, "shop_tab_active.png", at(size.width * 0.48f, size.height / 2));
    active->setFlipX(true);
    active->setTag(kActivePictureTag);
    addPicture(picture, batch, largeCurrencyIcon(Money(0, type)), at(middleOf(size)));
    tabs_[type] = tab;
    showTab(*tab, false);
}

void Bank::onTab(Node* tab) {
    // Tabs are compared by currency, so pressing the open one changes nothing.
    if (selectedTab_ && selectedTab_->getTag() == tab->getTag()) return;
    if (selectedTab_) showTab(*selectedTab_, false);
    selectedTab_ = dynamic_cast<ScaleButton*>(tab);
    if (selectedTab_) showTab(*selectedTab_, true);
}

void Bank::showTab(ScaleButton& tab, bool isSelected) {
    tab.getSprite()->getChildByTag(kActivePictureTag)->setVisible(isSelected);
    // A currency without products gets an empty list here, and the loop does nothing.
    for (BankButton* const button : products_[tab.getTag()]) button->setVisible(isSelected);
    for (HintButton* const hint : hints_[tab.getTag()]) {
        hint->setVisible(isSelected);
        hint->setIsActive(isSelected);
    }
}
