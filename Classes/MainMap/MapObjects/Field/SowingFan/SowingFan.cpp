#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"

void SowingFan::hideSowingFan() {
    if (existing() != this) return;
    resetInstance();
    removeFromParent();
    // The reference that its creation gave; the caller may still use it.
    autorelease();
}
