/*
 * Lays out the card of one farm and acts on its play button. The farms and the type are stored
 * before anything is drawn, since the card's height, its texts and the button's place depend on
 * them. A press either opens the confirm dialog or sends an authorization request chosen by the
 * state of the choice window, and then closes that window.
 */
#include "Classes/SocialNetwork/AuthorizationFarmItem.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/SocialNetwork/AuthorizationWindowChoice.h"
#include "Classes/SocialNetwork/DeleteConfirmDialog.h"
#include "Classes/SocialNetwork/FarmNetworks.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/UserController/FarmTitle.h"
#include "NQ/FormatString.h"
#include "NQ/NQSettings.h"

#include <cmath>
#include <ctime>

using NQ::NQAmfCpp;

// The first link found in the order of kFarmNetworks wins, then the portal. A farm with none of
// these links counts as one of the device.
static const FarmNetwork& networkOf(const NQAmfCpp& farm) {
    for (const FarmNetwork& network : kFarmNetworks) {
        if (isLinked(farm, network.key)) return network;
    }
    return isLinked(farm, kFarmPortal.key) ? kFarmPortal : kFarmDevice;
}

static std::string localDate(std::time_t time) {
    std::tm date{};
    localtime_r(&time, &date);
    // tm_mon counts from 0 and tm_year from 1900, so 2 and 100 come out as 3 and 2000. The date is
    // in the device's time zone.
    return formatString("%d.%d.%d", date.tm_mday, date.tm_mon + 1, date.tm_year + 1900);
}

AuthorizationFarmItem* AuthorizationFarmItem::createWithParams(const NQAmfCpp& farm,
                                                               const NQAmfCpp& otherFarm,
                                                               _AuthorizationType type) {
    auto* const card = engine::autoreleased(new AuthorizationFarmItem);
    card->initWithParams(farm, otherFarm, type);
    return card;
}

std::string AuthorizationFarmItem::getNameReplacedFarm(const NQAmfCpp& farm) {
    // An undefined farm gives an empty text, since networkOf would take it for a farm of some
    // network.
    return farm.isUndef() ? std::string() : phrase(networkOf(farm).placePhrase);
}

bool AuthorizationFarmItem::isPlayedNow() const {
    return farm_.at("uid").intValue() == Authorization::getSavedFarm().at("uid").intValue();
}

void AuthorizationFarmItem::initWithParams(const NQAmfCpp& farm, const NQAmfCpp& otherFarm,
                                           _AuthorizationType type) {
    farm_ = farm;
    otherFarm_ = otherFarm;
    type_ = type;
    const engine::Size size{byDevice(760),
                            std::trunc(byDevice(type == AuthorizationTypeBoundFarms ? 650 : 800))};
    // Must come before the parts are added: addDescription and addPlayButton read the size back to
    // place them.
    setContentSize(size);
    addChild(buttonsController.get(), 1);
    addSkin(this, Skin::Frame, size.width, size.height, at(0, 0).z(Skin::kFrameZOrder));

    Batch* const batch = addBatch(this, "Interface");
    const float padding = std::trunc(0.025f * size.width);
    addDescription(batch, padding);
    addPlayButton(batch, padding);
}

void AuthorizationFarmItem::addDescription(Batch* batch, float padding) {
    const auto [width, height] = getContentSize();
    const FarmNetwork& network = networkOf(farm_);
    const float top = height / 2 - padding;
    engine::Sprite* const icon = addPicture(batch, network.icon, at(padding - width / 2, top).anchor(0, 1));
    // Most are drawn for the large buttons of the login window.
    shrinkToFit(icon, 0.2f * width);
    // Taken after the shrinking, as the status text and the separating line are placed by the size
    // of the fitted icon.
    const engine::Size iconSize = icon->getBoundingBox().size;
    const std::string status =
        isPlayedNow() ? phrase("NowPlaying") : phrase("FarmOutOf", phrase(network.sourcePhrase));
    addLabel(this, centered(status), Font::Description, at(0.48f * iconSize.width, top - iconSize.height / 2),
             0.65f * width);

    // From here y is the running lower edge. Each addLine hangs its text one padding below y and
    // then lowers y by that padding and the text's height, so the order of the calls is the order
    // on the card. With y at 100, a padding of 10 and a text 30 high, the next line starts from
    // 60.
    float y = top - iconSize.height - padding;
    addPicture(batch, "auth_separating_line.png", at(0, y));
    const auto addLine = [&](const std::string& text, const char* font) {
        HtmlLabel* const line = addLabel(this, text, font, at(0, y - padding).anchor(0.5f, 1));
        shrinkToFit(line, getContentSize().width - 2 * padding);
        y -= padding + line->getContentSize().height;
    };
    addLine(farmTitle(farm_.at("name").toStr()), Font::Default);
    addLine(phrase("FarmItemLevel") + farm_.at("level").toStr(), Font::Description);
    addLine(phrase("FarmItemCreated") + " " + localDate(farm_.at("reg_time").intValue()), Font::Description);
}

void AuthorizationFarmItem::addPlayButton(Batch* batch, float padding) {
    const auto [width, height] = getContentSize();
    const bool replaces = type_ != AuthorizationTypeBoundFarms;
    // A card whose farm would replace another has its button higher, 0.2 instead of 0.35 of the
    // height below the centre, which leaves room for the note under it.
    const float y = height * (replaces ? -0.2f : -0.35f);
    // The first letter of the id is a Cyrillic one.
    const std::string caption = isPlayedNow() ? phrase("СontinueToPlay") : phrase("Play");
    ButtonText* const button =
        addButton(this, &AuthorizationFarmItem::onPlay, batch, "btn_create_new_sale.png", caption, at(0, y));
    if (!replaces || otherFarm_.isUndef()) return;
    addLabel(this, centered(phrase("FarmReplaced", getNameReplacedFarm(otherFarm_))), Font::Description,
             at(0, y - padding - button->getHeight() / 2).anchor(0.5f, 1), 0.65f * width);
}

void AuthorizationFarmItem::onPlay(Node*) {
    // For the other types nothing is sent from here; the dialog gets both farms, and this method
    // doesn't close the choice window.
    if (type_ != AuthorizationTypeBoundFarms) return DeleteConfirmDialog::show(farm_, otherFarm_);

    AuthorizationWindowChoice& choice = *AuthorizationWindowChoice::instance();
    Authorization& authorization = *Authorization::instance();
    if (choice.getIsMaxSlotConflict()) {
        // In a slot conflict the pressed farm is first stored as the saved one, and then asked
        // for. The other two branches don't store it here.
        NQ::NQSettings::instance()->setObject(farm_, Authorization::kSavedFarmKey);
        authorization.sendAuth(AuthorizationActionAsk, farm_);
    } else if (farm_.isSet(SocialNetworkPlatform::getPrimaryNetworkKey()) &&
               !choice.getOtherFarmsAmf().empty()) {
        // Reached by a farm of the primary network when there are also farms outside that network.
        // If there are none, or the farm itself is outside, SelectUser is sent instead.
        authorization.sendAuth(AuthorizationActionLogin, farm_);
    } else {
        authorization.sendAuth(AuthorizationActionSelectUser, farm_);
    }
    choice.clcClose(this);
}
