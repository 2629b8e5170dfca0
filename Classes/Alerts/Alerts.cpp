/*
 * Builds the window that stops the game with an error, and carries out the player's answer. For
 * most kinds the buttons order a reconnect through BaseGameNode and close the window; for an
 * outdated client the main button opens the store instead. The kind given to the first initAlerts
 * decides the text, the picture and the buttons.
 */
#include "Classes/Alerts/Alerts.h"

#include "Classes/Alerts/AlertParts.h"
#include "Classes/Bank/BankPlatform.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/Network/AdminDataLoader.h"
#include "NQ/ErrorReport.h"
#include "NQ/WebView/WebView.h"

#include <utility>

// The link depends on the billing the game runs with. Any other billing gives an empty one.
static std::string storeLink(const NQ::NQAmfCpp& settings) {
    if (BankPlatform::isGoogleBilling()) return settings.at("lastVersionAndroidGooglePlayUrl").toStr();
    if (BankPlatform::isSamsungBilling()) return settings.at("lastVersionSamsungAppsUrl").toStr();
    return {};
}

void Alerts::initAlerts(AlertType type) {
    // Sets the flag and tests its old value in one step, so a later call with another kind leaves
    // the window as it is.
    if (std::exchange(isBuilt_, true)) return;
    if (SowingFan* const fan = SowingFan::existing()) fan->hideSowingFan();
    topMode = 1;

    Batch* const batch = addBatch(this, "Interface");
    WindowFrame frame(this, batch, byDevice(1640));
    // Multiplied before it is divided, since 44 / 80 in whole numbers would be 0. A width of 1000
    // gives 550.
    const int height = static_cast<int>(frame.width) * 44 / 80;
    frame.addOutline(phrase("error"), height);
    frame.addInnerFrame();
    const bool isOutdated = type == AlertClientLowVersion;
    frame.closeButton->setSelector(isOutdated ? NodeSelector() : NodeSelector(&Alerts::closeClick));

    const AlertContent content = contentOfAlert(type);
    addLabel(this, centered(phrase(content.phrase)), Font::Description,
             at(0, height / 3).anchor(0.5f, 1).z(1), frame.width * 0.95f);
    // An unknown kind stops here without a button below the text. The close button, set above,
    // still reconnects.
    if (!content.picture) return;
    addPicture(addBatch(this, "AlertPics"), content.picture, at(0, -height / 12));
    silent(addButton(this, isOutdated ? &Alerts::updateVersion : &Alerts::onClose, batch, "settings_btn.png",
                     phrase(isOutdated ? "download_new_version" : "error_reconnect"), at(0, height / -2.6f)));
}

void Alerts::onClose(Node* sender) {
    disableButtons();
    BaseGameNode::instance()->orderReconnect();
    clcClose(sender);
}

void Alerts::safeRemove() {
    disableButtons();
    BaseGameNode::instance()->orderReconnect();
    // Whoever removes it may open the next alert while this one is still held.
    resetInstance();
    Window::clcClose(this);
}

void Alerts::updateVersion(Node*) {
    DataHolder& data = *DataHolder::instance();
    // This alert can come before the settings are loaded, so they are fetched now. They may still
    // be null afterwards, hence the second test below.
    if (!data.settings || data.settings->isUndef()) {
        reportError("settings is null or undefined");
        data.setTable(&DataHolder::settings, AdminDataLoader::getAmf("settings"));
    }
    NQ::WebView::openOurUrlWithKillProcess(data.settings ? storeLink(*data.settings) : "");
}
