/*
 * Asks the player to confirm a post and then sends it as a share, a private message or a wall
 * post. show opens one window at a time, and init stores the kind, data and text that publish
 * reads after the click. A wall post is turned down in init while the waiting time since the last
 * one is still running.
 */
#include "Classes/Friends/PublishConfirmWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/Network/Authorization.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/UserController/FarmTitle.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "NQ/ErrorReport.h"

#include <iterator>

static constexpr int kSecondsBetweenPosts = 3600;
// By _PublishConfirmWindowType.
static constexpr const char* kExplanations[] = {"publish_confirm", "invite_friend_message_alert",
                                                "publish_confirm_og"};

// Tells the player how long he has to wait.
static bool mayPostAgain() {
    // Seconds left to wait. A post at 10000 seen at 12000 leaves 1600; from 13600 on the result is
    // 0 or less and posting is allowed.
    const int left = Authorization::instance()->getPostingTime() + kSecondsBetweenPosts - serverTime();
    if (left < 1) return true;
    MapMessageController::instance()->showOneInTime(phrase("publish_delay") + Utils::getTimeStr(left, false),
                                                    engine::Point(), MessagePublish, true);
    return false;
}

void PublishConfirmWindow::show(const std::string& text, _PublishConfirmWindowType kind,
                                const NQ::NQAmfCpp& data) {
    if (existing()) return;
    PublishConfirmWindow* const window = instance();
    // A false from init means that the new window is not to be shown.
    showOrDiscard(window, window->init(text, kind, data));
}

bool PublishConfirmWindow::init(const std::string& text, _PublishConfirmWindowType kind,
                                const NQ::NQAmfCpp& data) {
    // The kind is used as an index into kExplanations below, so it must be within the table.
    if (kind < 0 || kind >= std::ssize(kExplanations)) {
        reportErrorAt("jni/../../Classes/Friends/PublishConfirmWindow", 42, __func__, "Unknown posting type");
        return false;
    }
    // Checked before anything is built or stored; the other kinds have no waiting time.
    if (kind == PublishWallPost && !mayPostAgain()) return false;
    kind_ = kind;
    data_ = data;
    text_ = text;

    initWithSize(1690, 1038);
    setTitle(phrase("publish_confirm_title"));
    const auto [width, height] = innerSize;
    addPlayer();
    const engine::Point cloudPlace = truncated({width * 0.1f, height * 0.15f});
    const float cloudWidth = addPicture(batch, "share_cloud.png", at(cloudPlace))->getContentSize().width;
    addLabel(this, centered(phrase(kExplanations[kind])), Font::Default,
             at(0, height / 2 - 2 * frameMargin).anchor(0.5f, 1), width * 0.95f);
    addLabel(this, plainText(text), Font::Description, at(cloudPlace.x + width * 0.05f, cloudPlace.y).whole(),
             cloudWidth * 0.75f);
    ButtonText* const button = addButton(this, &PublishConfirmWindow::onPublishClick, batch, "ambar_btn.png",
                                         phrase("publish_confirm_button"), at(0, 0));
    // Placed in a second step because the height is known only once the button exists. A button
    // 200 high in an inner height of 1000 gets y = 150 - 500 = -350.
    button->setPosition(truncated({0, button->getHeight() * 0.75f - height / 2}));
    return true;
}

void PublishConfirmWindow::addPlayer() {
    FriendIcon* const avatar = FriendIcon::getSelfAvatar();
    const engine::Size size = avatar->getContentSize();
    const engine::Point place = truncated({innerSize.width * -0.45f + size.width, innerSize.height * 0.1f});
    // The negative order keeps the avatar beneath the frame drawn around it.
    addTo(this, avatar, at(place).z(-10));
    addPicture(batch, "friends_avatar_frame.png", at(place));
    // Without the player's data the avatar stands without a name.
    if (const PersonalData* const player = UserController::instance()->getSelfPersData()) {
        addLabel(this, centered(farmTitle(player->getName())), Font::Default,
                 at(place.x, place.y - size.height / 2 - 2 * frameMargin).whole().anchor(0.5f, 1),
                 2 * size.width);
    }
}

void PublishConfirmWindow::publish() const {
    FacebookShareController& shares = *FacebookShareController::instance();
    switch (kind_) {
    case PublishShare:
        return shares.share(static_cast<FacebookShareAction>(data_.at("action").intValue()),
                            data_.at("userData").toStr(), ShareConfirmed);
    case PublishPrivateMessage:
        return SocialNetworkPlatform::instance()->sendPrivateMessageById(data_.at("uid").toStr().c_str(),
                                                                         text_.c_str());
    case PublishWallPost:
        // The hour starts when the post is handed over, whatever becomes of it.
        Authorization::instance()->setPostingTime(serverTime());
        SocialNetworkPlatform::instance()->publishToWall(text_.c_str(), {});
        return shares.share(ShareCalledNewFriends, "", ShareAsksPlayer);
    }
}

void PublishConfirmWindow::onPublishClick(Node* sender) {
    // Closing may drop the last other reference, yet publish still reads this object's members.
    const engine::Ref<PublishConfirmWindow> hold(this);
    // First, as a wall post may lead to the next question.
    clcClose(sender);
    // With an empty text the click merely closes the window.
    if (!text_.empty()) publish();
}
