/*
 * Shows and closes the one shared spinner: show() does nothing while a circle exists, and hide()
 * nothing when there is none.
 */
#include "Classes/LoadingCircle/LoadingCircle.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"

LoadingCircle::LoadingCircle() {
    engine::Sprite* const spinner = addPicture(addBatch(this, "Transparent"), "loader2.png", at(0, 0));
    spinner->setOpacity(0);
    spinner->runAction(engine::FadeIn::create(0.2f));
    // 250 degrees in 0.7 seconds make a full turn in about a second.
    spinner->runAction(engine::RepeatForever::create(engine::RotateBy::create(0.7f, 250)));
}

void LoadingCircle::show() {
    if (!existing()) WindowManager::instance()->addWindow(instance());
}

void LoadingCircle::hide() {
    if (LoadingCircle* const circle = existing()) circle->clcClose(nullptr);
}
