/*
 * Stores granted items for the player, then shows their picture in a gift window, from which it
 * flies off as a drop.
 */
#include "Classes/Sale/GoogleDiscountsDrop.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

void GoogleDiscountsDrop::showArtikulDrop(int artikulId, int count) {
    // Stored before the window is built, so the items stay with the player even when init fails.
    for (int i = 0; i < count; ++i) UserController::instance()->addToObjectsStorage(artikulId);
    if (existing()) existing()->getDrop();
    GoogleDiscountsDrop* const window = instance();
    showOrDiscard(window, window->init(artikulId));
}

bool GoogleDiscountsDrop::init(int artikulId) {
    if (!DataHolder::instance()->artikuls) {
        reportError("artikulsAmf is NULL");
        return false;
    }
    pictureName_ = artikulIcon(artikulId);
    icon_ = addPicture(addBatch(this, "ShopIcons"), pictureName_, at(0, 0));
    return true;
}

void GoogleDiscountsDrop::flyOff() {
    // Hidden so that the picture isn't seen both here and in the flying animation.
    icon_->setVisible(false);
    DropController::instance()->displayDropAnimation(DropArtikul, {}, pictureName_, 1, 0, 0, {});
}
