#include "Classes/ResourceRequirement/ResourceRequirement.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/Skins/SkinPicture.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>

using engine::Point;
using engine::Sprite;

static constexpr const char* kFont = "font_default.fnt";
static constexpr int kHintPriority = 100;
static constexpr int kPriceZOrder = 10;

static UserController& user() { return *UserController::instance(); }

static Sprite* addPicture(Batch* batch, const std::string& name, Point place) {
    Sprite* const picture = orEmptySprite(batch->addSprite(name));
    picture->setPosition(place);
    return picture;
}

static HtmlLabel* addLabel(Window* window, const std::string& text, float anchor, Point place) {
    HtmlLabel* const label = HtmlLabel::create(text, kFont);
    if (!label) return nullptr;
    label->setAnchorPoint({anchor, 0.5f});
    label->setPosition(place);
    window->addChild(label);
    return label;
}

// A plate that reaches out from under the button, as long as the price needs it.
static void addPrice(ScaleButton* button, Batch* batch, const Money& price) {
    const auto width = static_cast<float>(button->getWidth());
    const std::string coin = price.isGold() ? "gold_coin.png" : "brill.png";
    HtmlLabel* const label =
        HtmlLabel::create(price.getCountStr() + "  <img=" + coin + " batch=Interface>", kFont);
    if (!label) return;
    label->setAnchorPoint({0, 0.5f});
    label->setPosition({0.7f * width, 0});
    button->addChild(label, kPriceZOrder);

    Sprite* const plate = batch->getSprite("money_shape.png");
    if (!plate) return;
    engine::Rect shown = plate->getTextureRect();
    const float length = std::min(std::trunc(label->getContentSize().width + 0.4f * width), shown.size.width);
    shown.origin.x += shown.size.width - length;
    shown.size.width = length;
    plate->setTextureRect(shown);
    plate->setAnchorPoint({0, 0.5f});
    plate->setPosition({0.5f * width, 0});
    button->addChild(plate);
}

void ResourceRequirement::place(const ResourceRequirementConfig& config) {
    remove();
    if (HintButton* const old = hint_.get()) old->removeFromParent();

    resourceId_ = config.resourceId;
    needCount_ = config.count;
    haveCount_ = user().getResourceCount(resourceId_);
    Window* const window = config.ownerWindow;
    ButtonsController* const buttons = window->buttonsController.get();
    const Point centre{config.x, config.y};
    haveLabel_ = addLabel(window, "0", 1, centre);
    needLabel_ = addLabel(window, "/ " + std::to_string(needCount_), 0, centre);

    const DataHolder& data = *DataHolder::instance();
    const NQ::NQAmfCpp& resource = *data.getResourceById(resourceId_);
    icon_ = addPicture(config.iconBatch, data.getGraphicNameById(resource.at("icon").toStr()),
                       centre - Point{config.spacing, 0});
    HintButton* const hint = HintButton::createAsResource(icon_.get(), resourceId_, kHintPriority);
    hint->setPosition(icon_->getPosition());
    buttons->addButton(hint);
    hint_ = hint;

    const Point end = centre + Point{config.spacing, 0};
    buyButton_ =
        ScaleButton::create(addPicture(config.batch, "btn_plus.png", end), window, config.buySelector);
    buyButton_->setPosition(end);
    buyButton_->setTag(config.buttonTag);
    buttons->addButton(buyButton_.get());
    price_ = Money(resource);
    price_.mult(static_cast<float>(std::max(needCount_ - haveCount_, 0)));
    addPrice(buyButton_.get(), config.batch, price_);
    tick_ = addPicture(config.batch, "tick.png", end);
    update();
}

static engine::Action* squash(const Sprite* sprite) {
    const auto to = [sprite](float width, float height) {
        return engine::ScaleTo::create(0.07f, width * sprite->getScaleX(), height * sprite->getScaleY());
    };
    return engine::Sequence::create({to(1.2f, 0.8f), to(0.9f, 1.1f), to(1, 1)});
}

void ResourceRequirement::update() {
    if (!tick_) return;
    const bool isMet = check();
    if (isMet && !tick_->isVisible() && tick_->getRunningActionCount() == 0)
        tick_->runAction(squash(tick_.get()));
    tick_->setVisible(isMet);
    buyButton_->setVisible(!isMet);
    const std::string count = std::to_string(haveCount_) + " ";
    if (haveLabel_) haveLabel_->setString(isMet ? count : "<font color=\"#AA0000\">" + count + "</font>");
}

void ResourceRequirement::remove() {
    // The window's pictures hold the button's.
    if (buyButton_) buyButton_->getSprite()->removeFromParent();
    for (engine::Node* const node : std::initializer_list<engine::Node*>{
             tick_.get(), icon_.get(), buyButton_.get(), haveLabel_.get(), needLabel_.get()})
        if (node) node->removeFromParent();
}

void ResourceRequirement::processBuy() {
    const int missing = needCount_ - haveCount_;
    if (missing < 1) return;
    ServerConnection::instance()->buyResource(resourceId_, missing);
    user().takeMoney(price_);
    user().addResource(resourceId_, missing, true);
    haveCount_ = needCount_;
}

void ResourceRequirement::onBuyResource() {
    if (check()) return;
    if (!user().checkEnoughMoney(price_)) return ConfirmGoToBank::openConfirmForPrice(price_);
    processBuy();
    const Point button = MainMap::instance()->getScreenCoordsOfNodeInWindow(buyButton_.get());
    const auto height = static_cast<float>(buyButton_->getHeight());
    DropController::instance()->displayCostAnimationMoney(price_, button - Point{0, height / 2}, nullptr);
    update();
}
