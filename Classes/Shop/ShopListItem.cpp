/*
 * Builds one row of the shop: texts at the left, a tile with the price at the right, a separator
 * below. The helpers at the top ask the user's state whether the item can be taken and which text
 * explains it; setData() calls them once and lays out the row from the answers, so a later change
 * does not show in it. The tile is a button that belongs to the controller and not to the row,
 * which is why position and visibility have to be set for both.
 */
#include "Classes/Shop/ShopListItem.h"

#include "Ads/AdManager.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/Shop/ItemTile.h"
#include "Classes/Shop/Shop.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/Batch/CustomShaders.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"
#include "engine/action/Composition.h"
#include "engine/action/Tint.h"
#include "engine/file/Missing.h"

using engine::Size;
using engine::Sprite;

static bool isAd(const ShopDataItem& item) { return item.artikulId == Shop::kAdArtikul; }

static int storedCount(const ShopDataItem& item) { return user().getStoredObjectCount(item.artikulId); }

// The list also uses this, to put such items last.
bool isUnwonPrize(const ShopDataItem& item) {
    return item.isLocked && !user().isArtikulUnlocked(item.artikulId);
}

static bool isAvailable(const ShopDataItem& item) {
    if (isAd(item)) return AdManager::instance()->hasVideoAds();
    // What he has put away can be taken whatever its level or lock.
    if (storedCount(item) > 0) return true;
    // Neither money nor the limit counts here. Such a row stays coloured, and its text gives the
    // reason.
    return !isUnwonPrize(item) && user().getLevel() >= item.levelMin;
}

static int ownedCount(const ShopDataItem& item) { return user().getObjectsCountByArtikulId(item.artikulId); }

static bool isAtLimit(const ShopDataItem& item) {
    const int limit = item.getMaxCountByUserLevel();
    // -1 stands for no limit. A limit of 0 is reached even by a player who owns none.
    return limit != -1 && ownedCount(item) >= limit;
}

// The level that first allows one more than he owns, or -1.
static int levelForMore(const ShopDataItem& item) {
    int level = item.getNextLevel(user().getLevel());
    // Skips levels that bring nothing more. If he owns 3 and the next levels allow 3 at level 7
    // and 4 at level 10, the result is 10.
    while (level != -1 && item.getCountByExactLevel(level) <= ownedCount(item))
        level = item.getNextLevel(level);
    return level;
}

static std::string howToUnlock(const ShopDataItem& item) {
    const NQ::NQAmfCpp reward = LeagueUtils::findLockedArtikulInRewards(item.artikulId, RatingType::Eggs);
    // No known league gives it as a reward, so the text stays general.
    if (reward.isUndef()) return phrase("shop_item_locked");
    const auto league = static_cast<LeagueType>(reward.at("league").intValue());
    return phrase("egg_raiting_shop_item_locked", reward.at("place").intValue(),
                  LeagueUtils::getLeagueLocalizeName(league));
}

// Why it can't be bought, or else what it is.
static std::string explanationOf(const ShopDataItem& item) {
    // The order decides which reason wins: stored items need none, then comes the missing prize,
    // then the limit, and money last.
    if (storedCount(item) > 0) return item.description;
    if (isUnwonPrize(item)) return howToUnlock(item);
    if (isAtLimit(item)) {
        const int nextLevel = levelForMore(item);
        const char* const text = ownedCount(item) > 0 ? "shop_more_from_level" : "shop_unlock_level";
        // With 2 owned and more allowed at level 9 he reads "more from level 9", with none owned
        // "unlock at level 9". If no level allows more, the lines below choose the text.
        if (nextLevel != -1) return phrase(text, nextLevel);
    } else if (user().getLevel() >= item.levelMin && !user().checkEnoughMoney(item.getPrice())) {
        // Money is named only when the level suffices; otherwise the level is the obstacle to tell
        // him first.
        return phrase("not_enough_money");
    }
    if (item.getMaxCountByUserLevel() == 0) return phrase("shop_unlock_level", item.getMinLevelForItem());
    return user().getLevel() < item.levelMin ? phrase("shop_unlock_level", item.levelMin) : item.description;
}

ShopListItem* ShopListItem::create(Batch* pictures, ButtonsController* controller, float rowWidth) {
    return engine::autoreleased(new ShopListItem(pictures, controller, rowWidth));
}

void ShopListItem::setData(const ShopDataItem& item) {
    // A copy, which the methods below read, so it has to be set before them. Nothing made earlier
    // is removed here, so a row takes its data once.
    item_ = item;
    const bool canBeTaken = isAvailable(item);
    // A tap on it says more.
    const bool isEmptyChest = isAd(item) && !canBeTaken;
    // The place is provisional: createListItem() moves the button once the row's index is known.
    button_ =
        addTo(controller_, ScaleButton::create(makeTile(!canBeTaken), nullptr, {}), at(0, 0).anchor(1, 1));
    button_->setTag(item.artikulId);
    // An empty chest is grey but still answers a tap, unlike other grey tiles.
    button_->setIsEnabled(canBeTaken || isEmptyChest);
    const Size tile = button_->getContentSize();
    // Measured from the row's upper edge; the 20 is the margin that createListItem() leaves above
    // the tile.
    const float belowTile = -tile.height - byDevice(20);

    // Needs button_, whose width limits the texts.
    addTexts();
    if (!isAd(item)) addPrice();
    // Left out for items without a limit (-1) and for those not yet allowed at all (0).
    if (storedCount(item) == 0 && item.getMaxCountByUserLevel() > 0) addOwnedCount(belowTile);
    addSeparator(belowTile - byDevice(80));
    if (canBeTaken && !isAd(item)) {
        Sprite* const arrow = makePicture(pictures_, "shop_drop_it_arrow.png");
        const Size size = arrow->getContentSize();
        addTo(button_, arrow, at(tile.width - size.width, size.height / 3).anchor(0, 1));
    }
    if (!isEmptyChest && Shop::isNew(&item)) {
        newMark_ =
            addPicture(button_, pictures_, "shop_mark_new.png", at(tile.width, tile.height).anchor(1, 1));
        newMark_->setTag(item.artikulId);
    }
}

Sprite* ShopListItem::makeTile(bool isGrey) const {
    Sprite* picture = nullptr;
    // The picture may stay null, without a batch for example, and makeItemTile() then gives the
    // parcel.
    if (const engine::MayBeMissing optional; pictures_)
        picture = isAd(item_) ? Sprite::create(isGrey ? "ad_chest_tomorrow.png" : "ad_chest.png")
                              : pictures_->getSprite(item_.icon);
    const bool isBig = item_.typeChoice == "manufacture" || item_.typeChoice == "tree";
    Sprite* const tile = makeItemTile(pictures_, picture, isBig);
    if (isGrey) {
        // Tile and picture are separate sprites, so each is turned grey by itself.
        desaturateSprite(tile);
        desaturateSprite(picture);
    }
    return tile;
}

void ShopListItem::addTexts() {
    const float inset = byDevice(20);
    // The text ends where the tile begins: in a row of 872 with a tile of 400 it gets 432, from 20
    // to 452.
    const float width = rowWidth_ - button_->getContentSize().width - byDevice(40);
    const HtmlLabel* const title =
        addLabel(this, item_.title, Font::Default, at(inset, -inset).anchor(0, 1).z(1), width);
    const float belowTitle = -inset - title->getContentSize().height - byDevice(24);
    addLabel(this, explanationOf(item_), Font::Description, at(inset, belowTitle).anchor(0, 1).z(1), width);
}

// Or how many the player has put away.
void ShopListItem::addPrice() {
    const int stored = storedCount(item_);
    const Money price = item_.getPrice();
    HtmlLabel* const label =
        makeLabel(stored > 0 ? phrase("storage_count", stored)
                             : inlinePicture(currencyIcon(price)) + " " + price.getCountStr(),
                  Font::Default);
    constexpr float plateScale = 1.4f;
    const float width = button_->getContentSize().width;
    // The plate is as wide as the label and is then enlarged 1.4 times. On a tile of 420 the label
    // may take 300, and the plate comes to 420 again.
    shrinkToFit(label, width / plateScale);
    // Uses the bounding box because it includes the scale that the label has just been given.
    GroupSprite3x* const plate = GroupSprite3x::create("item_amount", label->getBoundingBox().size.width);
    const float plateHeight = plate->getContentSize().height;
    plate->setScale(plateScale);
    plate->setOpacity(128);
    addTo(button_, plate, at(width / 2, plateHeight * 1.5f));
    addTo(button_, label, at(width / 2, plateHeight * 0.75f));
}

void ShopListItem::addOwnedCount(float y) {
    std::string text =
        std::to_string(ownedCount(item_)) + "/" + std::to_string(item_.getMaxCountByUserLevel());
    if (isAtLimit(item_)) {
        // At the limit, as with "3/3", the tile no longer reacts to a press by its size, though it
        // stays enabled.
        button_->pressedScale = 1;
        text = "<font color=#b4a480>" + text + "</font>";
    }
    const float space = byDevice(20);
    // Centred under the tile, whose right edge lies the same space away from the row's end.
    addLabel(this, text, Font::Default,
             at(rowWidth_ - button_->getContentSize().width / 2 - space, y - space).anchor(0.5f, 1));
}

void ShopListItem::addSeparator(float y) {
    Sprite* const line = addPicture(this, pictures_, "shop_item_sep.png", at(0, y).anchor(0, 1));
    const Size size = line->getContentSize();
    // Guards the division against a picture without width.
    if (size.width > 0) line->setScaleX(rowWidth_ / size.width);
    setContentSize({0, size.height - y});
}

void ShopListItem::setVisible(bool visible) {
    Node::setVisible(visible);
    // The button hangs in another parent and would stay in sight without this. It is null until
    // setData().
    if (button_) button_->setVisible(visible);
}

void ShopListItem::hideNewLabel() {
    // Emptying newMark_ first makes a second call do nothing. The mark stays for a second, so that
    // the player can notice it, and then fades.
    if (Node* const mark = std::exchange(newMark_, nullptr))
        mark->runAction(engine::Sequence::create({engine::Delay::create(1), engine::FadeOut::create(0.3f)}));
}
