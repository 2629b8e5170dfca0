/*
 * Keeps one slot of a factory's queue on screen: a background, a recipe picture or a preview or
 * the text for an empty place, and in slot 1 a countdown. Pictures may be children of the button
 * or of another node, so replacePicture() swaps them, placePictures() moves the foreign ones after
 * each change of transform, and the destructor takes them out.
 */
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingSlotButton.h"

#include "Classes/UserController/ServerTime.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/ErrorReport.h"
#include "NQ/Localization/Phrase.h"

using namespace engine;

// Behind the fan, so that a bubble is placed by the touch that makes it.
static constexpr int kHintPriority = 1;

SowingSlotButton* SowingSlotButton::create(Batch* batch, int slot, int doneTime, Sprite* picture,
                                           int recipeId) {
    if (doneTime < 0) reportError("ERROR: harvesting time in 1 slot < 0!!");
    Sprite* const background =
        addPicture(batch, slot == 1 ? "big_production_slot.png" : "production_slot.png", at(0, 0));
    auto* const button = autoreleased(new SowingSlotButton(background, slot, recipeId));
    picture ? button->setSlotImg(picture) : button->showEmptyLabel();
    button->updateSlotDoneTimer(doneTime);
    return button;
}

SowingSlotButton::SowingSlotButton(Sprite* background, int slot, int recipeId)
    : RecipeHint(background, kHintPriority, recipeId), slotBackground_(background),
      slotSize_(background->getContentSize()), slot_(slot) {
    setContentSize(slotSize_);
}

SowingSlotButton::~SowingSlotButton() {
    // A picture that stands under another parent does not go away with this node, so each one is
    // removed by hand.
    for (Sprite* const picture : {slotBackground_.get(), slotImage_.get(), previewImage_.get()})
        if (picture) picture->removeFromParent();
}

// --- Its pictures ---

void SowingSlotButton::setSlotImg(Sprite* picture) {
    replacePicture(slotImage_, picture);
    // A real picture ends the preview. Clearing with null leaves a preview as it is.
    if (picture) replacePicture(previewImage_, nullptr);
}

void SowingSlotButton::setPreviewSlotImg(Sprite* picture) {
    if (slotImage_) reportError("_slotImg added! what about preview you're talking!?");
    replacePicture(previewImage_, picture);
}

void SowingSlotButton::replacePicture(Ref<Sprite>& shown, Sprite* picture) {
    if (shown) shown->removeFromParent();
    shown = picture;
    if (!picture) return;
    // Clearing has returned above, so it does not bring the label back; that takes a call of
    // showEmptyLabel().
    if (emptyLabel_) std::exchange(emptyLabel_, nullptr)->removeFromParent();
    if (!picture->getParent()) addTo(this, picture, at(middleOf(slotSize_)).z(1));
    placePictures();
}

void SowingSlotButton::placePictures() {
    for (Sprite* const picture : {slotBackground_.get(), slotImage_.get(), previewImage_.get()}) {
        // Children move with the button; the others need its place in the parent's coordinates. A
        // button at (100, 50) with its anchor at (0, 0) and a size of 80 by 60 puts them at (140,
        // 80).
        if (picture && picture->getParent() != this)
            picture->setPosition(getPosition() - getAnchorPointInPoints() + middleOf(slotSize_));
    }
}

void SowingSlotButton::transformChanged() {
    RecipeHint::transformChanged();
    placePictures();
}

// --- Its texts ---

void SowingSlotButton::showEmptyLabel() {
    if (emptyLabel_) return;
    emptyLabel_ = addLabel(this, centered(phrase("empty")), Font::Default, at(middleOf(slotSize_)),
                           slotSize_.width * 1.2f);
}

void SowingSlotButton::updateSlotDoneTimer(int doneTime) {
    doneTime_ = doneTime;
    // The label is made once, so later calls for slot 1 don't start a second timer.
    if (slot_ == 1 && !timeLabel_) {
        timeLabel_ = addLabel(this, "", Font::Default, at(middleOf(slotSize_).x, slotSize_.height * 0.125f),
                              slotSize_.width * 4);
        callEvery(1, this, &SowingSlotButton::updateTime);
    }
    updateTime();
}

void SowingSlotButton::updateTime() {
    const int left = secondsUntil(doneTime_);
    if (left > 0 && timeLabel_) timeLabel_->setString(centered(Utils::getTimeStrCompact(left, false)));
}
