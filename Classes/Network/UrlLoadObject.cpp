/*
 * Passes each outcome of a download to the target's method together with the user data, provided
 * the target still lives and a callback was set.
 */
#include "Classes/Network/UrlLoadObject.h"

void UrlLoadObject::runComplete() const {
    if (target_ && complete_) (target_.get()->*complete_)(buffer_, userData_.get());
}

void UrlLoadObject::runError() const {
    if (target_ && error_) (target_.get()->*error_)(url_, userData_.get());
}

void UrlLoadObject::runProgress(float progress) const {
    if (target_ && progress_) (target_.get()->*progress_)(progress, userData_.get());
}
