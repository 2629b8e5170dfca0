/*
 * Builds an item of the fan: a container, a picture, and a plate with the count, or with a price
 * when the count is 0 and something has to be bought. The price comes from estimate, which depends
 * on the tool. Some of the pictures lie in a shared batch and not under the button, so each change
 * of its place, scale, colour or opacity is passed on to them through batchedPictures.
 */
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"
#include "engine/action/Tint.h"

#include <algorithm>

using namespace engine;

// Behind the fan, so that a bubble is placed by the touch that makes it.
static constexpr int kHintPriority = 1;
static constexpr float kFadeTime = 0.1f;

static int priceOf(int resourceId) {
    return DataHolder::instance()->getResourceById(resourceId)->at("price").intValue();
}

SowingButton* SowingButton::create(Batch* batch, Sprite* picture, int itemId, bool hintActive, int count,
                                   FanTool tool, Object* target, NodeSelector selector) {
    auto* const item = autoreleased(
        new SowingButton(hintActive ? picture : nullptr, kHintPriority, itemId == kNone ? 0 : itemId));
    item->setIsActive(hintActive);
    // The tool has to be set before initWithSprite, which reads it for the price and for the press
    // scale.
    item->setTool(tool);
    item->setTarget(target);
    item->setSelector(selector);
    return item->initWithSprite(batch, picture, count, itemId);
}

SowingButton* SowingButton::initWithSprite(Batch* batch, Sprite* picture, int count, int itemId) {
    itemId_ = itemId;
    if (count >= 0 && itemId > 0)
        containerBlue_ = addPicture(batch, "item_container_blue.png", at(0, 0).z(1));
    container_ = addPicture(batch, "item_container.png", at(0, 0));
    containerSize_ = container_->getContentSize();
    objectImage_ = picture;
    // A picture that already has a parent stays there, and transformChanged moves it along.
    if (!picture->getParent()) addTo(this, picture, at(middleOf(containerSize_)).z(1));
    amountPlate_ = addTo(this, GroupSprite3x::create("item_amount", byDevice(256)),
                         at(containerSize_.width * 0.7f, containerSize_.height).anchor(0, 0.5f).z(2));
    countLabel_ = addLabel(this, "", Font::Description, at(0, 0).z(3));
    setSowingItemsCount(count, 1);
    setContentSize(containerSize_);
    if (isLongPressTool(tool_)) pressScale_ = 0.85f;
    return this;
}

// --- The plate ---

void SowingButton::setSowingItemsCount(int count, int multiplier) {
    countLabel_->setVisible(count >= 0);
    amountPlate_->setVisible(count >= 0);
    if (count < 0) return;

    // A price takes the place of the count only at 0, and only if estimate finds something to pay;
    // otherwise the plate reads 0. A price of 3 with a multiplier of 4 shows 12.
    const int price = count == 0 && itemId_ != kNone ? estimate() : 0;
    const bool showsPrice = price > 0;
    if (containerBlue_) containerBlue_->setVisible(showsPrice);
    // An item without the blue container keeps the ordinary one, even under a price.
    container_->setVisible(!showsPrice || !containerBlue_);
    countLabel_->setString(showsPrice
                               ? "  " + std::to_string(price * multiplier) + inlinePicture("brill_micro.png")
                               : std::to_string(count));

    // The plate grows with its text but doesn't get shorter than byDevice(96).
    const float length =
        std::max(std::trunc(countLabel_->getContentSize().width + byDevice(24)), byDevice(96));
    amountPlate_->setLenght(length);
    countLabel_->setPosition(amountPlate_->getPosition() +
                             Point{length, -amountPlate_->getContentSize().height} / 2);
}

float SowingButton::getPlateReach() const {
    if (!amountPlate_->isVisible()) return 0;
    // Measured from the container's middle: a plate that starts at 70 and is 96 long, on a
    // container 100 wide, reaches 116.
    return amountPlate_->getPosition().x + amountPlate_->getLength() - containerSize_.width / 2;
}

int SowingButton::estimate() const {
    if (tool_ == ToolChestKey) return estimateAsChestKey();
    return tool_ == ToolDestroy ? estimateAsResource(itemId_) : estimateAsRecipe(itemId_);
}

int SowingButton::estimateAsResource(int resourceId) {
    return UserController::instance()->getResourceCount(resourceId) > 1 ? 0 : priceOf(resourceId);
}

int SowingButton::estimateAsRecipe(int recipeId) {
    int price = 0;
    for (const auto& [resourceId, cost] : RecipeData::instance()->getRecipeForId(recipeId)->getCosts()) {
        // With a cost of 5, 2 in stock and a price of 3, this adds 9. A surplus of one resource
        // doesn't make up for the lack of another.
        const int lacking = cost - UserController::instance()->getResourceCount(resourceId);
        if (lacking > 0) price += lacking * priceOf(resourceId);
    }
    return price;
}

int SowingButton::estimateAsChestKey() { return settingIn(&DataHolder::chestSettings, "openPrice"); }

// --- Under the finger ---

void SowingButton::pushButton() {
    // A button that is still fading, or is dimmed, doesn't react.
    if (isLocked_ || !getParent() || getOpacity() != 255) return;
    // Without an active hint no bubble is asked for, but the button still changes its scale under
    // the finger.
    if (getIsActive()) RecipeHint::pushButton();
    setScale(pressScale_);
}

void SowingButton::releaseButton() {
    if (isLocked_) return;
    HintButton::releaseButton();
    setScale(1);
}

void SowingButton::setSowingMode(bool on) {
    amountPlate_->stopAllActions();
    for (Sprite* const container : {container_.get(), containerBlue_.get()}) {
        if (!container) continue;
        // Ends a fade that is still running, so that a quick change on and off doesn't leave two
        // of them working on the same opacity.
        container->stopAllActions();
        container->runAction(FadeTo::create(kFadeTime, on ? 0 : 255));
    }
}

// --- Its pictures follow it ---

std::vector<Sprite*> SowingButton::batchedPictures() const {
    // Leaves out what doesn't exist, such as the blue container of many items, and the button's
    // own children, which follow it anyway.
    std::vector<Sprite*> pictures{container_.get(), containerBlue_.get(), objectImage_.get()};
    std::erase_if(pictures,
                  [this](const Sprite* picture) { return !picture || picture->getParent() == this; });
    return pictures;
}

// A picture in the batch doesn't inherit the button's place or scale, so both are copied. That
// fits only while the batch and the button's parent share their coordinates.
void SowingButton::transformChanged() {
    RecipeHint::transformChanged();
    for (Sprite* const picture : batchedPictures()) {
        picture->setPosition(getPosition());
        picture->setScale(getScale());
    }
}

void SowingButton::setColor(Color color) {
    if (color == getColor()) return;
    RecipeHint::setColor(color);
    for (Sprite* const picture : batchedPictures()) picture->setColor(color);
}

void SowingButton::setOpacity(std::uint8_t opacity) {
    if (opacity == getOpacity()) return;
    RecipeHint::setOpacity(opacity);
    for (Sprite* const picture : batchedPictures()) picture->setOpacity(opacity);
}
