/*
 * Builds its content from the player's logins in the networks of his region, once, at
 * construction. With no login only the part for joining networks is laid out, with a login
 * everywhere only the part for inviting friends, and otherwise both, one above the other with a
 * line between them. Each part is placed around the centre it is given, so the same offsets serve
 * alone and stacked. The buttons lead on to further windows through WindowManager.
 */
#include "Classes/Collections/InviteFriendsFromCollectionsWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/ChoiceNetworkWindow.h"
#include "Classes/Friends/SocialFriendInviteWindow.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/SocialNetwork/RegionalNetworks.h"
#include "EngineExtensions/Layout/AtBig.h"
#include "SocialSDK/KSSocial.h"

#include <algorithm>
#include <vector>

using engine::Point;
using kssocial::KSSocial;
using kssocial::SocialNetwork;

// In the units of big devices.
static constexpr int kWidth = 1150;
static constexpr int kInviteHeight = 466;
static constexpr int kJoinHeight = 420;
static constexpr int kHeightOfBoth = 1060;
static constexpr int kTextWidth = 660;

static Placement beside(Point centre, float x, float y) { return atBig(centre.x + x, centre.y + y).whole(); }

void InviteFriendsFromCollectionsWindow::initInterface() {
    const std::vector<SocialNetwork> networks = networksOfTheRegion();
    // An empty list satisfies none_of and all_of alike, so this test, being first, gives a region
    // without networks the joining part alone.
    if (std::ranges::none_of(networks, KSSocial::isLoggedIn)) {
        initWithSize(kWidth, 640);
        initJoinSocialsInterface({});
    } else if (std::ranges::all_of(networks, KSSocial::isLoggedIn)) {
        // 1060 - 466 = 594 units, what the joint layout has besides the inviting half.
        initWithSize(kWidth, kHeightOfBoth - kInviteHeight);
        initInviteFriendsInterface({});
    } else {
        initWithSize(kWidth, kHeightOfBoth);
        // The centre at 466 / 2 = 233 puts the lower edge of this half at 0, where the upper edge
        // of the other half, centred at -210, lies too.
        initInviteFriendsInterface({0, kInviteHeight / 2});
        initJoinSocialsInterface({0, -kJoinHeight / 2});
        addPicture(batch, "auth_separating_line.png", beside({}, 0, (kInviteHeight - kJoinHeight) / 2 - 10))
            ->setScaleX(1.42f);
    }
    setTitle(phrase("collections_invite_friends_title"));
}

void InviteFriendsFromCollectionsWindow::initInviteFriendsInterface(Point centre) {
    addButton(this, &InviteFriendsFromCollectionsWindow::onCallFriends, batch, "btn_create_new_sale.png",
              phrase("collections_call_friends"), beside(centre, -180, -80));
    addPicture(batch, "add_friend_icon.png", beside(centre, -462, 108));
    addLabel(this, phrase("collections_invite_friends_to_help"), Font::Description, beside(centre, -64, 110),
             byDevice(kTextWidth));
    addPicture(batch, "pig.png", beside(centre, 448, -102));
}

void InviteFriendsFromCollectionsWindow::initJoinSocialsInterface(Point centre) {
    addButton(this, &InviteFriendsFromCollectionsWindow::onJoinSocials, batch, "btn_create_new_sale.png",
              phrase("collections_another_social_networks"), beside(centre, -180, -80));
    addPicture(batch, "globus.png", beside(centre, -468, 126));
    addLabel(this, phrase("collections_plug_social_networks"), Font::Description, beside(centre, 20, 136),
             byDevice(kTextWidth + 140));
    addPicture(batch, "bobr.png", beside(centre, 416, -86));
}

void InviteFriendsFromCollectionsWindow::onCallFriends(Node*) {
    FacebookShareController::instance()->share(ShareCalledNewFriends, "", ShareAsksPlayer);
    // The short circuit keeps init from running without a Facebook login, and the window is added
    // only when init succeeds. The share above is called in either case.
    if (KSSocial::isLoggedIn(SocialNetwork::Facebook) && SocialFriendInviteWindow::instance()->init())
        WindowManager::instance()->addWindow(SocialFriendInviteWindow::instance());
}

void InviteFriendsFromCollectionsWindow::onJoinSocials(Node*) {
    WindowManager::instance()->addWindow(ChoiceNetworkWindow::instance());
}
