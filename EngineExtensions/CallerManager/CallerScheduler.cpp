/*
 * Feeds each frame's seconds to CallerManager::tick through one node that startScheduler makes and
 * stopScheduler lets go.
 */
#include "EngineExtensions/CallerManager/CallerScheduler.h"

#include "EngineExtensions/CallerManager/CallerManager.h"

CallerScheduler* CallerScheduler::instance_ = nullptr;

CallerScheduler* CallerScheduler::startScheduler(engine::Node* parent) {
    if (instance_) return instance_;
    instance_ = new CallerScheduler;
    if (parent) parent->addChild(instance_);
    instance_->scheduleUpdate();
    return instance_;
}

void CallerScheduler::stopScheduler() {
    if (!instance_) return;
    instance_->removeFromParent();
    // Gives back the creation reference; if it was the last, the destructor clears instance_ and a
    // later start makes a new node.
    instance_->release();
}

CallerScheduler::~CallerScheduler() { instance_ = nullptr; }

void CallerScheduler::update(float seconds) { CallerManager::instance()->tick(seconds); }
