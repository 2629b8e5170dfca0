/*
 * Makes the small parts that the windows of wishes are put together from. Functions that take a
 * parent add their part to it, while makeGoodPicture and the texts leave the placing to the
 * caller.
 */
#include "Classes/Wishes/WishWidgets.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "EngineExtensions/Skins/SkinPicture.h"

using engine::Node;
using engine::Sprite;

Sprite* makeGoodPicture(Borrowed<Batch> icons, int resourceId) {
    if (!icons || DataHolder::instance()->getResourceById(resourceId)->isUndef()) return nullptr;
    const std::string name = resourceIcon(resourceId);
    // A known good without an icon name still gets a picture, the one for "no preview".
    return icons->getSprite(name.empty() ? "shop_item_nopreview.png" : name);
}

Sprite* addGoodPlate(Borrowed<Node> parent, engine::Color tint, const Placement& place) {
    Sprite* const plate = addTo(parent, skinPicture("roadshop_selected_item_shape.png"), place);
    plate->setColor(tint);
    // Lets the picture that putOnPlate lays there fade along with the plate.
    plate->setCascadeOpacityEnabled(true);
    return plate;
}

void putOnPlate(Sprite* plate, Sprite* picture) {
    // Everything on the plate goes, so it should carry nothing but the picture.
    plate->removeAllChildren();
    if (picture) addTo(plate, picture, at(middleOf(plate)));
}

HtmlLabel* addPriceLabel(Borrowed<Node> parent, Borrowed<Batch> batch, int coins, engine::Point middle) {
    constexpr int opacity = 128;
    Sprite* const plate = addPicture(parent, batch, "money_shape_buy_slot.png", at(middle));
    // Room for four digits.
    plate->setScale(1.3f);
    plate->setOpacityLimit(opacity);
    plate->setOpacity(opacity);
    // Added to the parent and not to the plate, so that the plate's scale and half opacity do not
    // reach the text.
    return addLabel(parent, coinsText(coins), Font::Default, at(middle));
}

std::string coinsText(int coins) {
    return formatString("<font color=#FFFFFF>%d</font> ", coins) + inlinePicture("gold_coin.png");
}

std::string timesText(int count) { return formatString("x%d", count); }

Node* addPage(Borrowed<Node> window, const Placement& place) {
    engine::ColorNode* const page = addTo(window, engine::ColorNode::create(), place);
    page->setCascadeOpacityEnabled(true);
    return page;
}
