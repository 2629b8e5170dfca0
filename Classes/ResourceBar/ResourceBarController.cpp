#include "Classes/ResourceBar/ResourceBarController.h"

#include "Classes/UserController/UserController.h"

void ResourceBarController::sync() {
    const UserController& user = *UserController::instance();
    fills_[SiloBar] = {user.getStorageItemsCount("silo"), user.getSiloCapacity()};
    fills_[BarnBar] = {user.getStorageItemsCount("barn"), user.getBarnCapacity()};
}
