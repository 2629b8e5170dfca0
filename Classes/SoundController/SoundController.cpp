#include "Classes/SoundController/SoundController.h"

#include "NQ/NQSettings.h"
#include "engine/audio/Audio.h"

bool SoundController::isSoundEnabled() const { return NQ::NQSettings::instance()->boolForKey("SoundOn"); }

void SoundController::playSound(const std::string& name) {
    if (isSoundEnabled()) engine::audio::playEffect(name + ".ogg");
}
