/*
 * Draws one basket as a button and chooses its contents by state: a grey one with a blank price
 * plate, the buyer with the income, the goods with their price, or the invitation to sell. Both
 * create methods end in init; the one that takes a record also passes its buyer. The basket copies
 * the numbers it is given, so a later change of the record shows only once Market has made new
 * baskets.
 */
#include "Classes/Market/MarketItem.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

#include <cmath>

using engine::Sprite;

// Target and handler are set before init, because lockUntil takes the handler away again; set
// later, they would make a locked basket react.
MarketItem::MarketItem(engine::Object* target, NodeSelector handler) {
    setTarget(target);
    setSelector(handler);
}

MarketItem* MarketItem::create(bool isActive, int resourceId, int count, Money price, bool isAdvertise,
                               engine::Object* target, Batch* batch, NodeSelector handler) {
    auto* const item = engine::autoreleased(new MarketItem(target, handler));
    // Without a buyer init can't reach the branch for sold goods.
    item->init(isActive, resourceId, count, price, isAdvertise, batch, nullptr);
    return item;
}

MarketItem* MarketItem::create(bool isActive, MarketItemData& record, engine::Object* target, Batch* batch,
                               NodeSelector handler) {
    auto* const item = engine::autoreleased(new MarketItem(target, handler));
    item->init(isActive, record.resourceId, record.count, record.price, record.haveAdv(), batch,
               &record.buyer);
    return item;
}

void MarketItem::init(bool isActive, int resourceId, int count, Money price, bool isAdvertise, Batch* batch,
                      PersonalData* buyer) {
    isActive_ = isActive;
    batch_ = batch;
    resourceId_ = resourceId;
    count_ = count;
    price_ = price.getCount();
    isAdvertise_ = isAdvertise;

    const bool isOwnFarm = UserController::instance()->getIsUserFarm();
    initWithSprite(makePicture(batch, "roadshop_basket.png"));
    const auto [width, height] = pictureSize();
    // The order of the cases matters. A sold record still has its resource id, so the buyer has to
    // be tested before the goods; a uid of 0 means that nobody has bought them. An empty basket on
    // a friend's farm matches no case and stays bare.
    if (!isActive) {
        getSprite()->setColor({160, 160, 160});
        createPriceLabel();
    } else if (buyer && buyer->getUid() != 0) {
        showBuyer(*buyer, price);
    } else if (resourceId > 0) {
        showGoods(price);
    } else if (isOwnFarm) {
        addLabel(this, centered(phrase("new_product")), Font::Default, at(width / 2.2f, height / 1.45f),
                 width / 1.5f);
    }
    // Comes last, since createPriceLabel removes a marker that is already there. Visitors don't
    // see which offers are advertised.
    if (isAdvertise && isOwnFarm) AddAdMarker();
}

void MarketItem::showBuyer(PersonalData& buyer, const Money& price) {
    const auto [width, height] = pictureSize();
    FriendIcon* const avatar =
        addTo(this, FriendIcon::create(buyer, batch_, nullptr), at(0.45f * width, 0.8f * height));
    addPicture(avatar, batch_, "friends_avatar_frame.png", at(middleOf(avatar)).z(10));
    avatar->setScale(0.5f);
    const std::string income = price.getCountStr() + inlinePicture(currencyIcon(price));
    addLabel(this, centered(phrase("SaleOfGoodsBasketItem", income.c_str())), Font::Default,
             at(0.75f * width, 0.45f * height));
}

void MarketItem::showGoods(const Money& price) {
    const int levelMin = DataHolder::instance()->getResourceById(resourceId_)->at("levelMin").intValue();
    // Below the required level the film takes the place of the price. There is no price label
    // then, hence the test for null further down.
    if (UserController::instance()->getSelfLevel() < levelMin)
        lockUntil(levelMin);
    else
        createPriceLabel();

    const std::string icon = resourceIcon(resourceId_);
    // A missing picture is only reported; the basket is still finished.
    if (icon.empty()) reportError("Graphic for resource " + std::to_string(resourceId_) + " not found");
    const auto [width, height] = pictureSize();
    addLabel(this, inlinePicture(icon, "Icons") + "x" + std::to_string(count_), Font::Default,
             at(width / 2.5f, std::trunc(5 * height / 8)));
    if (priceLabel_) priceLabel_->setString(priceText(price));
}

// The film lies above the rest of the basket, moved left and up by a twentieth of its width: 10
// for a film 200 wide. Without a handler a tap does nothing, and a pressed scale of 1 keeps the
// basket from moving as if it did.
void MarketItem::lockUntil(int level) {
    Sprite* const film = makePicture(batch_, "plenka.png");
    const auto [width, height] = film->getContentSize();
    const float shift = std::floor(width / 20);
    addTo(this, film, at(width / 2 - shift, shift + height / 2).z(11));
    // Lets the text on the film fade together with it.
    film->setCascadeOpacityEnabled(true);
    addLabel(film, phrase("market_avail_from", level), Font::Default, at(width / 2.6f, 0.125f * height));
    setSelector(nullptr);
    pressedScale = 1;
}

void MarketItem::createPriceLabel() {
    // Takes the old nodes away first, so a second call doesn't stack plates. Plate and label get
    // new values below; the marker's pointer has to be emptied by hand, and who still wants a
    // marker must call AddAdMarker again.
    for (Node* const old : std::initializer_list<Node*>{pricePlate_, priceLabel_, adMarker_})
        if (old) old->removeFromParent();
    adMarker_ = nullptr;

    pricePlate_ = makePicture(batch_, "roadshop_price.png");
    const float height = pricePlate_->getContentSize().height;
    const engine::Point place = truncated({pictureSize().width / 2, 1.1f * height});
    addTo(this, pricePlate_, at(place));
    // The blank text is a placeholder that the caller replaces with a price or a number of
    // friends.
    priceLabel_ = addLabel(this, " ", Font::Default, at(place.x, place.y + height / 3).anchor(0.5f, 1));
}

void MarketItem::AddAdMarker() {
    adMarker_ = makePicture(batch_, "adv_marker.png");
    const auto [width, height] = adMarker_->getContentSize();
    addTo(this, adMarker_, at(width, height));
}
