/*
 * Creates the speaking figures for windows and takes them away. The model's name gets a suffix for
 * the device's size, and the caller keeps the returned pointer until it hands it back for removal.
 */
#include "Classes/Dialog/Portrait.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/NQDefine.h"

#include <utility>

SkeletAnimation* addPortrait(engine::Node* parent, const std::string& model, const Placement& place) {
    if (model.empty()) return nullptr;
    SkeletAnimation* const figure =
        SkeletAnimation::create(model + NQDefine::choose("_big", "_med", "_small"));
    if (figure) addTo(parent, figure, place)->playAnimation("default", false);
    return figure;
}

void removePortrait(SkeletAnimation*& figure) {
    if (!figure) return;
    figure->isPaused = true;
    // The caller's pointer is cleared before the node is removed, so it never points to a figure
    // that is gone.
    std::exchange(figure, nullptr)->removeFromParent();
}

std::string portraitOfGuest(int guestId) {
    const DataHolder& data = *DataHolder::instance();
    return data.getGraphicNameById(data.getGuestById(guestId)->at("model").toStr());
}
