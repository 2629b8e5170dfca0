/*
 * Builds a button for one product: its icon, the count beside it if wanted, and a frame that is
 * shown while the product is chosen. create only allocates and hands over to init, which reads the
 * product's record, takes the icon from a group shared by the target's buttons and gives it to the
 * base class. setIsActive hangs the frame in or takes it out, and activeSprite_ keeps it alive in
 * between.
 */
#include "Classes/GoodsScrollSelector/GoodsScrollButton.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "EngineExtensions/Skins/SkinPicture.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQFile/NQFile.h"

using engine::Size;
using engine::Sprite;

static constexpr int kFrameZOrder = -1;

GoodsScrollButton* GoodsScrollButton::create(Node* target, NodeSelector selector, int productId, int count,
                                             bool showCount, bool enabled) {
    auto* const button = engine::autoreleased(new GoodsScrollButton);
    button->init(target, selector, productId, count, showCount, enabled);
    return button;
}

// The count needs extra width: a side of 210 gives 298.2 by 210.
Size GoodsScrollButton::getItemSize(bool showCount) {
    const float side = byDevice(210, 105, 52);
    return {showCount ? side * 1.42f : side, side};
}

// Made for the first of the target's buttons. Null when there is no such group.
static Batch* findIcons(engine::Node* target) {
    static constexpr const char* name = "Icons";
    if (!target) return nullptr;
    for (const auto& child : target->getChildren()) {
        auto* const group = dynamic_cast<Batch*>(child.get());
        if (group && group->getBatchName() == NQFile::fileName(std::string(name) + ".plist")) return group;
    }
    return addBatch(target, name);
}

void GoodsScrollButton::init(Node* target, NodeSelector selector, int productId, int count, bool showCount,
                             bool enabled) {
    // The id must be known to the game data, as the record is copied without a check.
    productInfo_ = *DataHolder::instance()->getResourceById(productId);
    productId_ = productId;
    count_ = count;
    marketPriceMax_ = productInfo_.at("marketPriceMax").intValue();

    std::string name = resourceIcon(productId);
    if (name.empty()) name = "shop_item_nopreview.png";
    Batch* const icons = findIcons(target);
    Sprite* picture = icons ? icons->getSprite(name) : nullptr;
    if (!picture) reportError("Icon for product " + std::to_string(productId) + " not found!");
    picture = orEmptySprite(picture);

    // All products are as large as the frame, with their picture in its middle.
    Sprite* const frame = skinPicture("roadshop_selected_item_shape.png");
    const Size size = frame->getContentSize();
    picture->setTextureRect(picture->getTextureRect(), picture->isTextureRectRotated(), size);
    frame->setPosition(middleOf(size));
    setActiveSprite(frame);

    initWithSprite(picture);
    setTarget(target);
    setSelector(selector);
    setTag(productId);
    if (showCount) {
        // Moves the picture left to make room for the count: at a width of 100, its middle lies 25
        // left of the button's position.
        setAnchorPoint({0.75f, 0.5f});
        addLabel(this, std::to_string(count), Font::Default,
                 at(size.width * 1.05f, size.height / 2).anchor(0, 0.5f));
    }
    if (enabled) return;
    setIsEnabled(false);
    pressedScale = 1;
}

void GoodsScrollButton::setIsActive(bool active) {
    // Keeps a frame that already has a parent from being added again.
    if (active == isActive_) return;
    isActive_ = active;
    if (!activeSprite_) return;
    if (active)
        addChild(activeSprite_.get(), kFrameZOrder);
    else
        activeSprite_->removeFromParent();
}
