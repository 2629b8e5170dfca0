/*
 * Lets the player choose between farms, shown two at a time as cards. initWithUsers splits the
 * farms by their link to the primary network and settles the type and the slot conflict, which
 * createGUI, showItems and the pressed cards then rely on. Turning replaces the cards and leaves
 * the rest of the window alone. The ways out send an authorization request and close the window,
 * which also gives up the singleton.
 */
#include "Classes/SocialNetwork/AuthorizationWindowChoice.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/Network/AdminDataLoader.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SocialNetwork/AuthorizationFarmItem.h"
#include "Classes/SocialNetwork/FarmNetworks.h"
#include "Classes/SocialNetwork/KestroAuthViewController.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "SocialSDK/KSSocial.h"

#include <algorithm>
#include <cmath>

using kssocial::KSSocial;
using NQ::NQAmfCpp;
using Farms = AuthorizationWindowChoice::Farms;

// How many farms one account of the primary network can hold.
static int slotsMax() {
    DataHolder& data = *DataHolder::instance();
    // The table is fetched on first use and kept in DataHolder. While there is none the limit is
    // 0, which any number of farms reaches.
    if (!data.socNet) data.setTable(&DataHolder::socNet, AdminDataLoader::getAmf("socNet"));
    return data.socNet ? data.socNet->at("gc").at("slotsMax").intValue() : 0;
}

static Farms withSavedFarm(Farms farms) {
    const NQAmfCpp saved = Authorization::getSavedFarm();
    const auto isSaved = [&](const NQAmfCpp& farm) {
        return farm.at("uid").toStr() == saved.at("uid").toStr();
    };
    // The saved farm goes to the end, and only if no farm in the list has its uid. The list is a
    // copy, so the caller's own stays unchanged.
    if (!saved.isUndef() && std::ranges::none_of(farms, isSaved)) farms.push_back(saved);
    return farms;
}

static void greyOut(ButtonText* button) {
    button->setIsEnabled(false);
    button->setColor({150, 150, 150});
}

static void logOutOfNetworksOf(const NQAmfCpp& farm) {
    for (const FarmNetwork& link : kFarmNetworks) {
        if (isLinked(farm, link.key)) KSSocial::logout(link.network);
    }
    // The portal isn't reached through the loop's logout; its login data is removed separately.
    if (isLinked(farm, kFarmPortal.key)) KestroAuthViewController::removeLoginRect();
}

static void logOutEverywhere() {
    constexpr auto unnamedNetwork = static_cast<kssocial::SocialNetwork>(6);
    for (const FarmNetwork& link : kFarmNetworks) KSSocial::logout(link.network);
    KSSocial::logout(unnamedNetwork);
    KestroAuthViewController::removeLoginRect();
}

void AuthorizationWindowChoice::initWithUsers(const Farms& users, _AuthorizationType type) {
    slotFarms_.clear();
    otherFarms_.clear();
    type_ = type;
    for (const NQAmfCpp& farm : users)
        (farm.isSet(SocialNetworkPlatform::getPrimaryNetworkKey()) ? slotFarms_ : otherFarms_)
            .push_back(farm);
    // With 3 slots, 3 farms of the primary network and 1 other are a conflict. 3 without another
    // are not, nor are 2 and 1.
    isMaxSlotConflict_ = std::ssize(slotFarms_) >= slotsMax() && !otherFarms_.empty();
    if (type == AuthorizationTypeBoundFarms) {
        // In a conflict only the farms that hold the slots are offered; the others remain in
        // otherFarms_, which the cards ask for when pressed.
        users_ = isMaxSlotConflict_ ? slotFarms_ : users;
    } else {
        // The other types leave out the farms of the primary network, except that the saved farm
        // is added whatever its links.
        users_ = withSavedFarm(otherFarms_);
    }
    currentIndex_ = 0;
    topMode = 1;
    createGUI();
    showItems();
}

void AuthorizationWindowChoice::createGUI() {
    Batch* const batch = addBatch(this, "Interface");
    // Two cards fit side by side, so there is something to turn only from the third farm on. The
    // plank is wider then to make room for the arrows.
    const bool hasArrows = users_.size() > 2;
    const auto plank = FarmHeaderBase::createAtBatch(batch, byDevice(hasArrows ? 1850 : 1540));
    const auto [plankWidth, plankHeight] = plank->getContentSize();
    margin_ = 0.01f * plankWidth;
    const float width = std::trunc(plankWidth + 2 * margin_);
    const float baseHeight = std::trunc(byDevice(type_ == AuthorizationTypeBoundFarms ? 860 : 1025));
    const float height = std::trunc(baseHeight + 2 * margin_);
    const float right = std::trunc(width / 2) - margin_;
    const float top = height / 2 - margin_;

    addSkin(this, Skin::Base, width, height + plankHeight, at(0, plankHeight / 2).z(Skin::kBaseZOrder));
    placePlank(*plank, at(-right, top).anchor(0, 0));
    addLabel(this, phrase("AuthorizationDownloadAnotherFarm"), Font::Caption, at(0, top + plankHeight / 2));
    if (hasArrows) {
        addButton(this, &AuthorizationWindowChoice::onTouchLeftArrow, batch, "btn_left.png",
                  at(-right, plankHeight / 2).anchor(0, 0.5f));
        // The right arrow is the left one's picture, mirrored.
        addButton(this, &AuthorizationWindowChoice::onTouchRightArrow, batch, "btn_left.png",
                  at(right, plankHeight / 2).anchor(1, 0.5f))
            ->getSprite()
            ->setFlipX(true);
    }
    addBottomButtons(batch, 2 * margin_ - height / 2);
    setPosition(truncated({0, plankHeight / -2}));
}

void AuthorizationWindowChoice::addBottomButtons(Batch* batch, float y) {
    const auto add = [&](auto handler, const char* picture, const char* caption, float widthsFromMiddle) {
        // The place is given in widths of the picture. At a width of 200, -0.55 and 0.55 put the
        // middles at -110 and 110, which leaves 20 between the two buttons.
        const float x = widthsFromMiddle * makePicture(batch, picture)->getContentSize().width;
        return addButton(this, handler, batch, picture, phrase(caption), at(x, y).anchor(0.5f, 0));
    };
    using Self = AuthorizationWindowChoice;
    if (type_ != AuthorizationTypeBoundFarms) {
        ButtonText* const button =
            add(&Self::onPlayWithoutSocialNetwork, "settings_btn.png", "PlayWithoutSN", 0);
        const NQAmfCpp saved = Authorization::getSavedFarm();
        // A saved farm without the device's link can't be played on without a network. With no
        // saved farm at all the button stays active.
        if (!saved.isUndef() && !isLinked(saved, kFarmDevice.key)) greyOut(button);
    } else if (isMaxSlotConflict_) {
        add(&Self::onPlayWithoutSocialNetwork, "btn_create_new_sale.png", "PlayWithoutSN", -0.55f);
        add(&Self::sendFeedback, "btn_create_new_sale.png", "send_feedback", 0.55f);
    } else {
        ButtonText* const button = add(&Self::onCreateNewFarm, "settings_btn.png", "create_new_farm", 0);
        // A new farm needs a free slot. This can be full here without a conflict, when there are
        // no farms outside the primary network.
        if (std::ssize(slotFarms_) >= slotsMax()) greyOut(button);
    }
}

// --- The cards ---

void AuthorizationWindowChoice::showItems() {
    // The old cards go first, so this can be called again after each turn.
    clearItems();
    const int count = static_cast<int>(users_.size());
    // A single farm takes the left place and has no other beside it; an empty list shows no card.
    if (count == 1) showItem(0, -1, true);
    if (count < 2) return;
    // Wraps round: with 3 farms and index 2 the right card shows farm 0. Each card is given the
    // other's farm as its neighbour.
    const int next = (currentIndex_ + 1) % count;
    showItem(currentIndex_, next, true);
    showItem(next, currentIndex_, false);
}

void AuthorizationWindowChoice::showItem(int index, int otherIndex, bool left) {
    const NQAmfCpp other = otherIndex < 0 ? NQAmfCpp() : users_[otherIndex];
    AuthorizationFarmItem* const card = AuthorizationFarmItem::createWithParams(users_[index], other, type_);
    const auto [width, height] = card->getContentSize();
    const float x = width / 2 + margin_ / 3;
    addTo(this, card, at(left ? -x : x, height * (type_ == AuthorizationTypeBoundFarms ? 0.14f : 0.115f)));
    // clearItems takes this back, so a card that is removed some other way would stay registered.
    addButtonStateObserver(card);
    items_.push_back(card);
}

void AuthorizationWindowChoice::clearItems() {
    for (AuthorizationFarmItem* const card : items_) {
        card->removeFromParent();
        removeButtonStateObserver(card);
    }
    items_.clear();
}

void AuthorizationWindowChoice::turn(int step) {
    const int count = static_cast<int>(users_.size());
    // Adding the count keeps a step to the left from going below 0: with 4 farms, index 0 and step
    // -1 give 3. The list must not be empty, as its size is the divisor.
    currentIndex_ = (currentIndex_ + step + count) % count;
    showItems();
}

// --- The ways out ---

void AuthorizationWindowChoice::onPlayWithoutSocialNetwork(Node*) {
    const NQAmfCpp saved = Authorization::getSavedFarm();
    if (saved.isUndef()) {
        // Without a saved farm there is no login worth keeping, so all go.
        logOutEverywhere();
    } else {
        // Goes by the cards on show at this moment, not by the whole list, and passes over the
        // saved farm itself.
        for (const AuthorizationFarmItem* const card : items_) {
            const NQAmfCpp& farm = card->getFarm();
            if (farm.at("uid").intValue() != saved.at("uid").intValue()) logOutOfNetworksOf(farm);
        }
    }
    closeWnd();
}

void AuthorizationWindowChoice::sendFeedback(Node*) { NQGSCpp::openFeedbackWindow(); }

void AuthorizationWindowChoice::onCreateNewFarm(Node*) {
    Authorization::instance()->sendAuth(AuthorizationActionRegister);
    clcClose(this);
}

void AuthorizationWindowChoice::closeWnd() {
    clcClose(this);
    Authorization::instance()->sendAuth(AuthorizationActionAsk);
}

void AuthorizationWindowChoice::clcClose(Node* sender) {
    // Comes before the base class closes the window, so the singleton is given up on every way
    // that leads through here, the cards' play button included.
    resetInstance();
    Window::clcClose(sender);
}

bool AuthorizationWindowChoice::isOpenedWithDisconnectedServer() {
    return !ServerConnection::instance()->getIsConnectedToTovan();
}

bool AuthorizationWindowChoice::onBackKey() {
    // With the buttons switched off the key is reported as not handled.
    if (!buttonsController->getIsActive()) return false;
    // Without a connection the key is still used up, but the window stays open and nothing is
    // sent.
    if (!isOpenedWithDisconnectedServer()) closeWnd();
    return true;
}
