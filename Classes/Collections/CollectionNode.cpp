/*
 * Draws one collection as a card in a scrolling list and trades its complete set of items for the
 * rewards. The card's labels are its own children, but its buttons belong to the list, so they are
 * placed in the list's coordinates. Held counts are read afresh from the user controller on each
 * refresh, while the request slots are kept per item and follow the listener calls. Claiming
 * checks completeness and storage room first, then spends the items, and only then hands out the
 * rewards.
 */
#include "Classes/Collections/CollectionNode.h"

#include "Classes/Assistance/AssistanceManager.h"
#include "Classes/Collections/CollectionItemWindow.h"
#include "Classes/Collections/CollectionWidgets.h"
#include "Classes/Collections/CollectionsController.h"
#include "Classes/Collections/CollectionsWindow.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/GameBonus.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"
#include "NQ/ErrorReport.h"
#include "NQ/Time.h"
#include "engine/graphics/ShaderCache.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

using engine::Point;
using engine::Size;

// Out of 255, so about 38 percent.
static constexpr std::uint8_t kFaded = 96;

// It stays so when the window fades in.
template <class T>
static void keepOpacity(T* node, std::uint8_t opacity) {
    node->setOpacityLimit(opacity);
    node->setOpacity(opacity);
}

// Names the picture group that the label markup needs for a reward. The empty string stands for a
// type that has no group here.
static std::string groupOf(const GameBonus& reward) {
    if (isCreditedByDrop(reward)) return "Interface";
    if (reward.getType() == BonusCreator::BONUS_RESOURCE) return "Icons";
    return reward.getType() == BonusCreator::BONUS_ARTIKUL ? "ShopIcons" : "";
}

// Writes a count and an image tag for each reward, in the order of collection.rewards. onGetReward
// relies on that order to match pictures with rewards. The side is cut to a whole number before it
// goes into the markup.
static std::string awardText(const FarmCollection& collection) {
    const std::string side = std::to_string(static_cast<int>(byDevice(100)));
    std::string text = phrase("collections_award") + "  ";
    for (const auto& reward : collection.rewards)
        text += std::to_string(reward->getCount()) + " <img=" + reward->getImageName() +
                " batch=" + groupOf(*reward) + " width = " + side + " height=" + side + " scale=0.5> ";
    return text;
}

// Adds up the rewards by storage before comparing, since several may fit one by one but not
// together. With 95 of 100 places taken in the barn, rewards of 3 and 4 make 102, and the barn is
// reported. Only resource rewards count, and what doesn't belong in the barn counts for the silo.
// If both are too full, the barn is named.
static std::optional<AssistanceType> storageTooFullFor(const FarmCollection& collection) {
    const UserController& user = *UserController::instance();
    int forBarn = 0;
    int forSilo = 0;
    for (const auto& reward : collection.rewards) {
        if (const auto* const goods = dynamic_cast<const ResourceBonus*>(reward.get()))
            (user.getResurceStorage(goods->getValue().id) == "barn" ? forBarn : forSilo) += goods->getCount();
    }
    const auto exceeds = [&user](int added, const char* storage, int capacity) {
        // Without the first condition a storage that is already over its limit would block
        // collections that put nothing into it.
        return added > 0 && user.getStorageItemsCount(storage) + added > capacity;
    };
    if (exceeds(forBarn, "barn", user.getBarnCapacity())) return AssistanceBarn;
    if (exceeds(forSilo, "silo", user.getSiloCapacity())) return AssistanceSilo;
    return std::nullopt;
}

static void tellThatItIsFull(AssistanceType storage, Point where) {
    const bool isBarn = storage == AssistanceBarn;
    MapMessageController::instance()->showOneInTime(phrase(isBarn ? "barn_is_full" : "silo_is_full"), where,
                                                    isBarn ? MessageBarnFull : MessageSiloFull, true);
    AssistanceManager::instance()->processAction(storage, NQTime());
}

// An item counts as missing only when none is held; the number that the collection needs plays no
// part. Only a missing item can be tapped, since the window behind the button is for getting one.
void CollectionNode::ItemButtonNode::setCount(int count) {
    const bool isMissing = count < 1;
    button->setIsEnabled(isMissing);
    countLabel->setString(std::to_string(count));
    countLabel->setShaderProgram(
        engine::ShaderCache::instance().get(isMissing ? "redFontShader" : "ShaderPositionTextureColor"));
    keepOpacity(picture, isMissing ? kFaded : 255);
}

// A slot of -1 means no request, and it hides the marker.
void CollectionNode::ItemButtonNode::setRequestSlot(int slot) {
    requestSlot = slot;
    marker->setVisible(slot != -1);
}

float CollectionNode::cardHeight() { return byDevice(300); }

// The order matters: initInterface uses the groups and the list stored just before, and
// updateInterface uses the buttons and the highlight that initInterface creates. The card is
// autoreleased, so the list is what keeps it alive.
CollectionNode* CollectionNode::createWithCollection(const FarmCollection& collection, Point position,
                                                     Batch* collectionsGroup, Batch* interfaceGroup,
                                                     ScrollView2* scrollView) {
    auto* const card = engine::autoreleased(new CollectionNode);
    card->collectionId_ = collection.id;
    card->collectionsGroup_ = collectionsGroup;
    card->interfaceGroup_ = interfaceGroup;
    card->scrollView_ = scrollView;
    scrollView->addChildAtPos(card, position);
    card->initInterface(collection, position);
    card->updateInterface();
    return card;
}

void CollectionNode::initInterface(const FarmCollection& collection, Point centre) {
    const float width = scrollView_->getViewSize().width;
    const float gap = byDevice(20);
    setCascadeOpacityEnabled(true);
    setCascadeColorEnabled(true);

    const Size lit{width - gap, cardHeight() - gap};
    // The layer is placed by its corner, so half its size is subtracted to bring its middle to the
    // card's centre.
    highlight_ = addTo(this, engine::ColorLayer::create({254, 193, 73, 255}, lit), at(-middleOf(lit)).z(-10));
    addPicture(this, interfaceGroup_, "auth_separating_line.png", at(0, -cardHeight() / 2))->setScaleX(2.2f);
    const float headline = byDevice(104);
    addLabel(this, collection.title, Font::Default, at(1.5f * gap - width / 2, headline).anchor(0, 0.5f));
    awardLabel_ =
        addLabel(this, awardText(collection), Font::Default, at(width / 2 - gap, headline).anchor(1, 0.5f));

    // From here on positions are the list's, hence the centre.y. Buttons are placed by their
    // middle: with a gap of 20 and sides of 150 they stand at 95 and 265.
    const float row = centre.y + byDevice(34);
    float left = gap;
    for (const CollectionComponent& component : collection.items) {
        const ItemButtonNode& item = items_[component.item.id] = makeItemButton(component.item.id);
        const float side = item.button->getContentSize().width;
        scrollView_->addChildAtPos(item.button, {left + side / 2, row});
        left += side + gap;
    }

    finishButton_ =
        silent(ButtonText::create(makePicture(interfaceGroup_, "btn_ask_for_help.png"), this,
                                  &CollectionNode::onGetReward, phrase("collections_finish"), Font::Default));
    const float buttonWidth = finishButton_->getContentSize().width;
    // The right edge stays two gaps from the edge of the list. In a list 600 wide, with a gap of
    // 20 and a button of 200, the middle is at 460.
    scrollView_->addChildAtPos(finishButton_, {width - 2 * gap - buttonWidth / 2, centre.y + byDevice(64)});

    callEvery(1, this, &CollectionNode::updateNotifyImages);
    // The call at once keeps a marker that has already run out from showing until the first tick.
    updateNotifyImages();
}

CollectionNode::ItemButtonNode CollectionNode::makeItemButton(int itemId) {
    ItemButtonNode item;
    item.button = silent(ScaleButton::create(makePicture(collectionsGroup_, "element_frame.png"), this,
                                             &CollectionNode::onCheckCollectionItem));
    // The tag carries the item id to onCheckCollectionItem, which gets nothing but the button.
    item.button->setTag(itemId);
    const float side = item.button->getContentSize().width;
    item.picture =
        addTo(item.button, makeItemPicture(collectionsGroup_, itemId, 0.7f), at(side / 2, side / 2));

    const Point badge{side - byDevice(36), byDevice(32)};
    addTo(item.button, GroupSprite3x::create("item_amount", byDevice(64)), at(badge).anchor(0.5f, 0).z(1));
    item.countLabel = addLabel(item.button, "", Font::Description, at(badge).z(2));
    item.marker = addPicture(item.button, interfaceGroup_, "avatar_notify.png",
                             at(side - byDevice(24), side - byDevice(24)).z(1));
    item.marker->setScale(0.5f);
    item.setRequestSlot(UserController::instance()->getRequestSlotIdForCollectionItem(itemId));
    return item;
}

// Needs the widgets from initInterface. The highlight always exists and is merely transparent
// while the collection is incomplete, so completing it needs no new node.
void CollectionNode::updateInterface() {
    for (auto& [itemId, item] : items_) item.setCount(heldCountOf(itemId));
    const bool isComplete = UserController::instance()->canRealizeCollection(collectionId_);
    finishButton_->setIsEnabled(isComplete);
    keepOpacity(finishButton_, isComplete ? 255 : kFaded);
    keepOpacity(highlight_, isComplete ? 255 : 0);
}

void CollectionNode::updateNotifyImages() {
    const int now = serverTime();
    for (const auto& [itemId, item] : items_) {
        // A request whose timeout equals the current second still shows its marker. Only the
        // marker goes: the slot number stays with the item until forgetRequest clears it.
        if (item.getRequestSlot() != -1 && requestSlotAt(item.getRequestSlot()).timeout < now)
            item.marker->setVisible(false);
    }
}

void CollectionNode::onCheckCollectionItem(Node* button) {
    const CollectionItem* const item = CollectionsController::instance()->getCollectionItem(button->getTag());
    if (!item) return;
    // The shared window must be filled with this item before it is shown, or it would still hold
    // the previous one.
    CollectionItemWindow::instance()->initWithCollectionItem(*item);
    WindowManager::instance()->addWindow(CollectionItemWindow::instance());
}

void CollectionNode::onGetReward(Node*) {
    UserController& user = *UserController::instance();
    // Another collection may have used up an item that the two share.
    if (!user.canRealizeCollection(collectionId_)) return updateInterface();
    const FarmCollection& collection = *CollectionsController::instance()->getCollectionById(collectionId_);
    // Taken before anything changes, as the place for the storage message and as a fallback start
    // for the drops.
    const Point buttonPlace = DropController::coordFromWindowNode(finishButton_);
    // Leaves before the items are spent, so a full storage costs the player nothing.
    if (const auto storage = storageTooFullFor(collection)) return tellThatItIsFull(*storage, buttonPlace);

    user.realizeCollection(collection);
    // The label's pictures pair with the rewards by index. Should there be fewer pictures than
    // rewards, the remaining ones fly from the button.
    const std::vector<engine::Sprite*> pictures = awardLabel_->getInsertedSprites();
    for (std::size_t i = 0; i < collection.rewards.size(); ++i)
        handOut(*collection.rewards[i],
                i < pictures.size() ? DropController::coordFromWindowNode(pictures[i]) : buttonPlace);
    // The items are spent now, so the counts and the finish button must be read again.
    updateInterface();
    if (CollectionsWindow* const window = CollectionsWindow::existing()) window->setToAvailableCollection();
}

// The new count is read from the user controller, not from the argument. Cards without this item
// skip the refresh.
void CollectionNode::addCollectionItems(int itemId, int) {
    if (items_.contains(itemId)) updateInterface();
}

// Each card hears of each request, so an item that isn't on this one is normal and ignored. A
// second request for an item that still has a slot is reported, and the first slot is kept.
void CollectionNode::requestCollectionItem(int slotId, int itemId) {
    const auto item = items_.find(itemId);
    if (item == items_.end()) return;
    if (item->second.getRequestSlot() != -1)
        return reportError("Request for item that was already requested! Item id = " +
                           std::to_string(itemId));
    item->second.setRequestSlot(slotId);
}

// The map is keyed by item, so finding a slot means going through all the entries.
void CollectionNode::forgetRequest(int slotId) {
    for (auto& [itemId, item] : items_) {
        if (item.getRequestSlot() == slotId) item.setRequestSlot(-1);
    }
}
