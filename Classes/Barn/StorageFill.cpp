/*
 * Takes a snapshot of one storage's count and capacity; later changes to the player's data don't
 * reach it.
 */
#include "Classes/Barn/StorageFill.h"

#include "Classes/UserController/UserController.h"
#include "NQ/Localization/Phrase.h"

StorageFill::StorageFill(const std::string& storage) {
    const UserController& user = *UserController::instance();
    count = user.getStorageItemsCount(storage);
    // Every name but "barn" gets the silo's capacity.
    capacity = storage == "barn" ? user.getBarnCapacity() : user.getSiloCapacity();
}

float StorageFill::ratio() const {
    // The casts keep the fraction: 12 of 50 gives 0.24, and 60 of 50 gives 1.2.
    return capacity > 0 ? static_cast<float>(count) / static_cast<float>(capacity) : 0;
}

std::string StorageFill::text() const {
    return phrase("capacity") + formatString(": %d/%d", count, capacity);
}
