/*
 * Fills a card for one step of the house: the points come from the item it is given, while the
 * picture, level and hint come from the item after it. A card whose data is lacking stays empty,
 * and the null tick_ is how setIsActive recognises it. On a filled card setIsActive switches
 * between the points with their icon and the tick, so it has to be called once the card is made.
 */
#include "Classes/HouseUpgrade/UpgradeHouseItem.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Upgrade.h"
#include "Classes/Upgrade/BuildingPicture.h"

UpgradeHouseItem* UpgradeHouseItem::create(int artikulId, int index, bool arrow) {
    auto* const card = engine::autoreleased(new UpgradeHouseItem);
    card->initWithData(artikulId, index, arrow);
    return card;
}

void UpgradeHouseItem::initWithData(int artikulId, int index, bool arrow) {
    const DataHolder& data = *DataHolder::instance();
    const NQ::NQAmfCpp* const artikul = data.getArtikulById(artikulId);
    if (!artikul || artikul->at("upgrade").at("skills").isUndef()) return;
    const Upgrade upgrade(*artikul);
    // Stored before the next item is looked up, so a card at the end of the line keeps its points
    // although its level stays 0.
    achievCount_ = upgrade.achievementPoints;
    const NQ::NQAmfCpp* const next = data.getArtikulById(upgrade.nextArtikulId);
    if (!next) return;

    if (SkeletAnimation* const picture = makeBuildingPicture(*next, "phase_1", 0.5f)) {
        addChild(picture);
        setContentSize(picture->getScaledFrame().size);
        addVeil(getContentSize());
    }
    houseLevel_ = Upgrade(*next).level;
    hint = phrase("upgrade_house_hint", std::to_string(houseLevel_));

    Batch* const batch = addBatch(this, "Interface", 50);
    const float y = byDevice(-130);
    pointsIcon_ = addPicture(batch, "achiv_1_house_upgrade.png", at(0, 0).anchor(0.5f, 0.95f));
    pointsLabel_ = addLabel(this, std::to_string(achievCount_) + " ", Font::Default,
                            at(pointsIcon_->getContentSize().width / -2, y));
    const engine::Size label = pointsLabel_->getContentSize();
    // Label and icon are each shifted by half of the other's width: with an icon 40 wide and a
    // label 60 wide, the label goes to -20 and the icon to 30.
    pointsIcon_->setPosition({label.width / 2, y + label.height / 2});
    tick_ = addPicture(batch, "tick.png", at(byDevice(60), byDevice(-60)));
    if (arrow) addPicture(batch, "arrow_house_upgrade.png", at(byDevice(100), byDevice(100 + index * 20)));
}

void UpgradeHouseItem::setIsActive(bool reached) {
    UpgradeCard::setIsActive(reached);
    // The base class has already been told by now; an empty card merely has no parts of its own to
    // switch.
    if (!tick_) return;
    pointsLabel_->setVisible(!reached);
    pointsIcon_->setVisible(!reached);
    tick_->setVisible(reached);
}
