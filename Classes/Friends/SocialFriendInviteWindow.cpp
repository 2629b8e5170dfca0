/*
 * Shows a random choice of Facebook friends who are not yet among the player's friends, each with
 * a box to tick, and invites the ticked ones. init lays out the window and then updateFriendsList
 * picks the candidates and makes their boxes. candidates_ and boxes_ run in parallel, which is how
 * getSelection turns ticks into user ids. Changes of the ticks end in updateInviteButton, which
 * keeps the send button and the box for all in step.
 */
#include "Classes/Friends/SocialFriendInviteWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/Invitation.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/GameButtons/CheckBox.h"
#include "EngineExtensions/ScrollView2/VerticalAutoPaveScrollView.h"

#include <algorithm>
#include <cstdlib>
#include <random>
#include <set>
#include <utility>

using kssocial::KSSocialUser;
using kssocial::SocialNetwork;

static constexpr float kFriendScale = 1.2f;

static std::size_t mostCandidates() {
    constexpr std::size_t usual = 20;
    const NQ::NQAmfCpp* const settings = DataHolder::instance()->settings;
    if (!settings || !settings->isSet("socInviteMaxFriends")) return usual;
    // A negative setting counts as 0, since it would turn into a huge number as an unsigned size.
    return std::max(settings->at("socInviteMaxFriends").intValue(), 0);
}

static std::vector<KSSocialUser> pickCandidates() {
    UserController& user = *UserController::instance();
    std::set<std::string> players;
    for (const PersonalData* const person : user.getFriendsList())
        players.insert(person->getSocial().getSocialId(SocialNetwork::Facebook));

    std::vector<KSSocialUser> candidates = user.getSocialFriends(SocialNetwork::Facebook);
    std::erase_if(candidates,
                  [&players](const KSSocialUser& person) { return players.contains(person.userId); });
    // Shuffled before the cut, so that a long list doesn't offer the same first people each time.
    std::shuffle(candidates.begin(), candidates.end(), std::minstd_rand(std::rand()));
    // Only ever shortens: with a limit of 20, 50 people become 20 but 12 stay 12. A plain resize
    // to 20 would add blank records.
    candidates.resize(std::min(candidates.size(), mostCandidates()));
    return candidates;
}

bool SocialFriendInviteWindow::init() {
    if (std::exchange(built_, true)) return false;
    initWithSize(1690, 1038);
    setTitle(phrase("social_friend_invite_header"));
    const auto [width, height] = innerSize;
    const float margin = frameMargin;
    const float bandHeight = byDevice(200);

    // The inner frame makes room for the band of buttons below it.
    const engine::Size area{width - 2 * margin, height - 3 * margin - bandHeight};
    // With height 1000, margin 20 and a band of 200, the area is 740 high and centred at 110,
    // reaching from 480 down to -260.
    const Placement centre = at(0, height / 2 - margin - area.height / 2).whole();
    // The frame from initWithSize is too tall here, so frameSkin is pointed at a smaller one.
    frameSkin->removeFromParent();
    frameSkin = addSkin(this, Skin::Frame, area.width, area.height, centre.z(Skin::kFrameZOrder));
    listView_ =
        addTo(this, VerticalAutoPaveScrollView::create({area.width - 2 * margin, area.height - 2 * margin}),
              centre);
    listView_->columnsCount = 2;
    listView_->alignment = 0;

    // With the same numbers the band is centred at -380, which leaves a margin of 20 both above
    // and below it.
    const float bandY = bandHeight / 2 + margin - height / 2;
    allBox_ =
        addTo(buttonsController,
              makeCheckBox(phrase("social_friend_invite_all"), &SocialFriendInviteWindow::onInviteAllChecked),
              at(byDevice(80) - width / 2, bandY));
    if (HtmlLabel* const caption = allBox_->getLabel()) caption->setLabelContentWidth(byDevice(500));
    addSendButton(at(width / 2 - margin, bandY).anchor(1, 0.5f));

    // Ticked before the list is made, because updateFriendsList copies this state to the rows;
    // everyone starts out selected.
    allBox_->setSelected(true);
    updateFriendsList();
    return true;
}

CheckBox* SocialFriendInviteWindow::makeCheckBox(const std::string& caption,
                                                 void (SocialFriendInviteWindow::*handler)(Node*)) {
    return CheckBox::create(makePicture(batch, "chekbox_empty.png"), makePicture(batch, "tick.png"), this,
                            handler, caption, Font::Description);
}

void SocialFriendInviteWindow::addSendButton(const Placement& place) {
    sendButton_ = addButton(this, &SocialFriendInviteWindow::onInvite, batch, "ambar_btn.png",
                            phrase("social_friend_invite_send"), place);
    engine::Sprite* const badge = makePicture(batch, "btn_facebook.png");
    const float badgeWidth = badge->getContentSize().width;
    addTo(sendButton_, badge, at(badgeWidth / 2, sendButton_->getHeight() / 2));
    sendButton_->setAlignment(ButtonTextCenter, static_cast<int>(badgeWidth));
}

void SocialFriendInviteWindow::updateFriendsList() {
    candidates_ = pickCandidates();
    allBox_->setIsEnabled(!candidates_.empty());
    // Has to return early, as the layout below takes its measure from the last box.
    if (candidates_.empty()) {
        addLabel(listView_, centered(phrase("forever_alone")), Font::Default, at(0, 0),
                 innerSize.width * 0.8f);
        return updateInviteButton();
    }
    const float column = listView_->getContentSize().width / static_cast<float>(listView_->columnsCount);
    for (const KSSocialUser& person : candidates_) {
        CheckBox* const box =
            makeCheckBox(plainText(person.fullName), &SocialFriendInviteWindow::onFriendChecked);
        box->setTag(static_cast<int>(boxes_.size()));
        box->setScale(kFriendScale);
        // Twice the box's width is kept free in the column: 600 with a box of 80 leaves 440 for
        // the name.
        if (HtmlLabel* const name = box->getLabel())
            Utils::fitLabelContent(name, column - 2 * box->getContentSize().width, kFriendScale);
        boxes_.push_back(box);
    }
    const engine::Size box = boxes_.back()->getContentSize();
    listView_->setContents({boxes_.begin(), boxes_.end()}, {box.width * 2, box.height * 1.5f});
    addButtonStateObserver(listView_->scrollView.get());
    onInviteAllChecked(allBox_);
}

void SocialFriendInviteWindow::onInviteAllChecked(Node*) {
    for (CheckBox* const box : boxes_) box->setSelected(allBox_->isSelected());
    updateInviteButton();
}

std::vector<std::string> SocialFriendInviteWindow::getSelection() const {
    std::vector<std::string> ids;
    for (std::size_t i = 0; i < boxes_.size(); ++i) {
        // Relies on both vectors having the same order and length.
        if (boxes_[i]->isSelected()) ids.push_back(candidates_[i].userId);
    }
    return ids;
}

void SocialFriendInviteWindow::updateInviteButton() {
    const std::size_t ticked = getSelection().size();
    sendButton_->setIsEnabled(ticked > 0);
    sendButton_->setOpacity(ticked > 0 ? 255 : 125);
    // Unticking one of 20 clears the box for all. The test for more than 0 keeps it clear for an
    // empty list, where 0 would equal 0.
    allBox_->setSelected(ticked > 0 && ticked == candidates_.size());
}

void SocialFriendInviteWindow::onInvite(Node* sender) {
    // The selection is read before the window closes. It isn't empty when the button is enabled,
    // which matters because without ids the network asks whom to invite.
    inviteOnFacebook(phrase("invite_friends_request_message"), getSelection());
    clcClose(sender);
}
