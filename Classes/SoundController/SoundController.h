#pragma once

#include "NQ/NQSingleton.h"

#include <string>

// Decides what may sound.
class SoundController : public NQSingleton<SoundController> {
public:
    // The player's switch "SoundOn".
    bool isSoundEnabled() const;
    // Plays the effect "NAME.ogg" once.
    void playSound(const std::string& name);
};
