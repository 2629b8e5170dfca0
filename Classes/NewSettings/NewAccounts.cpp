/*
 * Builds a scrolling list with one section for each active network and drives a login started from
 * one of them. The index into networks_ ties the parts together: it is the tag of a section's
 * button, and the click handlers find the network by it. A click disables the button, and a
 * delayed call enables it again and starts the login. The answer arrives through the delegate
 * methods, which pass it to login_. For this the constructor subscribes the page, and the
 * destructor must unsubscribe it before it is gone.
 */
#include "Classes/NewSettings/NewAccounts.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/GameBonus.h"
#include "Classes/Network/Authorization.h"
#include "Classes/SocialNetwork/KestroAuthViewController.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/ScrollView2/AddToList.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"
#include "SocialSDK/KSSocial.h"
#include "SocialSDK/MainSocialDelegate.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"
#include "engine/log/Log.h"

#include <cmath>
#include <memory>

using engine::Point;
using engine::ScaleTo;
using engine::Sprite;
using kssocial::KSSocial;
using kssocial::SocialNetwork;

static constexpr float kLoginTimeOut = 5; // seconds
static constexpr float kSmall = 0.75f;    // the scale of what stands beside a logo

// Kestro keeps its login in a controller of its own, so KSSocial is asked about the other networks
// only.
static bool isConnected(SocialNetwork network) {
    return network == SocialNetwork::Kestro ? KestroAuthViewController::isLoggedIn()
                                            : KSSocial::isLoggedIn(network);
}

// What the first link earns, if it is still to be had.
static int brilliantsFor(SocialNetwork network) {
    const Authorization& authorization = *Authorization::instance();
    // The cast gives null both for a missing bonus and for one that is not money, so either case
    // ends in 0 below.
    const auto bonus = std::dynamic_pointer_cast<MoneyBonus>(authorization.getLoginBonus(network));
    return bonus && bonus->getValue().isBrilliant() && !authorization.hasSocialLink(network)
               ? bonus->getCount()
               : 0;
}

bool NewAccounts::show() { return showNew(new NewAccounts) != nullptr; }

// The networks are fetched once and stay fixed for the life of the page, which keeps the button
// tags valid as indexes.
NewAccounts::NewAccounts() : networks_(SocialNetworkPlatform::getActiveNetworks()), login_(kLoginTimeOut) {
    MainSocialDelegate::subscribe(this);
}

NewAccounts::~NewAccounts() { MainSocialDelegate::unsubscribe(this); }

void NewAccounts::initialization() {
    initPage("newsett_accounts");
    addBackRow();
    const float roomForBackRow = frameMargin + 1.5f * rowHeight();
    const engine::Size frame{innerSize.width, innerSize.height - roomForBackRow};
    frameSkin->setContentSize(frame);
    // The frame has lost roomForBackRow in height. Raised by half of that, a centred frame keeps
    // its upper edge and leaves all the room below.
    frameSkin->setPosition(frameSkin->getPosition() + Point{0, roomForBackRow / 2});

    scrollView_ = ScrollView2::create({frame.width, frame.height - byDevice(4)}, ScrollVertical);
    addChild(scrollView_);
    scrollView_->setPosition({0, frameSkin->getPosition().y + byDevice(2, 1, 0)});
    sectionsBatch_ = addBatch(scrollView_, "Interface");
    float y = std::trunc(rowHeight());
    // Here y is the running distance from the top of the list. If it starts at 40 and the sections
    // are 100 and 120 high, they are placed at 40 and 140, and the content ends up 260 high.
    for (std::size_t index = 0; index < networks_.size(); ++index) y += addSection(index, y);
    scrollView_->setContentSize({frame.width, y});
}

// --- The sections ---

float NewAccounts::addSection(std::size_t index, float y) {
    const SocialNetwork network = networks_[index];
    const float width = scrollView_->getViewSize().width;
    const float indent = 5 * frameMargin;
    // The logo's middle lies at y. Children of the batch take the distance from the top negated,
    // while addToList takes it as a positive number.
    Sprite* const logo = addPicture(sectionsBatch_, SocialNetworkPlatform::getSocialNetworkIcon(network),
                                    at(indent, -y).anchor(0, 0.5f));
    // The login window shows them larger.
    shrinkToFit(logo, byDevice(192));
    // The scale must be read after shrinkToFit, as the content size alone does not show the
    // shrinking. With a logo 80 high and an indent of 10 the section is 100 high.
    const float logoHeight = logo->getContentSize().height * logo->getScale();
    const float height = 2 * indent + logoHeight;

    HtmlLabel* const name =
        makeLabel(SocialNetworkPlatform::getSocialNetworkNameFull(network), Font::Caption);
    name->setScale(kSmall);
    // Name and button are aligned with the logo's edges. For y = 100 and a logo 80 high, the top
    // of the name is at 60 and the bottom of the button at 140.
    addToList(scrollView_, name, at(width / 2, y - logoHeight / 2).anchor(0.5f, 1));
    if (isConnected(network)) {
        setSectionConnected(*logo);
    } else {
        addConnectButton(index, y + logoHeight / 2);
        addLoginBonus(network, {width - 2 * indent, y + height / 4 - indent});
    }
    // The line goes between two sections, so the last one gets none. The picture is a vertical
    // line, hence the quarter turn.
    if (index + 1 < networks_.size())
        addPicture(sectionsBatch_, "vert_line_orders.png", at(width / 2, -y - height / 2))->setRotation(90);
    return height;
}

void NewAccounts::addConnectButton(std::size_t index, float bottom) {
    ButtonText* const button =
        ButtonText::create(makePicture(sectionsBatch_, "btn_yes.png"), this, &NewAccounts::onSocClick,
                           phrase("accounts_connect"), Font::Caption);
    // onSocClick and onLoginPerform use the tag as an index into networks_.
    button->setTag(static_cast<int>(index));
    button->getSprite()->setScale(kSmall);
    // Equal to the scale set on the sprite, so that a released button goes back to the size it was
    // drawn with.
    button->normalScale = kSmall;
    button->pressedScale = 0.7f;
    addToList(scrollView_, button,
              at(scrollView_->getViewSize().width / 2, bottom - button->getHeight() / 2));
}

void NewAccounts::addLoginBonus(SocialNetwork network, Point place) {
    const int brilliants = brilliantsFor(network);
    if (brilliants == 0) return;
    HtmlLabel* const amount =
        makeLabel("+" + std::to_string(brilliants) + " " + inlinePicture("brill.png"), Font::Default);
    amount->setScale(kSmall);
    // The content size ignores the label's scale, so the plate is wider than the factor 1.2
    // suggests: for a label of 100 the plate is 120 wide, and the text, scaled by 0.75, fills 75
    // of it.
    addToList(scrollView_, GroupSprite3x::create("item_amount", 1.2f * amount->getContentSize().width),
              at(place).anchor(0.5f, 0));
    addToList(scrollView_, amount, at(place));
}

void NewAccounts::setSectionConnected(const Sprite& logo) {
    addPicture(sectionsBatch_, "thumbs_up.png",
               at(scrollView_->getViewSize().width, logo.getPosition().y).anchor(1, 0.5f));
    const engine::Size size = logo.getContentSize() * logo.getScale();
    // The logo is anchored at the middle of its left edge, and the offsets count from there. On a
    // logo of 100 by 100 the tick stands 90 to the right, with its foot 55 below the middle, just
    // under the lower edge.
    Sprite* const tick =
        addPicture(sectionsBatch_, "tick.png",
                   at(logo.getPosition() + Point{0.9f * size.width, -0.55f * size.height}).anchor(0.5f, 0));
    // The tick is squashed, stretched and brought back to its full scale, in 0.21 seconds
    // altogether.
    tick->runAction(engine::Sequence::create(
        {ScaleTo::create(0.07f, 1.2f, 0.8f), ScaleTo::create(0.07f, 0.9f, 1.1f), ScaleTo::create(0.07f, 1)}));
}

// --- A login ---

void NewAccounts::onSocClick(Node* button) {
    // Buttons are chosen while the page is built, so the login state may have changed by the time
    // of the click and is asked for again.
    if (KSSocial::isLoggedIn(networks_.at(button->getTag()))) return;
    auto* const connect = static_cast<ScaleButton*>(button);
    // Keeps a second tap from queueing another login during the delay. onLoginPerform enables the
    // button again.
    connect->setIsEnabled(false);
    callLater(0.25f, this, &NewAccounts::onLoginPerform, connect);
}

void NewAccounts::onLoginPerform(ScaleButton* button) {
    button->setIsEnabled(true);
    UserController::instance()->resetFriendsUpdateTime();
    login_.start(networks_.at(button->getTag()));
}

void NewAccounts::onLoginSuccess(SocialNetwork network) {
    engine::log::debug("KSSocial_android", "NewAccounts::onLoginSuccess");
    login_.succeed(network);
}

// The details of the error are not used; login_ learns only which network failed.
void NewAccounts::onLoginError(SocialNetwork network, const kssocial::KSSocialException&) {
    login_.fail(network);
}
