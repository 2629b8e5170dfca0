/*
 * Builds a card for one advert and leads a tap on it to the seller's market. initialization works
 * in a fixed order: the border gives the card its size, addGoods derives margin_ from that, and
 * the avatar and the texts are placed by both. Positions are counted from the card's centre.
 * Touches are registered while the card is on the scene, and a click closes the newspaper before
 * the visit begins.
 */
#include "Classes/Newspaper/NewspaperUserItem.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/GameData/ById.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/Market/Market.h"
#include "Classes/Newspaper/Newspaper.h"
#include "Classes/Settings/FarmNameDialog.h"
#include "Classes/UserController/FarmTitle.h"
#include "EngineExtensions/ColoredChildren.h"
#include "NQ/ErrorReport.h"

using engine::Node;
using engine::Size;
using engine::Sprite;
using NQ::NQAmfCpp;

static void report(int line, const char* message) {
    reportErrorAt("Classes/Newspaper/NewspaperUserItem", line, "initialization", message);
}

// Placed by its lower left corner.
static Node* addPanel(Node* card, Size size, float x, float y) {
    // At 35 of 255 the black layer covers about a seventh of what lies behind it.
    constexpr std::uint8_t shade = 35;
    auto* const panel = engine::ColorLayer::create({0, 0, 0, shade}, size);
    // Or the page's fading in would blacken it.
    panel->setOpacityLimit(shade);
    return addTo(card, panel, at(x, y));
}

static HtmlLabel* addGreyLabel(Node* parent, const std::string& text, const Placement& place) {
    HtmlLabel* const label = addLabel(parent, text, Font::Description, place);
    label->setColor(150, 150, 150);
    return label;
}

Node* createBorder(Batch* batch) {
    auto* const border = engine::ColorNode::create();
    const auto lineAcross = [batch] { return makePicture(batch, "border_horiz_line.png"); };
    const auto lineDown = [batch] { return makePicture(batch, "border_vert_line.png"); };
    Sprite* const top = lineAcross();
    Sprite* const left = lineDown();
    const Size size{top->getContentSize().width, left->getContentSize().height};
    border->setCascadeOpacityEnabled(true);
    border->setContentSize(size);
    addTo(border, top, at(0, size.height / 2).anchor(0.5f, 1));
    addTo(border, lineAcross(), at(0, -size.height / 2).anchor(0.5f, 0));
    addTo(border, left, at(-size.width / 2, 0).anchor(1, 0.5f));
    addTo(border, lineDown(), at(size.width / 2, 0).anchor(0, 0.5f));
    return border;
}

NewspaperUserItem* NewspaperUserItem::createWithParams(const NQAmfCpp& advert, Batch* batch) {
    auto* const card = engine::autoreleased(new NewspaperUserItem);
    // Called after construction because it is virtual: from the constructor, an override in a
    // derived class would not be reached.
    card->initialization(advert, batch);
    return card;
}

void NewspaperUserItem::initialization(const NQAmfCpp& advert, Batch* batch) {
    // Set before anything can stop the layout, so a card left unfinished still knows its seller.
    uid_ = advert.at("user_id").toStr();
    setCascadeOpacityEnabled(true);
    if (!batch) return report(78, "batch == NULL");
    // The steps below read the card's size, so the border comes first.
    setContentSize(addTo(this, createBorder(batch), at(0, 0))->getContentSize());
    if (!addGoods(advert)) return report(118, "imgProduct == NULL");
    if (!addAvatar(advert, batch)) return report(126, "_blockAvatar == NULL");
    addTexts(advert);
}

bool NewspaperUserItem::addGoods(const NQAmfCpp& advert) {
    const auto [width, height] = getContentSize();
    const Size size{byDevice(192), byDevice(304)};
    // Half of the height that the panel leaves free: 48 on a card 400 units high. On a card 900
    // wide, the panel's lower left corner is then at (-402, -152), with the same gap to the left,
    // above and below.
    margin_ = (height - size.height) / 2;
    Node* const panel = addPanel(this, size, margin_ - width / 2, margin_ - height / 2);
    addLabel(panel, "x" + plainText(advert.at("count").toStr()), Font::Default,
             at(size.width / 2, 0.2f * size.height));

    const std::string icon = resourceIcon(advert.at("resource_id").intValue());
    Batch* const icons = addBatch(this, "Icons");
    // A missing batch, an empty name and an unknown sprite all end as null. The panel and the
    // count are on the card by then and stay there.
    Sprite* const picture = icons && !icon.empty() ? icons->getSprite(icon) : nullptr;
    if (picture) addTo(panel, picture, at(size.width / 2, 0.6f * size.height));
    return picture != nullptr;
}

bool NewspaperUserItem::addAvatar(const NQAmfCpp& advert, Batch* batch) {
    Sprite* const block = batch->getSprite("block_av.png");
    if (!block) return false;
    const auto [width, height] = getContentSize();
    const Size size = block->getContentSize();
    // Puts the block into the lower right corner, margin_ away from both edges. On a card of 900
    // by 400 with a margin of 48, a block of 120 by 120 has its centre at (342, -92).
    addTo(this, block, at((width - size.width) / 2 - margin_, margin_ - (height - size.height) / 2));
    FriendIcon* const avatar =
        addTo(block, FriendIcon::create(advert, batch, "newspaper_no_avatar.png"), at(middleOf(size)));
    // The super friend's picture has a size of its own.
    shrinkToFit(avatar, 0.9f * size.width);
    return true;
}

void NewspaperUserItem::addTexts(const NQAmfCpp& advert) {
    const auto [width, height] = getContentSize();
    const Size size{byDevice(568), byDevice(176)};
    // The upper right corner, with the same margin: on that card the panel begins at (-166, -24)
    // and ends at (402, 152).
    Node* const panel =
        addPanel(this, size, width / 2 - size.width - margin_, height / 2 - size.height - margin_);
    const NQAmfCpp& resource = *DataHolder::instance()->getResourceById(advert.at("resource_id").intValue());
    addGreyLabel(panel, resource.at("title").toStr(), at(margin_, size.height - margin_).anchor(0, 1));
    // The label reads markup, so the price from the advert goes through plainText before it is
    // joined with tags.
    addLabel(panel,
             "<font color=#FFFFFF>" + plainText(advert.at("price").toStr()) + "</font> " +
                 inlinePicture("gold_coin.png"),
             Font::Default, at(margin_, margin_).anchor(0, 0));

    const std::string seller = FarmNameDialog::guardValidFarmName(advert.at("user_name").toStr());
    // The title belongs to the card and not to the panel. A long name is scaled down to 55% of the
    // card's width, 495 of 900.
    shrinkToFit(addGreyLabel(this, farmTitle(seller), at(0.05f * width, -0.25f * height - margin_ / 2)),
                0.55f * width);
}

// --- Touches ---

void NewspaperUserItem::onEnterScene() {
    ColorNode::onEnterScene();
    registerTouch();
}

void NewspaperUserItem::onExitScene() {
    unregisterTouch();
    ColorNode::onExitScene();
}

void NewspaperUserItem::selected() { setScale(0.95f); }

void NewspaperUserItem::click() {
    // Comes before the checks, so the card regains its size even if the tap leads nowhere.
    setScale(1);
    // A finger that swipes through the pages may end on a card; that is no tap.
    if (!parentNewspaper_ || parentNewspaper_->getIsSwipe()) return;
    // An id that cannot be read becomes 0.
    const int seller = readId(uid_).value_or(0);
    // Closing the newspaper may release its cards, and this method is still running in one of
    // them.
    const engine::Ref<NewspaperUserItem> hold(this);
    parentNewspaper_->unshow();
    Market::visit(seller);
}

// --- Fading ---

void NewspaperUserItem::setOpacity(std::uint8_t opacity) { setOpacityBelow(this, opacity); }

void NewspaperUserItem::updateDisplayedOpacity(std::uint8_t parentOpacity) {
    ColorNode::updateDisplayedOpacity(parentOpacity);
    // The parent's opacity replaces the card's own and is handed on to what lies on the card.
    setOpacity(parentOpacity);
}
