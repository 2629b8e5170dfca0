/*
 * Shows the reward of an opened chest and pays it out once. The window is built with a copy of the
 * user's chest data, waits for the chest on the map, and is then handed to the window manager. A
 * touch ends in closeChest, which lets the drops fly, while a removal without a touch adds the
 * money directly in safeRemove. Both paths share isPaidOut_, so whichever comes first shuts out
 * the other.
 */
#include "Classes/Chest/Chest.h"

#include "Classes/FarmWindow/Sunbeams.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapObjects/ChestMapObject.h"
#include "Classes/MainMap/MapObjects/MapSkeleton.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"

#include <utility>
#include <vector>

using engine::Node;
using engine::RepeatForever;
using engine::ScaleTo;
using engine::Sequence;

// Returns null when the skeleton can't be created, and the window then works without the chest
// picture. The offset is taken from the scaled frame: at 200 by 100 the chest is placed at -40,
// -30. Depth -1 puts it behind the reward and in front of the glow at -3.
static SkeletAnimation* addOpenChest(Node* window) {
    SkeletAnimation* const chest = MapSkeleton::create(ChestMapObject::kSkeleton);
    if (!chest) return nullptr;
    chest->playAnimation("phase_3", false);
    // At its size on the map the reward would hide it.
    chest->setScale(byDevice(4));
    const engine::Size size = chest->frame().size * chest->getScale();
    return addTo(window, chest, at(-0.2f * size.width, -0.3f * size.height).z(-1).whole());
}

static void addGlow(Node* window) {
    addPicture(window, addBatch(window, "Interface"), "ready_glow.png", at(0, 0).z(-3))
        ->runAction(
            RepeatForever::create(Sequence::create({ScaleTo::create(0.5f, 1.5f), ScaleTo::create(0.5f, 1)})));
}

// Six steps of 0.1 seconds swing ever less around the normal size, then the icon rests for a
// second, so a round takes 1.6 seconds. The last step must be 1.0, or the icon would rest at a
// wrong size.
static void pulse(Node* icon) {
    std::vector<engine::TimedAction*> steps;
    for (const float scale : {1.15f, 0.85f, 1.1f, 0.9f, 1.05f, 1.0f})
        steps.push_back(ScaleTo::create(0.1f, scale));
    steps.push_back(engine::Delay::create(1));
    icon->runAction(RepeatForever::create(Sequence::create(steps)));
}

void Chest::showAfterOpening() { callLater(kOpeningSeconds, instance(), &Chest::show); }

void Chest::show() { WindowManager::instance()->addWindow(this); }

Chest::Chest() : chest_(UserController::instance()->getChestData()) {
    setCascadeOpacityEnabled(true);
    animation_ = addOpenChest(this);
    addGlow(this);
    addSunbeams(this, -2);
    addRewardIcons();
}

void Chest::addRewardIcons() {
    Batch* const batch = addBatch(this, "Icons");
    // Both icons go to the same point, and only the one added last pulses: the money when the
    // chest holds money, otherwise the resource.
    Node* last = nullptr;
    if (chest_.resource.id >= 1 && chest_.resource.count >= 1) {
        const std::string icon = resourceIcon(chest_.resource.id);
        if (icon.empty()) return reportError("Icon for drop not foound!");
        last = addPicture(this, batch, icon, at(0, 0));
    }
    if (chest_.money.getCount() > 0) {
        const bool isBrilliants = chest_.money.getType() == Money::Brilliants;
        last = addPicture(this, batch, isBrilliants ? "large_brill.png" : "large_coin.png", at(0, 0));
    }
    if (last) pulse(last);
}

void Chest::touchesBegan(const engine::TouchSet&) {
    if (ChestMapObject* const chest = ChestMapObject::instance()) chest->collectChest();
    closeChest();
}

bool Chest::onBackKey() { return buttonsController->getIsActive(); }

// With the money at 0 neither way of closing pays any. isPaidOut_ stays false, so that a touch can
// still close a window that is already open.
void Chest::forgetReward() {
    chest_ = {};
    // It has not opened yet, and a reload would cancel the call that opens it.
    if (!WindowManager::instance()->containsWindow(this)) discard();
}

// The server has paid already.
void Chest::safeRemove() {
    // The flag is set even when there is no money, because exchange runs before the count is
    // checked.
    if (!std::exchange(isPaidOut_, true) && chest_.money.getCount() != 0)
        UserController::instance()->addMoney(chest_.money);
    FarmWindow::safeRemove();
}

void Chest::closeChest() {
    // Further touches while the window closes stop here. Setting the flag before the drops start
    // also keeps safeRemove from adding the same money again.
    if (std::exchange(isPaidOut_, true)) return;
    DropController& drops = *DropController::instance();
    if (chest_.resource.count != 0) drops.displayDropResource(chest_.resource, {}, 0);
    if (chest_.money.getCount() != 0) {
        drops.displayDropMoney(chest_.money, {}, 0);
        if (chest_.money.getType() == Money::Brilliants)
            FacebookShareController::instance()->share(ShareChestOpenedDiamonds, "", ShareAsksPlayer);
    }
    // The pointer is null when the skeleton could not be created.
    if (animation_) animation_->isPaused = true;
    clcClose(this);
}
