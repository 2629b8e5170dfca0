/*
 * Shows the price of building the mine and starts the building when the player accepts. init()
 * stores the price from the mine's description, and onClick() checks and charges that same amount.
 * A player short of money is led to the bank instead, and the window stays as it is.
 */
#include "Classes/Minigames/Mine/MineBuildWindow.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Minigames/Mine/MinigameMineDescription.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/UserController.h"

// Reports the error and gives false, so that init() can report and stop in one statement.
static bool fail(int line, const char* message) {
    reportErrorAt("Classes/Minigames/Mine/MineBuildWindow", line, "init", message);
    return false;
}

void MineBuildWindow::show() {
    MineBuildWindow* const window = instance();
    showOrDiscard(window, window->init());
}

bool MineBuildWindow::init() {
    initWithSize(1280, 1024);
    setTitle(phrase("mine_build"));
    setCascadeOpacityEnabled(true);
    addLabel(this, centered(phrase("mine_build_desc")), Font::Description,
             at(0, 0.45f * innerSize.height).anchor(0.5f, 1), 0.75f * innerSize.width);

    SkeletAnimation* const picture = SkeletAnimation::create("mine_entrance_st3_6x6");
    if (!picture) return fail(53, "Error loading mine animation");
    picture->playAnimation("phase_1", false);
    // The animation is started only to choose the pose; paused, it serves as a still picture.
    picture->isPaused = true;
    addTo(this, picture, at(0, 0.1f * innerSize.height))->setScale(byDevice(1.5f));

    const MinigameMineDescription* const mine = MinigameMineDescription::current();
    if (!mine) return fail(64, "Error retrieving mine description");
    buildPrice_ = mine->getBuildPrice();
    // A price of zero or less is refused, so the mine can't be offered for nothing.
    if (buildPrice_.getCount() <= 0) return fail(70, "Invalid mine build price");

    const std::string caption =
        priceText(buildPrice_) + "  " + phrase(buildPrice_.isGold() ? "mine_build_gold" : "mine_build_brill");
    ButtonText* const button =
        addButton(this, &MineBuildWindow::onClick, batch, "settings_btn.png", caption, at(0, 0));
    // Placed after creation because the distance from the lower edge depends on the button's
    // height.
    button->setPosition({0, -innerSize.height / 2 + 0.6f * button->getHeight()});
    return true;
}

void MineBuildWindow::onClick(Node* button) {
    UserController& user = *UserController::instance();
    // Returns before any state changes, so a refused purchase leaves the mine and the money
    // untouched.
    if (!user.checkEnoughMoney(buildPrice_)) return ConfirmGoToBank::openConfirmForPrice(buildPrice_);
    MinigameMineDescription& mine = *MinigameMineDescription::current();
    // An absolute server time: at 1000 with a build time of 3600 the building ends at 4600. It is
    // set before updateMine(), so the map object can read it for its timer.
    mine.setBuildFinishTime(user.getServerTime() + mine.getBuildTime());
    // Needs the button's place in the window, so it comes before clcClose().
    DropController::instance()->displayCostAnimationMoney(
        buildPrice_, DropController::coordFromWindowNode(button), nullptr);
    user.takeMoney(buildPrice_);
    MinigameManager::instance()->sendStartBuild(MinigameMineDescription::getMinigameType());
    MapController::instance()->updateMine();
    clcClose(button);
}
