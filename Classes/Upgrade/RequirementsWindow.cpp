/*
 * Lays out what an upgrade needs, sums up the price of what is missing, and carries the upgrade
 * out. A derived window calls initLayout first, then addGoods, and fills the last row itself,
 * setting shortfallPrice and canUpgrade. The rows, goods_ and nextArtikulId_ gathered on the way
 * are what the click on the button later works with. The click takes the payment before it changes
 * the record, the server and the map.
 */
#include "Classes/Upgrade/RequirementsWindow.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/Upgrade.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/User.h"

#include <algorithm>
#include <utility>

using engine::Point;

static float frameHeight() { return byDevice(830); }

// Keeps one sum for each currency: 5 gold and then 3 gold give a single sum of 8. Prices of 0 are
// left out, so an empty list means that there is nothing to pay.
static void addToSums(std::vector<Money>& sums, const Money& price) {
    if (price.getCount() <= 0) return;
    const auto sum = std::ranges::find(sums, price.getType(), &Money::getType);
    if (sum == sums.end())
        sums.push_back(price);
    else
        sum->add(price);
}

float RequirementsWindow::rowSpacing() { return byDevice(200); }

const NQ::NQAmfCpp* RequirementsWindow::initLayout(const std::string& title, int objectId,
                                                   BoundCallPtr onDone) {
    objectId_ = objectId;
    onDone_ = std::move(onDone);
    initWithSize(1290, 1190);
    setTitle(title);

    // Heights count from the middle of the window, and the frame hangs from its top edge.
    const float frameBottom = innerSize.height / 2 - frameHeight();
    frameSkin->setContentSize({innerSize.width, frameHeight()});
    frameSkin->setPosition({0, frameBottom + frameHeight() / 2});
    addPicture(batch, "bobr.png", at(innerSize.width / 2, frameBottom).anchor(1, 0));
    // Halfway between the lower edges of frame and window: the mean of frameBottom and
    // -innerSize.height / 2.
    upgradeButton_ = addButton(this, &RequirementsWindow::onUpgradeClick, batch, "ambar_btn.png",
                               phrase("upgrade_now"), at(0, (frameBottom - innerSize.height / 2) / 2));

    const auto record = user().getMapObjectDataForObjectId(objectId);
    const NQ::NQAmfCpp* const artikul = record ? record->getArtikulData() : nullptr;
    // Without an item the id stays 0 and the caller gets null.
    if (artikul) nextArtikulId_ = Upgrade(*artikul).nextArtikulId;
    return artikul;
}

Point RequirementsWindow::addGoods(const std::string& heading, const std::map<int, int>& goods) {
    goods_ = goods;
    const float step = byDevice(180);
    const float headingY = innerSize.height / 2 - step / 4;
    const HtmlLabel* const label = addLabel(this, heading, Font::Description, at(0, headingY));
    Batch* const icons = addBatch(this, "Icons", 50);

    Point place{byDevice(-140), headingY - label->getContentSize().height - step / 2};
    for (const auto& [id, count] : goods) {
        // The tag is the row's index, by which onBuyResource finds it again, so rows must not be
        // removed or reordered.
        const int tag = static_cast<int>(rows_.size());
        rows_.emplace_back().place({.resourceId = id,
                                    .count = count,
                                    .ownerWindow = this,
                                    .buySelector = &RequirementsWindow::onBuyResource,
                                    .batch = batch.get(),
                                    .iconBatch = icons,
                                    .x = place.x,
                                    .y = place.y,
                                    .spacing = rowSpacing(),
                                    .buttonTag = tag});
        // After the loop this is one step below the last of the goods: with two goods, two steps
        // below the first row.
        place.y -= step;
    }
    return place;
}

void RequirementsWindow::addCounts(Point place, const std::string& have, const std::string& need,
                                   bool isMet) {
    // The two labels meet at the place, one ending and one beginning there, so the slash stays put
    // however long the numbers are.
    addLabel(this, isMet ? have + " " : inRed(have + " "), Font::Default, at(place).anchor(1, 0.5f));
    addLabel(this, "/ " + need, Font::Default, at(place).anchor(0, 0.5f));
}

std::vector<Money> RequirementsWindow::totalPrice() const {
    std::vector<Money> sums;
    addToSums(sums, shortfallPrice);
    // Rows that the player can already fill cost nothing.
    for (const ResourceRequirement& row : rows_) {
        if (!row.check()) addToSums(sums, row.getPrice());
    }
    return sums;
}

void RequirementsWindow::updateUpgradeButton() {
    std::string prices;
    for (const Money& sum : totalPrice()) prices += sum.getLabel();
    upgradeButton_->setString(prices + phrase("upgrade_now"));
}

void RequirementsWindow::onBuyResource(Node* button) {
    rows_.at(button->getTag()).onBuyResource();
    // A bought row may no longer add to the total, so the caption is made anew.
    updateUpgradeButton();
}

// The total is handed in because the purchases below may change what totalPrice() would give. It
// serves the animation only; the last row's price is taken through shortfallPrice.
void RequirementsWindow::pay(const std::vector<Money>& total) {
    DropController& drops = *DropController::instance();
    const Point button = DropController::coordFromWindowNode(upgradeButton_);
    // The missing goods are bought first, since takeResources then takes the full list, bought
    // ones included.
    for (ResourceRequirement& row : rows_) row.processBuy();
    drops.displayCostAnimation(goods_, 1, button, nullptr);
    user().takeResources(goods_);
    if (shortfallPrice.getCount() > 0) user().takeMoney(shortfallPrice);
    for (const Money& sum : total) drops.displayCostAnimationMoney(sum, button, nullptr);
}

void RequirementsWindow::onUpgradeClick(Node* sender) {
    const std::vector<Money> total = totalPrice();
    // The test stops at the first currency that falls short, so no more than one offer is made. An
    // empty total passes.
    if (!canUpgrade || !std::ranges::all_of(total, ConfirmGoToBank::canPayElseOffer)) return;
    const auto record = user().getMapObjectDataForObjectId(objectId_);
    // Looked up before anything is taken: without a record the player pays nothing.
    if (!record) return;

    pay(total);
    upgradeRecord(*record);
    ServerConnection::instance()->upgradeObject(objectId_);
    MapController::instance()->swapObjectArtikul(record, nextArtikulId_);
    if (onDone_) onDone_->call();
    clcClose(sender);
}
