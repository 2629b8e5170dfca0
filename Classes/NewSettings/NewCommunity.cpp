/*
 * Shows a row of buttons, one for each community, and opens the address that belongs to the one
 * clicked. The table gives each network its picture and the settings key of its address. The order
 * on screen is that of networks_, and a button's tag is its index there, so the vector must not be
 * reordered once the buttons exist.
 */
#include "Classes/NewSettings/NewCommunity.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/Utils/Utils.h"
#include "NQ/WebView/WebView.h"

#include <map>

using kssocial::SocialNetwork;
using enum SocialNetwork;

namespace {
struct Community {
    const char* picture;
    const char* urlKey; // in the table "settings"
};
}

// Every network placed in networks_ needs an entry here, because at() throws on a missing key.
static const std::map<SocialNetwork, Community> kCommunities{
    {Facebook, {"btn_facebook.png", "fbCommUrl"}},
    {Pelmora, {"btn_pelmora.png", "jxCommUrl"}},
    {MyQuorvo, {"btn_qv.png", "qvCommUrl"}},
};

void NewCommunity::show() { showNew(new NewCommunity); }

void NewCommunity::initialization() {
    initWithSize(1148, 728);
    setTitle(phrase("newsett_community"));
    const auto [width, height] = innerSize;
    addLabel(this, centered(phrase("newsett_community_text")), Font::Description,
             at(0, height / 2 - 2 * frameMargin).whole().anchor(0.5f, 1), 0.85f * width);
    addBackRow(height * -0.34f);

    networks_ = {Facebook, Pelmora, MyQuorvo};
    // Only the order changes for Russian, with Facebook moving from first to last.
    if (Utils::getLanguage() == "ru") networks_ = {Pelmora, MyQuorvo, Facebook};
    int place = 0;
    for (const SocialNetwork network : networks_) {
        // Subtracting 1 centres a row of three: at a width of 1000 the buttons stand at -230, 0
        // and 230. Another number of networks would need another offset.
        addButton(this, &NewCommunity::onSocClick, batch, kCommunities.at(network).picture,
                  at((place - 1) * 0.23f * width, 2 * frameMargin))
            ->setTag(place);
        ++place;
    }
}

void NewCommunity::onSocClick(Node* button) {
    callLater(0.1f, this, &NewCommunity::goToSocComunity, networks_.at(button->getTag()));
}

void NewCommunity::goToSocComunity(SocialNetwork network) {
    const NQ::NQAmfCpp* const settings = DataHolder::instance()->settings;
    // Without the settings the address is empty, and the click then does nothing.
    const std::string url = settings ? settings->at(kCommunities.at(network).urlKey).toStr() : "";
    if (!url.empty()) NQ::WebView::openExternalUrl(url);
}
