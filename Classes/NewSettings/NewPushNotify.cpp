/*
 * Shows a single switch for a stored setting. Its state is read from NQSettings when the page is
 * built and written back under the same key at each toggle.
 */
#include "Classes/NewSettings/NewPushNotify.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/LocalPushHandler/LocalPushHandler.h"
#include "Classes/NewSettings/SetSwitch.h"
#include "NQ/NQSettings.h"

void NewPushNotify::show() { showNew(new NewPushNotify); }

void NewPushNotify::initialization() {
    initPage("newsett_push");
    const int reach = static_cast<int>(getContentSize().width / 3);
    const int y = static_cast<int>(getContentSize().height / 3);
    // The label is anchored at its left edge and the switch at its right. On a page 900 wide,
    // reach is 300, so the label starts at -375 and the switch ends at 300.
    addLabel(this, phrase("newsett_push"), Font::Default, at(-5 * reach / 4, y).anchor(0, 0.5f));
    addTo(buttonsController, SetSwitch::create(batch.get(), true, this, &NewPushNotify::onToggle),
          at(reach, y).anchor(1, 0.5f))
        ->setState(NQ::NQSettings::instance()->boolForKey(LocalPushHandler::kEnabledKey));
    addBackRow();
}

void NewPushNotify::onToggle(Node* sender) {
    auto* const toggle = static_cast<SetSwitch*>(sender);
    // The handler flips the switch itself, and must do so first, because the next line saves the
    // state the switch then shows.
    toggle->setState(!toggle->getState());
    NQ::NQSettings::instance()->setBool(toggle->getState(), LocalPushHandler::kEnabledKey);
}
