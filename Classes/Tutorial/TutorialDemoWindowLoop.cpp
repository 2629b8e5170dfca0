/*
 * Plays the demonstration round after round as a chain of timed actions, where the end of one
 * stage calls the next. startAnimation resets the hand and the pieces, the numbered stages branch
 * by mode_, and the shorter scenes jump ahead to onCompleteStep7, which pauses and starts over.
 * Where several nodes move side by side, one of them carries the link to the next stage. The ring,
 * the arrows, the clock and the fan are made in the first round that needs them and used again.
 * The scene must be complete before the loop starts.
 */
#include "Classes/Tutorial/TutorialDemoWindow.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Icons.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"
#include "Classes/MainMap/MapObjects/WaterClock.h"
#include "Classes/MainMap/Rain/Rain.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"
#include "engine/sprite/RadialTimer.h"

#include <cmath>
#include <initializer_list>
#include <numbers>

using namespace engine;

// Places are in the units of big devices.
static Point spot(float x, float y) { return {byDevice(x), byDevice(y)}; }

// The actions follow one another; what is run on another node in the same stage goes on beside
// them.
static void run(Node* node, std::initializer_list<TimedAction*> actions) {
    node->runAction(Sequence::create(actions));
}
static TimedAction* rest(float seconds) { return Delay::create(seconds); }
static TimedAction* glide(float seconds, Point to) { return MoveTo::create(seconds, to); }
// Scales are absolute, so a lift gives exactly 1 again, however often the hand was pressed.
static TimedAction* press(float seconds = 0.1f) { return ScaleTo::create(seconds, 0.7f); }
static TimedAction* lift(float seconds = 0.1f) { return ScaleTo::create(seconds, 1); }
static TimedAction* vanish() { return FadeOut::create(0.1f); }

// A null stage gives a call that does nothing. The action holds a bare pointer to the window, so
// it should run only on the window or its own nodes.
TimedAction* TutorialDemoWindow::then(Stage stage) {
    return Call::create([this, stage](Node*) {
        if (stage) (this->*stage)();
    });
}

// --- The stages ---

void TutorialDemoWindow::startAnimation() {
    // Without this, DemoNone would fall into the branch for beds and yard.
    if (mode_ < DemoSowing || mode_ > DemoRain) return;
    // The last round may have left the hand faded out and still pressed, at a scale of 0.7.
    hand_->stopAllActions();
    hand_->setPosition(spot(-200, -60));
    hand_->setOpacity(255);
    hand_->setScale(1);

    if (mode_ == DemoMoving) {
        demoAnimations_.front()->setPosition({byDevice(-100), byDevice(-110, -55, -28)});
        // No lift follows the press: the hand stays down while the ring fills and while it carries
        // the decoration, until onCompleteStep3.
        run(hand_,
            {rest(0.2f), glide(0.2f, spot(-100, -80)), press(), then(&TutorialDemoWindow::showLongPress)});
    } else if (mode_ == DemoRain) {
        demoAnimations_.front()->playAnimation("phase_2", false);
        rainCloud_->setPosition(spot(-200, -200));
        run(hand_,
            {rest(0.2f), glide(0.2f, spot(-200, 260)), press(), then(&TutorialDemoWindow::onCompleteStep1)});
    } else {
        // Undoes the last round: sown plants are hidden until workOnBed shows them, harvested ones
        // return to phase_4, and the animals are hungry again.
        for (SkeletAnimation* const piece : demoAnimations_) {
            if (mode_ == DemoSowing) {
                piece->setOpacity(0);
            } else {
                piece->playAnimation(mode_ == DemoHarvest ? "phase_4" : "hungry", false);
            }
        }
        run(hand_, {rest(0.2f), glide(0.2f, {}), press(), rest(0.1f), lift(),
                    then(&TutorialDemoWindow::onCompleteStep1)});
    }
}

void TutorialDemoWindow::showLongPress() {
    if (!longPressRing_) {
        longPressRing_ =
            addTo(this, RadialTimer::create(makePicture(interfaceAtlas_, "round_progress_full.png")),
                  at(byDevice(-100), byDevice(-20, -10, -4)));
    }
    longPressRing_->setVisible(true);
    // The ring is still full from the round before.
    longPressRing_->setPercentage(0);
    run(longPressRing_,
        {ProgressFromTo::create(0.5f, 0, 100), rest(0.1f), then(&TutorialDemoWindow::onCompleteStep1)});
}

// What was touched answers.
void TutorialDemoWindow::onCompleteStep1() {
    constexpr Stage next = &TutorialDemoWindow::onCompleteStep2;
    // Four is enough for one round: sowing spends 1 on each of three beds and feeding spends 3 at
    // once, so both end with 1 left. The other scenes show no count.
    fanCount_ = mode_ == DemoSowing || mode_ == DemoFeeding ? 4 : SowingButton::kNone;
    if (mode_ == DemoHarvest) {
        const NQ::NQAmfCpp* const bed = demoObject_->getArtikulData();
        // Without the catalogue's data the chain ends here, as no further stage is started.
        if (!bed) return;
        addInFan(0, fanCount_, DataHolder::instance()->getGraphicNameById(bed->at("tool_icon").intValue()),
                 {}, next);
    } else if (mode_ == DemoMoving) {
        longPressRing_->setVisible(false);
        addInFan(0, fanCount_, "btn_move_to_storage.png", spot(-100, -80), next);
        // Only one of the two tools may carry the next stage, or it would run twice.
        addInFan(1, fanCount_, "btn_rotate.png", spot(-100, -80), nullptr);
        showArrows();
    } else if (mode_ == DemoRain) {
        rainCloud_->touchCloud(true);
        // Hand and cloud both go 360 to the right, from -200 to 160, in the same time, so the
        // cloud keeps under the hand.
        run(hand_, {rest(0.2f), glide(0.6f, spot(160, 260)), then(next)});
        run(rainCloud_, {rest(0.2f), glide(0.6f, spot(160, -200))});
    } else {
        addInFan(0, fanCount_, recipeIcon(demoRecipeId_), {}, next);
    }
}

// The hand takes the tool, or carries the decoration; the watering begins.
void TutorialDemoWindow::onCompleteStep2() {
    constexpr Stage next = &TutorialDemoWindow::onCompleteStep3;
    if (mode_ == DemoMoving) {
        run(this, {rest(0.2f), then(&TutorialDemoWindow::hideTools)});
        // Hand, decoration and arrows must move alike. On big devices the hand goes from (-100,
        // -80) to (160, 100) and the decoration from (-100, -110) to (160, 70): 260 across and 180
        // up for both.
        run(hand_, {rest(0.2f), glide(0.4f, spot(160, 100)), then(next)});
        run(demoAnimations_.front(), {rest(0.2f), glide(0.4f, truncated(spot(160, 70)))});
        run(moveArrows_, {rest(0.2f), glide(0.4f, spot(160, 100))});
    } else if (mode_ == DemoRain) {
        if (!waterClock_) {
            waterClock_ = addTo(this, WaterClock::create(), at(spot(160, -160)).z(5));
            // Here it is not on the map, which has one size on all devices.
            waterClock_->setScale(1);
        }
        waterClock_->show(0, 3);
        // Nothing moves here, so the window itself carries the wait. The plant changes after 1
        // second and again 2 seconds later.
        run(this, {rest(1), then(next)});
    } else {
        // The tool and its pointer fly equally long, so the tool has reached its place when the
        // hand sets out for it.
        run(hand_, {glide(0.3f, getFirstTool()->getPosition()), press(0.2f), then(next)});
    }
}

// The tool goes to the first bed or the yard.
void TutorialDemoWindow::onCompleteStep3() {
    constexpr Stage next = &TutorialDemoWindow::onCompleteStep4;
    if (mode_ == DemoMoving) {
        run(hand_, {lift(), glide(0.1f, spot(240, 0)), press(), then(next)});
    } else if (mode_ == DemoRain) {
        demoAnimations_.front()->playAnimation("phase_3", false);
        run(this, {rest(2), then(next)});
    } else {
        // The tool and the hand run separate sequences with equal times and the same goal, which
        // makes the hand seem to carry it. Change them in pairs.
        run(selectTool(0), {rest(0.2f), glide(0.4f, spot(40, 40)), then(next)});
        run(hand_, {rest(0.2f), glide(0.4f, spot(40, 40))});
    }
}

// The first bed, the animals, or the end of the shorter scenes.
void TutorialDemoWindow::onCompleteStep4() {
    if (mode_ == DemoFeeding) {
        for (SkeletAnimation* const animal : demoAnimations_) animal->playAnimation("stay", false);
        spend(static_cast<int>(demoAnimations_.size()));
        run(hand_, {lift(0.3f), then(&TutorialDemoWindow::onCompleteStep5)});
    } else if (mode_ == DemoMoving) {
        moveArrows_->setVisible(false);
        run(hand_, {lift(), vanish(), then(&TutorialDemoWindow::onCompleteStep7)});
    } else if (mode_ == DemoRain) {
        demoAnimations_.front()->playAnimation("phase_4", false);
        rainCloud_->touchCloud(false);
        run(hand_, {lift(), vanish(), then(&TutorialDemoWindow::onCompleteStep7)});
    } else {
        // The tool has just reached the first bed, so the work comes before it leaves for the
        // second. The next stage does the same one bed further on.
        workOnBed(0);
        run(getFirstTool(), {glide(0.3f, spot(160, 100)), then(&TutorialDemoWindow::onCompleteStep5)});
        run(hand_, {glide(0.3f, spot(160, 100))});
    }
}

// The second bed, or the end of the feeding.
void TutorialDemoWindow::onCompleteStep5() {
    if (mode_ == DemoFeeding) {
        // It is only made invisible, as addInFan shows the same button again in the next round.
        getFirstTool()->setOpacity(0);
        run(hand_, {vanish(), rest(1), then(&TutorialDemoWindow::onCompleteStep7)});
    } else {
        workOnBed(1);
        run(getFirstTool(), {glide(0.3f, spot(280, 40)), then(&TutorialDemoWindow::onCompleteStep6)});
        run(hand_, {glide(0.3f, spot(280, 40)), vanish()});
    }
}

// The third bed.
void TutorialDemoWindow::onCompleteStep6() {
    // Sowing goes straight on to the pause. The harvest hands the last stage to the third plant's
    // animation as a callback, which is why it doesn't use workOnBed here.
    if (mode_ == DemoSowing) {
        workOnBed(2);
        onCompleteStep7();
    } else {
        demoAnimations_[2]->playAnimation(
            "phase_5", true, BoundCallCreator::create(this, &TutorialDemoWindow::onCompleteStep7));
    }
    // onCompleteStep7 only schedules the next round, 0.7 seconds later, so the tool is hidden well
    // before addInFan shows it again.
    getFirstTool()->setOpacity(0);
}

void TutorialDemoWindow::onCompleteStep7() {
    // Closing has emptied demoAnimations_ through removeScene, and another round would reach for
    // its pieces.
    if (!closed) run(this, {rest(0.7f), then(&TutorialDemoWindow::startAnimation)});
}

void TutorialDemoWindow::workOnBed(std::size_t index) {
    SkeletAnimation* const plant = demoAnimations_[index];
    // A harvest costs nothing, and its fan has no count to lower.
    if (mode_ == DemoHarvest) return plant->playAnimation("phase_5", true);
    plant->playAnimation("phase_1", false);
    plant->setOpacity(255);
    spend(1);
}

// Used for sowing and feeding alone, where fanCount_ is a real count.
void TutorialDemoWindow::spend(int times) {
    displaySowingCosts(times);
    fanCount_ -= times;
    getFirstTool()->setSowingItemsCount(fanCount_, 1);
}

void TutorialDemoWindow::displaySowingCosts(int times) {
    if (WindowManager::instance()->containsWindow(this)) return;
    DropController::instance()->displayCostAnimation(
        RecipeData::instance()->getRecipeForId(demoRecipeId_)->getCosts(), times,
        getFirstTool()->getPosition(), nullptr);
}

void TutorialDemoWindow::showArrows() {
    if (!moveArrows_) {
        // One node holds the four arrows, so a single move carries them all. Each is anchored at
        // the corner nearest the middle and extends outwards: on big devices the first has its
        // lower left corner at (60, 60).
        moveArrows_ = addTo(this, Node::create(), at(0, 0));
        const float across = byDevice(60);
        const float up = byDevice(60, 30, 16);
        addPicture(moveArrows_, interfaceAtlas_, "arrow_move_1.png", at(across, up).anchor(0, 0));
        addPicture(moveArrows_, interfaceAtlas_, "arrow_move_2.png", at(across, 0).anchor(0, 1));
        addPicture(moveArrows_, interfaceAtlas_, "arrow_move_3.png", at(-across, 0).anchor(1, 1));
        addPicture(moveArrows_, interfaceAtlas_, "arrow_move_4.png", at(-across, up).anchor(1, 0));
    }
    // The last round left them hidden at (160, 100).
    moveArrows_->setPosition(spot(-100, -80));
    moveArrows_->setVisible(true);
}

// --- The fan ---

void TutorialDemoWindow::addInFan(std::size_t index, int count, const std::string& picture, Point center,
                                  Stage onDone) {
    // A tool is made when its index first comes up and used again later. New indexes must come in
    // order, 0 before 1, or the access below would go past the end.
    if (index == fanItems_.size()) {
        Sprite* const icon = addPicture(iconsAtlas_, picture, at(0, 0).z(100));
        fanItems_.push_back(addTo(this,
                                  SowingButton::create(interfaceAtlas_, icon, demoRecipeId_, count != 0,
                                                       SowingButton::kNone, NoTool, this, {}),
                                  at(0, 0).z(500)));
        fanArrows_.push_back(addPicture(interfaceAtlas_, "item_arrow.png", at(0, 0)));
    }
    // The tools stand on an arc around the center, 400 away on big devices. The first, at 150
    // degrees, lands at about (-346, 200) from it, the second, at 120 degrees, at about (-200,
    // 346).
    const float degrees = 150 - 30 * static_cast<float>(index);
    const float radians = degrees * std::numbers::pi_v<float> / 180;
    const Point offset = Point{std::cos(radians), std::sin(radians)} * byDevice(400);
    const float delay = 0.05f * static_cast<float>(index);

    SowingButton* const item = fanItems_[index];
    // From here on the tool is set back, as the last round left it in use, moved or faded.
    item->setSowingMode(false);
    item->setPosition(center);
    item->setOpacity(255);
    if (count >= 0) item->setSowingItemsCount(count, 1);
    run(item, {rest(delay), Parallel::create({glide(0.1f, center + offset), ScaleTo::create(0.1f, 1)})});

    Sprite* const pointer = fanArrows_[index];
    pointer->setRotation(270 - degrees);
    pointer->setScale(0);
    pointer->setPosition(center);
    pointer->setOpacity(255);
    // The pointer stops at two thirds of the way, about 267 of 400, between the center and the
    // tool. Its sequence also reports that the fan is open.
    run(pointer,
        {rest(delay), Parallel::create({glide(0.1f, center + offset / 1.5f), ScaleTo::create(0.1f, 1)}),
         then(onDone)});
}

SowingButton* TutorialDemoWindow::selectTool(int index) {
    // For -1 no tool matches, so all of them fade. Any other index must be of a tool that addInFan
    // has made.
    SowingButton* const tool = index < 0 ? nullptr : fanItems_[static_cast<std::size_t>(index)];
    for (SowingButton* const item : fanItems_) {
        if (item == tool) {
            item->setSowingMode(true);
        } else {
            item->runAction(vanish());
        }
    }
    for (Sprite* const pointer : fanArrows_) pointer->runAction(vanish());
    return tool;
}
