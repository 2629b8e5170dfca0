/*
 * Builds the card for one star of a factory: a picture under a mask, the size of the bonus on the
 * lower edge and the star's level on the upper one. The bonus type is looked up in a table that
 * supplies the picture, sign, icon and hint. The mask gives the card its size, and the later parts
 * are placed by that size, so the order of the steps in initWithData matters.
 */
#include "Classes/ManufactureUpgrade/UpgradeBonusItem.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/Shop/ItemTile.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"

#include <algorithm>
#include <cmath>
#include <iterator>

using engine::Sprite;

static constexpr float kMaskScale = 0.55f;
static constexpr float kPictureScale = 0.5445f;

namespace {
struct BonusLook {
    const char* type;
    const char* picture; // null for the building itself
    float anchorY;
    const char* sign;
    const char* icon;
    // The room kept for the icon beside the text, as a share of the icon's unscaled width.
    float gapShare;
    const char* hint;
};
}

// A bonus type needs a row here to get a card with anything on it. The type must match the text in
// the data exactly.
static constexpr BonusLook kLooks[] = {
    {"orderMoney", "stats_pic1.png", 0.5f, "+", "gold_coin.png", 0.6f, "upgrade_production_hint_money"},
    {"orderExp", "orders_board.png", 0.55f, "+", "exp_star_order.png", 0.5f,
     "upgrade_production_hint_experience"},
    {"speed", nullptr, 0.5f, "-", "timer_icon.png", 0.6f, "upgrade_production_hint_speed"},
};

static Sprite* makeBuildingTile(Batch* shopIcons, int artikulId) {
    const DataHolder& data = *DataHolder::instance();
    const NQ::NQAmfCpp* const artikul = data.getArtikulById(artikulId);
    const std::string icon = artikul ? data.getGraphicNameById(artikul->at("icon").intValue()) : "";
    // Plain grass stands in when the artikul or the name of its icon is not found.
    Sprite* const tile = icon.empty() ? makePicture(shopIcons, "GrassForBigObjects.png")
                                      : makeItemTile(shopIcons, makePicture(shopIcons, icon), true);
    // Lets the parts of the tile fade together with it.
    tile->setCascadeOpacityEnabled(true);
    return tile;
}

UpgradeBonusItem* UpgradeBonusItem::create(const NQ::NQAmfCpp& bonus, int level, int artikulId) {
    auto* const card = engine::autoreleased(new UpgradeBonusItem);
    card->initWithData(bonus, level, artikulId);
    return card;
}

void UpgradeBonusItem::initWithData(const NQ::NQAmfCpp& bonus, int level, int artikulId) {
    const std::string type = bonus.at("bonusType").toStr();
    const auto look =
        std::ranges::find_if(kLooks, [&](const BonusLook& known) { return type == known.type; });
    // The card then has no hint, no size and no children, but create still returns it.
    if (look == std::end(kLooks)) return;
    hint = phrase(look->hint);

    Batch* const batch = addBatch(this, "Interface");
    Sprite* const picture = look->picture ? makePicture(batch, look->picture)
                                          : makeBuildingTile(addBatch(this, "ShopIcons"), artikulId);
    addTo(this, picture, at(0, 0).anchor(0.5f, look->anchorY))
        ->setScale(look->picture ? kPictureScale : 0.473f);
    // Added after the picture, so that it lies on top and covers the picture's edges.
    Sprite* const mask = addPicture(this, batch, "stats_pic_mask.png", at(0, 0));
    mask->setScale(kMaskScale);
    // The content size does not include the scale, so it is applied by hand. A mask of 200 x 200
    // makes a card of 110 x 110.
    const engine::Size size = mask->getContentSize() * kMaskScale;
    // Must be set before addValue and addLevel, which read it back to find the edges.
    setContentSize(size);
    shrinkToFit(picture, size.width, size.height);

    // A value of 5 reads "+5% " for orders and "-5% " for speed.
    addValue(batch, look->sign + bonus.at("value").toStr() + "% ", look->icon, look->gapShare);
    addLevel(batch, level);
    // Higher than the card, because the value and the level sit on its edges and reach beyond
    // them.
    addVeil({size.width, 1.4f * size.height});
}

void UpgradeBonusItem::addValue(Batch* batch, const std::string& text, const char* iconName, float gapShare) {
    const auto [width, height] = getContentSize();
    const float y = height / -2;
    GroupSprite3x* const plate = GroupSprite3x::create("item_amount", width);
    addTo(this, plate, at(0, y).anchor(0.5f, 0));

    Sprite* const icon = makePicture(batch, iconName);
    icon->setScale(0.7f);
    // With an icon 40 wide and a share of 0.6 the gap is 24, so the text is centred at -12. A text
    // 100 wide then ends at 38, and the icon is centred at 50.
    const float gap = gapShare * icon->getContentSize().width;
    const HtmlLabel* const label = addLabel(this, text, Font::Description, at(gap / -2, y));
    addTo(this, icon, at(label->getContentSize().width / 2, y));
}

void UpgradeBonusItem::addLevel(Batch* batch, int level) {
    const float y = getContentSize().height / 2;
    Sprite* const star = makePicture(batch, "production_star_on.png");
    star->setScale(0.44f);
    // Moves the number to the left to make room for the star, which begins where the number ends.
    const float x = std::trunc(kMaskScale * star->getContentSize().width) / -2;
    const HtmlLabel* const label = addLabel(this, std::to_string(level), Font::Default, at(x, y));
    addTo(this, star, at(x + label->getContentSize().width / 2, y).anchor(0, 0.5f));
}
