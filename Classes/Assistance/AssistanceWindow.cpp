/*
 * Builds the popup for a full barn or silo and leads the player on to the expansion. The stored
 * type picks the text, the fill shown on the bar and the building's picture. The layout is
 * measured from both ends: text and bar hang from the top, the button stands at the bottom, and
 * the building takes the room left between them. The building's animation waits until the window
 * has opened and is paused again when it closes.
 */
#include "Classes/Assistance/AssistanceWindow.h"

#include "Classes/Barn/BarnSilo.h"
#include "Classes/Barn/StorageBar.h"
#include "Classes/Barn/StorageFill.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/BarnMapObject.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/SiloMapObject.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "EngineExtensions/Skins/SkinPicture.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Motion.h"

static constexpr int kBarZOrder = 100;

// It points up.
static void addBobbingArrow(engine::Node* window, float right, float top) {
    engine::Sprite* const arrow = skinPicture("tutorial_arrow.png");
    const auto [width, height] = arrow->getContentSize();
    arrow->setFlipY(true);
    addTo(window, arrow, at(right - width / 2, top).anchor(0.5f, 1));
    const auto move = [](float y) {
        return engine::EaseInOut::create(engine::MoveBy::create(0.3f, {0, y}), 2);
    };
    // Both moves are relative and cancel out, so the arrow is back at its start after 0.6 seconds
    // and doesn't drift.
    arrow->runAction(
        engine::RepeatForever::create(engine::Sequence::create({move(-0.1f * height), move(0.1f * height)})));
}

void AssistanceWindow::show(AssistanceType type) {
    if (existing()) return;
    AssistanceWindow* const window = instance();
    window->initWithType(type);
    showOrDiscard(window);
}

void AssistanceWindow::initWithType(AssistanceType type) {
    // Stored before anything is added, since isSilo() reads it for the phrase, the fill and the
    // building.
    assistanceType_ = type;
    initWithSize(1022, 1136);
    setTitle(phrase("hint"));
    const auto [width, height] = innerSize;
    const float gap = 2 * frameMargin;

    // Heights count from the window's middle: height / 2 is the top edge, -height / 2 the bottom
    // one.
    const float textY = height / 2 - gap;
    const HtmlLabel* const text =
        addLabel(this, centered(phrase(isSilo() ? "silo_is_full_hint" : "barn_is_full_hint")),
                 Font::Description, at(0, textY).anchor(0.5f, 1), 0.8f * width);

    const StorageFill fill(isSilo() ? "silo" : "barn");
    const float barY = textY - text->getContentSize().height - gap;
    StorageBar* const bar = addTo(this, StorageBar::create(StorageProgressPlain, byDevice(968)),
                                  at(0, barY).anchor(0.5f, 1).z(kBarZOrder));
    bar->setValue(fill.ratio());
    const engine::Size barSize = bar->getContentSize();
    addLabel(this, fill.text(), Font::Default,
             at(-0.1f * barSize.width, barY - barSize.height / 2).z(kBarZOrder));

    const float buttonY = gap - height / 2;
    const ButtonText* const button = addButton(this, &AssistanceWindow::onButton, batch, "ambar_btn.png",
                                               phrase("expand_capacity"), at(0, buttonY).anchor(0.5f, 0));
    // Comes after text, bar and button, because their measured heights bound the room for the
    // building.
    addBuilding(buttonY + button->getHeight() + gap, barY - barSize.height - gap);
    addBobbingArrow(this, width / 2 - 6 * frameMargin, barY - barSize.height - gap);
}

void AssistanceWindow::addBuilding(float bottom, float top) {
    const MapController& map = *MapController::instance();
    const std::string name = isSilo() ? map.getSiloAnimationName() : map.getBarnAnimationName();
    SkeletAnimation* const building = name.empty() ? nullptr : SkeletAnimation::create(name);
    // Without a name or a skeleton the window goes without a building, and storageAnimation_ stays
    // empty, which is why windowOpened and clcClose test it.
    if (!building) return;
    building->playAnimation("default", false);
    building->isPaused = true;
    // A room 400 high and a frame 500 high give a scale of 0.8.
    building->setScale((top - bottom) / building->frame().size.height);
    const engine::Point middle{-0.1f * innerSize.width, (bottom + top) / 2};
    storageAnimation_ = addTo(this, building, at(middle - building->getScaledFrame().origin));
}

void AssistanceWindow::windowOpened() {
    if (SkeletAnimation* const building = storageAnimation_.get()) building->isPaused = false;
    if (SowingFan* const fan = SowingFan::existing()) fan->hideSowingFan();
    FarmWindow::windowOpened();
}

void AssistanceWindow::clcClose(Node* sender) {
    if (SkeletAnimation* const building = storageAnimation_.get()) building->isPaused = true;
    FarmWindow::clcClose(sender);
}

void AssistanceWindow::onButton(Node* sender) {
    const MapController& map = *MapController::instance();
    // The cast gives both branches of the conditional one common pointer type.
    StorageMapObject* const building =
        isSilo() ? static_cast<StorageMapObject*>(map.getSilo()) : map.getBarn();
    // With no building on the map the press does nothing and the window stays open.
    if (!building) return;
    building->onClick(nullptr);
    BarnSilo::instance()->initAsExpand();
    clcClose(sender);
}
