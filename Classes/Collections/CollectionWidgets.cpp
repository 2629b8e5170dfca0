/*
 * Small helpers that the collection windows and cards build on. Some read the user's state with a
 * fallback for what isn't there: an empty slot, or a count of 0. The others make pictures,
 * captions and avatars, or give out a reward in step with its flying picture.
 */
#include "Classes/Collections/CollectionWidgets.h"

#include "Classes/Collections/CollectionsController.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/GameData/GameBonus.h"
#include "Classes/UserController/FarmTitle.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "EngineExtensions/Skins/SkinPicture.h"
#include "NQ/ErrorReport.h"

#include <iterator>

CollectionRequestSlot requestSlotAt(int index) {
    const UserController& user = *UserController::instance();
    // std::ssize gives a signed size, so the index is compared without a sign conversion.
    if (index < 0 || index >= std::ssize(user.getCollectionRequestsSlots())) return {};
    return user.getCollectionRequestSlot(index);
}

int heldCountOf(int itemId) {
    const auto& items = UserController::instance()->getCollectionItems();
    const auto held = items.find(itemId);
    return held == items.end() ? 0 : held->second;
}

bool isCreditedByDrop(const GameBonus& reward) {
    return reward.getType() == BonusCreator::BONUS_MONEY || reward.getType() == BonusCreator::BONUS_EXP;
}

// Money and experience are credited by their drop, so applying them here too would count them
// twice. Other rewards are applied at once, and their drop is only for show.
void handOut(const GameBonus& reward, engine::Point from) {
    if (!isCreditedByDrop(reward)) reward.applyToUser();
    reward.showDrop(from, {});
}

engine::Sprite* makeItemPicture(Borrowed<Batch> batch, int itemId, float scale) {
    const CollectionItem* const item = CollectionsController::instance()->getCollectionItem(itemId);
    // The item button and the item window use the result without a null check, so an unknown item
    // or one without an image gets an empty sprite.
    if (!item || item->image.empty()) return orEmptySprite(nullptr);
    engine::Sprite* const picture = makePicture(batch, item->image);
    picture->setScale(scale);
    return picture;
}

// A price of 25 gives "25", the picture and then the caption, parted by spaces.
std::string pricedCaption(const Money& price, const std::string& caption) {
    return price.getCountStr() + " " + inlinePicture("brill.png") + " " + caption;
}

FriendIcon* makeNamedAvatar(int uid, Borrowed<Batch> batch, float scale, float nameWidth,
                            const std::source_location& caller) {
    PersonalData* const person = UserController::instance()->getFriendByUid(std::to_string(uid));
    if (!person) {
        reportError("Friend with uid " + std::to_string(uid) + " not exist.", caller);
        return nullptr;
    }
    FriendIcon* const avatar = silent(FriendIcon::create(*person, batch, nullptr));
    const engine::Size size = avatar->getContentSize();
    addPicture(avatar, batch, "friends_avatar_frame.png", at(middleOf(size)).z(10));
    HtmlLabel* const name = makeLabel(farmTitle(person->getName()), Font::Default);
    Utils::fitLabelContent(name, nameWidth, scale);
    // The name hangs below the avatar: a label 20 high is placed at -18. As a child of the avatar
    // it is also scaled by the call that follows.
    addTo(avatar, name, at(size.width / 2, -0.9f * name->getContentSize().height).z(40));
    avatar->setScale(scale);
    return avatar;
}
