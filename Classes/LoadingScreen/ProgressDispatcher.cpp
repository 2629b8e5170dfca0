/*
 * Ties an observer's registration to its lifetime, and passes reported progress on to all
 * observers in the order in which they registered.
 */
#include "Classes/LoadingScreen/ProgressDispatcher.h"

ProgressProtocol::ProgressProtocol() { ProgressDispatcher::instance()->addObserver(this); }

ProgressProtocol::~ProgressProtocol() { ProgressDispatcher::instance()->removeObserver(this); }

void ProgressDispatcher::addLoadingProgress(float delta) {
    // No observer may come or go during this walk, as that would change the vector under it.
    for (ProgressProtocol* const observer : observers_) observer->addLoadingProgress(delta);
}

void ProgressDispatcher::setLoadingProgress(float value) {
    for (ProgressProtocol* const observer : observers_) observer->setLoadingProgress(value);
}

float ProgressDispatcher::getLoadingProgress() const {
    return hasObservers() ? observers_.front()->getLoadingProgress() : 0;
}
