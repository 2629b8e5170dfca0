/*
 * Deals with neighbours: follows them, asks them for materials, collects what was asked for and
 * grants their wishes. Each chore first decides from the user's data whether there is anything to
 * do, and returns false without touching the screen if not. Otherwise it works through the windows
 * by hand and waits until the same data show the outcome. One call settles one neighbour or one
 * wish.
 */
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Icons.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/UserController/User.h"
#include "Classes/Wishes/WishRules.h"
#include "Classes/Wishes/WishSettings.h"
#include "driver/Screen.h"
#include "driver/farmer/Chores.h"
#include "driver/farmer/Hands.h"
#include "driver/farmer/Materials.h"

#include <algorithm>
#include <array>
#include <string>

namespace driver::farmer {

// Neighbours whose adverts he has read.
static constexpr std::array kFriends{4, 5, 6, 8, 9, 10};
// Nobody parts with more of a material.
static constexpr int kMostWishedFor = 2;
// The window proposes so many.
static constexpr int kCountProposed = 10;

// By reference, so that checks which wait for an outcome see the wishes change.
static const WishData& wishes() { return user().getWishData(); }

static bool canWish() { return user().getLevel() >= wishesSetting("levelMin"); }

// Returns when the neighbour's farm has loaded, since the presses that follow are meant for it.
static void visit(Hands& hands, int uid) {
    hands.perform("visit " + std::to_string(uid));
    hands.perform("until loaded 30");
}

bool makeFriend(Hands& hands) {
    if (!canWish()) return false;
    for (const int uid : kFriends) {
        // Looked up anew at each call, as it serves both to find somebody not yet followed and to
        // see that the press has worked. A neighbour he doesn't know at all counts as not
        // followed.
        const auto isFriend = [uid] {
            const PersonalData* const person = user().getFriendByUid(std::to_string(uid));
            return person && person->isFollowed();
        };
        if (isFriend()) continue;
        visit(hands, uid);
        hands.perform("press btn_follow");
        hands.expect(isFriend, "follow a neighbour");
        return true;
    }
    return false;
}

// A neighbour can be asked when his level allows wishes, his cooldown is over by the server's
// time, and no wish to him is open, which shows as slot 0.
static bool canAsk(const PersonalData& person) {
    return person.getLevel() >= wishesSetting("levelMin") &&
           wishes().getCooldownForUser(person.getUid()) <= user().getServerTime() &&
           wishes().getOutWishForUser(person.getUid()).slot == 0;
}

bool makeWish(Hands& hands) {
    const Goods lacking = materialsLacking();
    if (!canWish() || lacking.empty() || user().getNumFreeWishDogSlots() == 0) return false;
    const auto friends = user().getFollowersList();
    const auto asked =
        std::ranges::find_if(friends, [](const PersonalData* person) { return canAsk(*person); });
    if (asked == friends.end()) return false;
    // He asks for what he needs most.
    const auto [good, count] = *std::ranges::max_element(lacking, {}, &Goods::value_type::second);
    // If he lacks five he asks for two, if he lacks one he asks for one.
    const int wished = std::min(count, kMostWishedFor);
    // When the material he lacks most would cost too much, he makes no wish at all; the next one
    // isn't tried.
    if (!isTrifle(leastWishPrice(*DataHolder::instance()->getResourceById(good), wished))) return false;

    visit(hands, (*asked)->getUid());
    hands.open(*objectOfKind("begDog"), "WishReqWindow");
    // Goods of the barn are behind the tab that isn't active when the window opens.
    if (user().getResurceStorage(good) == "barn") hands.perform("press shop_tab_inactive.png");
    hands.scrollTo(resourceIcon(good), good, screen::pixelsAt({0.35f, 0.55f}));
    hands.press(resourceIcon(good), good);
    // From the ten proposed down to two takes eight presses.
    for (int more = kCountProposed; more > wished; --more) hands.perform("press btn_minus.png #1");
    // Taken before the press, as a longer list is the sign of success.
    const std::size_t wishesBefore = wishes().outgoing.size();
    hands.perform("press Ask");
    hands.expect([&] { return wishes().outgoing.size() > wishesBefore; }, "make a wish");
    return true;
}

// The goods, or his coins.
bool takeWish(Hands& hands) {
    for (const auto& [slot, wish] : wishes().outgoing) {
        if (user().getOutogingWishStatus(slot) <= 1) continue;
        // Room matters just for a wish that was approved; otherwise he gets coins back, which need
        // none.
        if (wish.approved && wish.resourceCount > roomIn(user().getResurceStorage(wish.resourceId))) continue;
        // A copy, because the entry that slot belongs to is gone from the map when the outcome is
        // checked.
        const int taken = slot;
        hands.open(*objectOfKind("begDog"), "WishListWindow");
        // The window may open on the other list, where this slot has no button.
        if (!screen::findTagged("btn_yes.png", taken)) hands.perform("press My wishes");
        hands.perform("wait 0.3");
        hands.press("btn_yes.png", taken);
        hands.expect([&] { return !wishes().outgoing.contains(taken); }, "take what he has wished for");
        return true;
    }
    return false;
}

bool grantWish(Hands& hands) {
    for (const auto& [slot, wish] : wishes().incoming) {
        // The whole amount must be to spare; a wish isn't granted in part.
        if (!canSpare({{wish.resourceId, wish.resourceCount}})) continue;
        // Copied for the same reason as when he takes a wish: the entry disappears once it is
        // granted.
        const int granted = slot;
        hands.open(*objectOfKind("begDog"), "WishListWindow");
        hands.scrollTo("chekbox_empty.png", granted, screen::pixelsAt({0.4f, 0.5f}));
        hands.press("chekbox_empty.png", granted);
        hands.perform("press Grant");
        hands.expect([&] { return !wishes().incoming.contains(granted); }, "grant a wish");
        return true;
    }
    return false;
}

}
