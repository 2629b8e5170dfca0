/*
 * Lists the price of a locked area, one row for each resource, and buys the area once every row is
 * covered. Each purchase of a missing resource goes to its row and then rebuilds the OK button,
 * which is how the button follows the stock. The tap on OK pays through the game logic, and only
 * after success come the animation, the offer to share and the closing.
 */
#include "Classes/ExpandFarm/ExpandFarm.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/SocialNetwork/FacebookShareController.h"

#include <algorithm>

void ExpandFarm::initExpandFarm(int objectId, const std::map<int, int>& costs) {
    objectId_ = objectId;
    costs_ = costs;
    // Has to come before updateInterface, which makes no button while there is no selector.
    setSelector(&ExpandFarm::onExpandClick);

    initWithSize(940, 800);
    setTitle(phrase("expand_title"));
    const auto [width, height] = getContentSize();
    Batch* const icons = addBatch(this, "Icons", 6);
    HtmlLabel* const text = addLabel(this, phrase("expand_text"), Font::Description, at(0, 0));
    const float textHeight = std::trunc(text->getContentSize().height);
    const float plankOverhang = header->getContentSize().height * 0.5f + static_cast<float>(frameMargin);
    text->setPosition({0, height * 0.5f - textHeight - plankOverhang});

    // A little up, so that a third icon keeps off the frame.
    float y = height * 0.5f - textHeight + byDevice(16);
    for (const auto& [resourceId, count] : costs) {
        // The rows go down in steps of a quarter of the window: 200 each at a height of 800.
        y = std::trunc(y - height * 0.25f);
        // The index before the row is added becomes the tag of its buy button, by which
        // onBuyResource finds it again.
        const int row = static_cast<int>(rows_.size());
        rows_.emplace_back().place({.resourceId = resourceId,
                                    .count = count,
                                    .ownerWindow = this,
                                    .buySelector = &ExpandFarm::onBuyResource,
                                    .batch = batch.get(),
                                    .iconBatch = icons,
                                    .x = std::trunc(width * -0.5f + byDevice(274)),
                                    .y = y,
                                    .spacing = byDevice(160),
                                    .buttonTag = row});
    }
    updateInterface();
}

void ExpandFarm::updateInterface() {
    if (!selector_) return;
    // Without any costs this is true, and the area can be had at once.
    const bool isReady = std::ranges::all_of(rows_, &ResourceRequirement::check);
    // The picture differs between the two states, so the button is made anew and the old one must
    // go first.
    if (okButton_) okButton_->removeFromParent();
    engine::Sprite* const picture = makePicture(batch, isReady ? "btn_ok.png" : "btn_ok_inactive.png");
    const float right = getContentSize().width * 0.5f - static_cast<float>(3 * frameMargin);
    okButton_ = addTo(buttonsController, ScaleButton::create(picture, this, selector_),
                      at(right, 0).anchor(1, 0.5f).z(11));
    okButton_->setIsEnabled(isReady);
}

void ExpandFarm::onBuyResource(Node* button) {
    rows_[button->getTag()].onBuyResource();
    updateInterface();
}

void ExpandFarm::onExpandClick(Node*) {
    const BaseMapObject* const area = MapController::instance()->getObjectFromContainer(objectId_);
    // The area may have left the map while the window was open; nothing is paid then.
    if (!area || !area->getCellPlaceholder()) return;
    // Read before the purchase, which may change or remove the area's object.
    const engine::Point place = area->getCellPlaceholder()->getPosition();
    // On failure the window stays open and nothing is animated or shared.
    if (!GameLogic::instance()->buyExpansion(objectId_)) return;
    DropController::instance()->displayCostAnimation(costs_, 1, place, MainMap::instance());
    FacebookShareController::instance()->share(ShareExpansion, "", ShareAsksPlayer);
    clcClose(this);
}
