/*
 * Holds the small pieces that the minigame windows share: a button's usable look, the veil over
 * locked choices, and the strip and text of a countdown.
 */
#include "Classes/Minigames/Interface/MinigameWidgets.h"

#include "Classes/Utils/Utils.h"
#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"
#include "NQ/Localization/Phrase.h"
#include "engine/node/ColorLayer.h"

#include <cstdint>

void setUsable(ScaleButton& button, bool usable) {
    const std::uint8_t opacity = usable ? 255 : 100;
    button.setIsEnabled(usable);
    // Limit and opacity get the same value, 255 or 100, so a later call with true undoes both.
    button.setOpacityLimit(opacity);
    button.setOpacity(opacity);
}

engine::ColorLayer* makeVeil(engine::Size size) {
    constexpr engine::ColorAlpha color{255, 226, 126, 178};
    engine::ColorLayer* const veil = engine::ColorLayer::create(color, size);
    // Also when its window fades in.
    veil->setOpacityLimit(color.a);
    return veil;
}

GroupSprite3x* makeTimeBubble(float length) {
    GroupSprite3x* const bubble = GroupSprite3x::create("square_bubble", length);
    bubble->setColor({255, 127, 0});
    return bubble;
}

std::string timeUntilFreeGame(int seconds) {
    // Zero and negative times both read as free now; 1 is still shown as a time.
    return seconds > 0 ? Utils::getTimeStrCompact(seconds, true) : phrase("minigame_free_now");
}
