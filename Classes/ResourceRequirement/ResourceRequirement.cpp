/*
 * Runs a row that sets what the player has of a resource against what is needed, with a tick when
 * it is enough and a buy button when it is not. place takes the player's count and works out the
 * price of the shortfall once; the other methods work from these figures. A purchase through the
 * button goes from onBuyResource to processBuy, which raises the count, and then to update, which
 * swaps the button for the tick. place must come before onBuyResource, which uses the button.
 */
#include "Classes/ResourceRequirement/ResourceRequirement.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>

using engine::Point;
using engine::Sprite;

static constexpr int kHintPriority = 100;
static constexpr int kPriceZOrder = 10;

// A plate that reaches out from under the button, as long as the price needs it.
static void addPrice(ScaleButton* button, Batch* batch, const Money& price) {
    const int width = button->getWidth();
    const std::string text = price.getCountStr() + "  " + inlinePicture(currencyIcon(price));
    const HtmlLabel* const label =
        addLabel(button, text, Font::Default, at(0.7f * width, 0).anchor(0, 0.5f).z(kPriceZOrder));
    Sprite* const plate = addPicture(button, batch, "money_shape.png", at(0.5f * width, 0).anchor(0, 0.5f));

    engine::Rect shown = plate->getTextureRect();
    // The text starts 0.2 of the button's width inside the plate, and 0.4 leaves as much behind
    // it. A button 50 wide and a label 40 wide give 60, but never more than the picture has.
    const float length = std::min(std::trunc(label->getContentSize().width + 0.4f * width), shown.size.width);
    // The crop keeps the right end of the picture: for 60 out of 100 the origin moves by 40.
    shown.origin.x += shown.size.width - length;
    shown.size.width = length;
    plate->setTextureRect(shown);
}

void ResourceRequirement::place(const ResourceRequirementConfig& config) {
    remove();
    // remove leaves the hint alone, so a second place has to take the old one away itself.
    if (HintButton* const old = hint_.get()) old->removeFromParent();

    resourceId_ = config.resourceId;
    needCount_ = config.count;
    haveCount_ = user().getResourceCount(resourceId_);
    price_ = Money(*DataHolder::instance()->getResourceById(resourceId_));
    // Needing 5 and having 2 costs three units; having 7 costs nothing, where the bare difference
    // would give a negative price.
    price_.mult(std::max(needCount_ - haveCount_, 0));

    Window* const window = config.ownerWindow;
    const Placement left = at(config.x - config.spacing, config.y);
    const Placement middle = at(config.x, config.y);
    const Placement right = at(config.x + config.spacing, config.y);
    haveLabel_ = addLabel(window, "0", Font::Default, middle.anchor(1, 0.5f));
    needLabel_ = addLabel(window, "/ " + std::to_string(needCount_), Font::Default, middle.anchor(0, 0.5f));
    icon_ = addPicture(config.iconBatch, resourceIcon(resourceId_), left);
    hint_ = addTo(window->buttonsController,
                  HintButton::createAsResource(icon_.get(), resourceId_, kHintPriority), left);
    Sprite* const plus = addPicture(config.batch, "btn_plus.png", right);
    buyButton_ =
        addTo(window->buttonsController, ScaleButton::create(plus, window, config.buySelector), right);
    buyButton_->setTag(config.buttonTag);
    addPrice(buyButton_.get(), config.batch, price_);
    tick_ = addPicture(config.batch, "tick.png", right);
    update();
}

static engine::Action* squash(const Sprite* sprite) {
    const auto to = [sprite](float width, float height) {
        // The factors apply to the scale at the time of the call, so the last step returns to it:
        // a sprite at 0.5 goes through 0.6 by 0.4 and 0.45 by 0.55 back to 0.5.
        return engine::ScaleTo::create(0.07f, width * sprite->getScaleX(), height * sprite->getScaleY());
    };
    return engine::Sequence::create({to(1.2f, 0.8f), to(0.9f, 1.1f), to(1, 1)});
}

void ResourceRequirement::update() {
    // Before the first place there is nothing to refresh.
    if (!tick_) return;
    const bool isMet = check();
    // This has to precede setVisible, as only a tick that was hidden until now is animated. One
    // that is still moving is left alone, since squash would take its passing scale for the proper
    // one.
    if (isMet && !tick_->isVisible() && tick_->getRunningActionCount() == 0)
        tick_->runAction(squash(tick_.get()));
    tick_->setVisible(isMet);
    buyButton_->setVisible(!isMet);
    const std::string count = std::to_string(haveCount_) + " ";
    haveLabel_->setString(isMet ? count : inRed(count));
}

void ResourceRequirement::remove() {
    // The window's pictures hold the button's.
    if (buyButton_) buyButton_->getSprite()->removeFromParent();
    // The references are null before the first place, which also begins with remove.
    for (engine::Node* const node : std::initializer_list<engine::Node*>{
             tick_.get(), icon_.get(), buyButton_.get(), haveLabel_.get(), needLabel_.get()})
        if (node) node->removeFromParent();
}

void ResourceRequirement::processBuy() {
    const int missing = needCount_ - haveCount_;
    // Once bought, the counts are equal, so a second call neither orders nor charges again.
    if (missing < 1) return;
    ServerConnection::instance()->buyResource(resourceId_, missing);
    // price_ covers just the missing amount, because haveCount_ has not changed since place worked
    // it out.
    user().takeMoney(price_);
    user().addResource(resourceId_, missing, true);
    haveCount_ = needCount_;
}

void ResourceRequirement::onBuyResource() {
    // The order matters: a need that is already met ends here without an offer of the bank.
    if (check() || !ConfirmGoToBank::canPayElseOffer(price_)) return;
    processBuy();
    const Point button = MainMap::instance()->getScreenCoordsOfNodeInWindow(buyButton_.get());
    const auto height = static_cast<float>(buyButton_->getHeight());
    DropController::instance()->displayCostAnimationMoney(price_, button - Point{0, height / 2}, nullptr);
    update();
}
