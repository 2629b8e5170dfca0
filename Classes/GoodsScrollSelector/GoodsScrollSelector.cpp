/*
 * Fills a scrolling list with products and tells the target which one was picked. fill filters the
 * game data for one farm, setContents sorts the result and makes the buttons, and onGoodsSelected
 * moves the frame and calls the selector. selectedButton_ is the current choice; refilling clears
 * it and, if there was one or selectFirst is set, picks the first product of the new list.
 */
#include "Classes/GoodsScrollSelector/GoodsScrollSelector.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Flags.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using NQ::NQAmfCpp;

// Behind the controllers, which press the hint.
static constexpr int kHintPriority = 1000;

GoodsScrollSelector* GoodsScrollSelector::create(engine::Size size, engine::Object* target,
                                                 NodeSelector selector) {
    auto* const created = engine::autoreleased(new GoodsScrollSelector);
    created->initGoodsScrollSelector(size, target, selector);
    return created;
}

bool GoodsScrollSelector::initGoodsScrollSelector(engine::Size size, engine::Object* target,
                                                  NodeSelector selector) {
    setTarget(target);
    setSelector(selector);
    return initVerticalAutoPaveScrollView(size);
}

// --- Filling ---

void GoodsScrollSelector::fillFromUsersStorage(const std::string& storageType) {
    // The location is taken here, so that an error in fill is reported under this method and not
    // under fill.
    fill(storageType, Farm::Own, std::source_location::current());
}

void GoodsScrollSelector::fillFromNeighbourStorage(const std::string& storageType) {
    fill(storageType, Farm::Visited, std::source_location::current());
}

void GoodsScrollSelector::fill(const std::string& storageType, Farm farm,
                               const std::source_location& caller) {
    const NQAmfCpp* const resources = DataHolder::instance()->resources;
    if (!resources) return reportError("resources is NULL", caller);
    UserController& user = *UserController::instance();
    int level = user.getSelfLevel();
    // On a visited farm the lower level decides: a player of level 30 at a farm of level 12 sees
    // goods up to 12.
    if (farm == Farm::Visited) level = std::min(level, user.getLevel());

    std::map<int, int> products;
    for (const auto& [key, resource] : *resources) {
        const int id = resource.at("id").intValue();
        const bool isRare = (resource.at("flags").intValue() & ResourceIsRare) != 0;
        if (id == 0 || level < resource.at("levelMin").intValue() || (isRare && !showRare_)) continue;
        // An empty type lets the goods of every storage through.
        if (!storageType.empty() && resource.at("storageType").toStr() != storageType) continue;
        // For a visited farm -1 stands in place of a count, and the product is listed regardless
        // of it.
        const int count = farm == Farm::Own ? user.getResourceCount(id) : -1;
        if (count > 0 || showZero_ || farm == Farm::Visited) products[id] = count;
    }
    setContents(products);
}

// Pairs compare by level first and then by id, so ids 7, 9 and 2 with levels 5, 3 and 5 come out
// as 9, 2, 7.
static std::vector<int> sortedByLevel(const std::map<int, int>& products) {
    std::vector<std::pair<int, int>> order;
    for (const auto& [id, count] : products)
        order.emplace_back(DataHolder::instance()->getResourceById(id)->at("levelMin").intValue(), id);
    std::sort(order.begin(), order.end());
    std::vector<int> ids;
    for (const auto& [level, id] : order) ids.push_back(id);
    return ids;
}

void GoodsScrollSelector::setContents(const std::map<int, int>& products) {
    // Whoever hears of the choice may close the window.
    const engine::Ref<GoodsScrollSelector> hold(this);
    // Has to be read before the next line clears the old choice.
    const bool selects = selectFirst || selectedButton_;
    selectedButton_ = nullptr;
    if (scrollView) HintButton::purgeHints(scrollView->getButtons());

    std::vector<Node*> buttons;
    for (const int id : sortedByLevel(products)) {
        buttons.push_back(GoodsScrollButton::create(this, &GoodsScrollSelector::onGoodsSelected, id,
                                                    products.at(id), showCount, selectable_));
        // The target hears of this choice while the list is still being built, before the new
        // buttons are in the view. With no products it hears nothing.
        if (selects && buttons.size() == 1) onGoodsSelected(buttons.front());
    }
    VerticalAutoPaveScrollView::setContents(buttons, GoodsScrollButton::getItemSize(showCount));

    if (!showHint_) return;
    // The hints copy the buttons' positions, so they come after the call that lays the buttons
    // out.
    for (const Node* const button : buttons) {
        HintButton* const hint = HintButton::createAsResource(button, button->getTag(), kHintPriority);
        hint->setPosition(button->getPosition());
        scrollView->getButtons()->addButton(hint);
    }
}

void GoodsScrollSelector::onGoodsSelected(Node* node) {
    auto* const button = dynamic_cast<GoodsScrollButton*>(node);
    if (!button) return;
    // A list that is not selectable marks nothing but still calls the selector, as does a second
    // tap on the chosen product.
    if (selectable_) {
        GoodsScrollButton* const previous = selectedButton_.get();
        if (previous && previous != button) previous->setIsActive(false);
        button->setIsActive(true);
        selectedButton_ = button;
    }
    // Holds the target for the length of the call, in case its handler releases it.
    const engine::Ref<engine::Object> target(getTarget());
    if (target && selector_) selector_.call(target.get(), node);
}
