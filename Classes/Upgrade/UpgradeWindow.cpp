/*
 * Lays out the two columns of a window of levels and lets the building move only while the window
 * is open. A derived window calls initLayout first, because showBuilding, addCard and describe use
 * the positions and the label that it sets.
 */
#include "Classes/Upgrade/UpgradeWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/FarmWindow/WindowBar.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/HintButton/PhraseHint.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/Upgrade/UpgradeCard.h"

static constexpr int kHintPriority = 100;
// Turns the paper into the yellow of the cards' veils, which would show as boxes on any other.
static constexpr engine::Color kPaperTint{255, 236, 147};

void UpgradeWindow::initLayout(const std::string& title, const std::string& buttonCaption) {
    initWithSize(1840, 1025);
    setTitle(title);

    const float frameWidth = byDevice(1170);
    const float top = innerSize.height / 2;
    // The frame touches the right edge. The strip left of it runs from -width / 2 to width / 2 -
    // frameWidth, so its middle is -frameWidth / 2 for any width.
    frameX = (innerSize.width - frameWidth) / 2;
    columnX = -frameWidth / 2;
    frameSkin->setContentSize({frameWidth, innerSize.height});
    frameSkin->setPosition({frameX, frameSkin->getPosition().y});
    frameSkin->setColor(kPaperTint);

    const float barY = top - byDevice(100);
    bar = addGlazedBar(this, batch, at(columnX, barY).whole());
    barLabel = addLabel(this, "", Font::Default, at(columnX, barY));
    addPicture(batch, "league_arrow_left_yellow.png", at(frameX - frameWidth / 2, barY).anchor(0.44f, 0.5f))
        ->setColor(kPaperTint);

    description_ = addLabel(this, "", Font::Description, at(frameX, top - byDevice(50)).anchor(0.5f, 1),
                            0.9f * frameWidth);
    upgradeButton = addButton(this, &UpgradeWindow::onButtonCLick, batch, "settings_btn.png", buttonCaption,
                              at(frameX, byDevice(110)));
}

// The pointer is borrowed from the map object's record: ask again rather than keep it.
const MapObjectDataBase* UpgradeWindow::recordOnMap() const {
    const BaseMapObject* const object = MapController::instance()->getObjectFromContainer(objectId);
    const auto record = object ? object->getObjectData() : nullptr;
    return record && record->getArtikulData() ? record.get() : nullptr;
}

void UpgradeWindow::showBuilding(SkeletAnimation* picture, float y) {
    // The weak reference gives null once the earlier picture is gone, so only a living one is
    // removed.
    if (SkeletAnimation* const earlier = building_.get()) earlier->removeFromParent();
    building_ = addTo(this, picture, at(columnX, y));
    // A picture put into an open window moves at once; before that it waits for windowOpened. It
    // must not be null.
    picture->isPaused = !getIsOpened();
}

void UpgradeWindow::addCard(UpgradeCard* card, float place, float height, int z) {
    // Place 0 is the middle of the frame, and -1.5 lies 330 to the left of it, before whole().
    const Placement spot = at(frameX + place * byDevice(220), height - innerSize.height / 2).whole();
    // The hint is read now, so the card must have it before it is added.
    addTo(buttonsController, HintButton::createAsPhrase(card, card->getHint(), true, kHintPriority), spot);
    addTo(this, card, spot.z(z));
}

void UpgradeWindow::describe(const std::string& text) { description_->setString(centered(text)); }

void UpgradeWindow::windowOpened() {
    if (SkeletAnimation* const building = building_.get()) building->isPaused = false;
    HeaderWindow::windowOpened();
}

void UpgradeWindow::clcClose(Node* sender) {
    if (SkeletAnimation* const building = building_.get()) building->isPaused = true;
    HeaderWindow::clcClose(sender);
}
