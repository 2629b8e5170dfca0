/*
 * Runs a window with two pages over one fixed frame. init builds the frame, bar label and switch
 * button, then initAsSilo and initAsExpand take turns, each clearing both pages before it fills
 * its own. A paid expansion goes from onTickClick through expandBuilding to the server, the user's
 * capacity and the map, then back to the goods. The building is held by id, which is 0 between the
 * expansion and the delayed rebinding.
 */
#include "Classes/Barn/BarnSilo.h"

#include "Classes/Barn/StorageBar.h"
#include "Classes/Barn/StorageFill.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Upgrade.h"
#include "Classes/GoodsScrollSelector/GoodsScrollSelector.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/BarnMapObject.h"
#include "Classes/MainMap/MapObjects/SiloMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using NQ::NQAmfCpp;

static constexpr int kBarZOrder = 100;
static constexpr float kPressedScale = 0.8f;
// By then the building of the next level stands on the map.
static constexpr float kRebindSeconds = 0.2f;

static const NQAmfCpp* artikulOf(int id) { return DataHolder::instance()->getArtikulById(id); }

template <class Widget>
static void takeAway(Widget*& widget) {
    // Clears the pointer before the widget goes, so a second call finds null and does nothing. The
    // pages rely on this when they clear what was never built.
    if (widget) std::exchange(widget, nullptr)->removeFromParent();
}

void BarnSilo::init(int artikulId, const std::string& storageType) {
    // Comes first because isBarn reads it, and the caption depends on that.
    storageType_ = storageType;
    articul_ = artikulId;
    batch_ = addBatch(this, "Interface", 5);
    icons_ = addBatch(this, "Icons", 6);
    buttonsController->setZOrder(10);

    WindowFrame outline(this, batch_, byDevice(760));
    const float width = outline.width;
    // A width of 1000 gives a height of 1300. With a plank of 100 and a margin of 10 the frame
    // then is 980 wide and about 766 high with its top at 390, and the bar line lies at 530.
    const float height = std::trunc(width * 13 / 10);
    const int margin = outline.margin;
    outline.addOutline(phrase(isBarn() ? "barn_caption" : "silo_caption"), height);
    outline.closeButton->setSelector(&BarnSilo::onClose);
    frame_ = addSkin(this, Skin::Frame, width - 2 * margin, 2 * height / 3 - outline.plankHeight,
                     at(0, height / 2 - 2 * outline.plankHeight - 6 * margin).anchor(0.5f, 1));
    barLine_ = std::trunc(height / 2 - outline.plankHeight - 2 * margin);
    capacityLabel_ = addLabel(this, "", Font::Default, at(0, 0).z(kBarZOrder + 1));
    switchButton_ = addButton(this, &BarnSilo::onClick, batch_, "ambar_btn.png", "",
                              at(0, 2 * margin - height / 2).anchor(0.5f, 0));
    // Needs the frame, bar line, label and button from above, as it fills or moves all of them.
    initAsSilo();

    const float skinWidth = outline.baseSkin->getContentSize().width;
    setWindowRect({truncated({-skinWidth / 2, -height / 2}), {std::trunc(skinWidth), height}});
}

void BarnSilo::onClose(Node* sender) {
    HintButton::purgeHints(buttonsController.get());
    // The delayed rebinding is bound to this window and must not outlive it.
    cancelCall(pendingUpdate_);
    clcClose(sender);
}

SiloMapObject* BarnSilo::getCurrentSilo() const {
    return MapController::instance()->getObject<SiloMapObject>(siloId_);
}

void BarnSilo::setCurrentSilo(SiloMapObject* silo) { siloId_ = silo ? silo->getObjectId() : 0; }

BarnMapObject* BarnSilo::getCurrentBarn() const {
    return MapController::instance()->getObject<BarnMapObject>(barnId_);
}

void BarnSilo::setCurrentBarn(BarnMapObject* barn) { barnId_ = barn ? barn->getObjectId() : 0; }

// --- On both pages ---

void BarnSilo::makeBar() {
    // The style is given when the bar is created, so it is made anew for each page, and
    // isExpandPage_ has to be set before.
    takeAway(bar_);
    bar_ = StorageBar::create(isExpandPage_ ? StorageProgressExpansion : StorageProgressPlain, byDevice(964));
    addTo(this, bar_, at(0, barLine_ + byDevice(44)).anchor(0.5f, 1).z(kBarZOrder));
    const auto [width, height] = bar_->getContentSize();
    // The bar hangs from its top edge, so half its height below that is its middle. A bar 960 wide
    // puts the label at x = -96.
    capacityLabel_->setPosition({width / -10, bar_->getPosition().y - height / 2});
    updateContent();
}

void BarnSilo::updateContent() {
    StorageFill fill(storageType_);
    // With 120 goods in a storage for 100, the bar and the text show 100.
    fill.count = std::min(fill.count, fill.capacity);
    bar_->setValue(fill.ratio());
    capacityLabel_->setString(fill.text());
}

// Disabling changes only the looks: the button no longer shrinks and is dimmed. Taps still reach
// onClick, which decides for itself.
void BarnSilo::switchLabel(bool disabled, const std::string& text) {
    switchButton_->setString(text);
    switchButton_->pressedScale = disabled ? 1 : kPressedScale;
    // As limits, they outlast the window's fading in.
    if (HtmlLabel* const label = switchButton_->getLabel()) label->setOpacityLimit(disabled ? 50 : 255);
    switchButton_->setOpacityLimit(disabled ? 128 : 255);
    // Sets the window's current opacity again under the new limit.
    switchButton_->setOpacity(getOpacity());
}

void BarnSilo::onClick(Node*) {
    if (isExpandPage_)
        initAsSilo();
    else if (nextArticul_ != 0)
        initAsExpand();
}

// --- The goods ---

void BarnSilo::initAsSilo() {
    isExpandPage_ = false;
    // This page clears its own goods as well as the other page, because it is also rebuilt after
    // an expansion.
    clearAsExpand();
    takeAway(goods_);
    makeBar();
    const NQAmfCpp* const artikul = artikulOf(articul_);
    if (!artikul) return reportError("can't found artikul for silo!");
    const NQAmfCpp& upgrade = artikul->at("upgrade");
    if (upgrade.isUndef()) return reportError("upgrade is undef!");
    // Read anew on each visit: after an expansion articul_ is the new level, and this becomes the
    // one after it.
    nextArticul_ = upgrade.at("artikulId").intValue();
    switchLabel(nextArticul_ == 0, phrase("expand_capacity"));

    const auto [width, height] = frame_->getContentSize();
    auto* const goods = GoodsScrollSelector::create({std::trunc(width), std::trunc(height)}, this,
                                                    &BarnSilo::onGoodsSelected);
    goods->setSelectable(false);
    goods->setShowHint(true);
    frame_->addChild(goods);
    // Reads the storage at this moment, so turning back to the page shows what was bought or spent
    // meanwhile.
    goods->fillFromUsersStorage(storageType_);
    goods_ = goods;
}

// --- The expansion ---

int BarnSilo::capacityOf(const NQAmfCpp& artikul) const {
    // The two buildings keep their capacity under different skills, so the wrong storage type
    // would read the wrong one.
    return artikul.at("skills").at(isBarn() ? "storageBarnCapacity" : "storageSiloCapacity").intValue();
}

void BarnSilo::initAsExpand() {
    isExpandPage_ = true;
    clearAsExpand();
    takeAway(goods_);
    makeBar();
    switchLabel(false, phrase("back"));
    const NQAmfCpp* const artikul = artikulOf(articul_);
    if (!artikul) return reportError("currentArtikul is NULL");
    const NQAmfCpp& upgrade = artikul->at("upgrade");
    nextArticul_ = upgrade.at("artikulId").intValue();
    // Without a next level the page stays empty but for the bar and the way back.
    if (nextArticul_ == 0) return;
    const NQAmfCpp* const next = artikulOf(nextArticul_);
    if (!next) return reportError("nextArtikul == NULL");
    nextCapacity_ = capacityOf(*next);

    // Shows the difference, while the description below gives the new total: from 50 to 75 it
    // reads "+25" here and 75 there.
    gainLabel_ = addLabel(this, "+" + std::to_string(nextCapacity_ - capacityOf(*artikul)), Font::Default,
                          at(0.45f * bar_->getContentSize().width, capacityLabel_->getPosition().y)
                              .anchor(1, 0.5f)
                              .z(kBarZOrder));
    const auto [width, height] = frame_->getContentSize();
    const std::string text = phrase(isBarn() ? "barn_expand_to" : "silo_expand_to");
    description_ = addLabel(frame_, centered(text + " " + std::to_string(nextCapacity_)), Font::Description,
                            at(0, 0.4f * height).anchor(0.5f, 1).z(1), width);
    // From here on nextArticul_ and nextCapacity_ belong together, which onTickClick relies on.
    expandReady_ = true;
    addRequirements(upgrade.at("resources"));
    // Comes after the requirements are placed, as it asks each of them; with no costs at all the
    // button is active at once.
    updateAsExpand();
}

void BarnSilo::addRequirements(const NQAmfCpp& costs) {
    float y = std::trunc(byDevice(66));
    for (int i = 0; i < costs.size(); ++i) {
        // A gap in the list takes up no row, but the tags still count it. With entries 0 and 2 the
        // rows follow each other directly and carry the tags 0 and 2.
        if (costs[i].isUndef()) continue;
        requirements_.emplace_back().place({.resourceId = costs[i].at("resourceId").intValue(),
                                            .count = costs[i].at("count").intValue(),
                                            .ownerWindow = this,
                                            .buySelector = &BarnSilo::onBuyResource,
                                            .batch = batch_,
                                            .iconBatch = icons_,
                                            .x = std::trunc(byDevice(-210)),
                                            .y = y,
                                            .spacing = byDevice(160),
                                            .buttonTag = i});
        y -= byDevice(180);
    }
}

void BarnSilo::updateAsExpand() {
    // The picture depends on the answer, so the button is replaced and not changed. An inactive
    // one still calls onTickClick, where takeResources has the last word.
    const bool isReady = std::ranges::all_of(requirements_, &ResourceRequirement::check);
    takeAway(okButton_);
    okButton_ =
        addButton(this, &BarnSilo::onTickClick, batch_, isReady ? "btn_ok.png" : "btn_ok_inactive.png",
                  at(0.375f * frame_->getContentSize().width, 0).z(11));
    okButton_->pressedScale = isReady ? kPressedScale : 1;
}

void BarnSilo::clearAsExpand() {
    takeAway(gainLabel_);
    takeAway(description_);
    takeAway(okButton_);
    // Before the list is cleared, while the entries can still take their widgets off the window.
    for (ResourceRequirement& requirement : requirements_) requirement.remove();
    requirements_.clear();
    HintButton::purgeHints(buttonsController.get());
}

void BarnSilo::onBuyResource(Node* button) {
    for (ResourceRequirement& requirement : requirements_) {
        // Compared by tag and not by index, since gaps in the costs make the two differ.
        if (requirement.getBuyButton()->getTag() == button->getTag()) requirement.onBuyResource();
    }
    updateAsExpand();
    // The purchase may change the contents of this storage too, so the bar is refreshed along with
    // the tick button.
    updateContent();
}

void BarnSilo::onTickClick(Node*) {
    if (!expandReady_) return;
    const NQAmfCpp* const artikul = artikulOf(articul_);
    if (!artikul) return reportError("artikul is NULL");
    if (artikul->at("upgrade").isUndef()) return reportError("upgrade is undef");
    // The checks up to here stand before the payment, so an expansion that can't go ahead takes
    // nothing. The building is also missing until the rebinding after a previous expansion, which
    // holds off a quick second tap.
    const bool hasBuilding = isBarn() ? getCurrentBarn() != nullptr : getCurrentSilo() != nullptr;
    if (!hasBuilding) return;

    const std::map<int, int> costs = Upgrade(*artikul).resources;
    if (!UserController::instance()->takeResources(costs)) {
        reportError("Failed to upgrade barn or silo!");
        // Builds the page again, so that the requirements show what the player really has.
        return initAsExpand();
    }
    FacebookShareController::instance()->share(ShareStorageUpgrade, "", ShareAsksPlayer);
    // The id is set to 0 while its old value is handed on, so nobody looks up the building while
    // it is being swapped.
    if (!expandBuilding(std::exchange(isBarn() ? barnId_ : siloId_, 0))) return;
    DropController::instance()->displayCostAnimation(costs, 1, {}, nullptr);
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->getResourceBarController()->sync();
    // Has to follow expandBuilding, which still needs nextArticul_ for the level just bought.
    initAsSilo();
}

// False when there is no record of it to be changed.
bool BarnSilo::expandBuilding(int objectId) {
    UserController& user = *UserController::instance();
    ServerConnection::instance()->upgradeObject(objectId);
    // Makes the bought level the current one; nextArticul_ stays the same until the goods page
    // reads the following level.
    articul_ = nextArticul_;
    if (isBarn())
        user.setBarnCapacity(nextCapacity_);
    else
        user.setSiloCapacity(nextCapacity_);

    const auto record = user.getMapObjectDataForObjectId(objectId);
    if (!record) return false;
    MapController::instance()->swapObjectArtikul(record, nextArticul_);
    // Gives the window its building back under the same id. The call is kept so that onClose can
    // cancel it.
    pendingUpdate_ =
        callLater(kRebindSeconds, this,
                  isBarn() ? &BarnSilo::updateCurrentBarn : &BarnSilo::updateCurrentSilo, objectId);
    return true;
}
