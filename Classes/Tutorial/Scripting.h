#pragma once

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/Tutorial/Lessons.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/UserController.h"
#include "NQ/Localization/Phrase.h"

#include <memory>
#include <string>

// The words in which the phases are written.
namespace lesson {

using Do = TutorialManager;

// Seconds before the first step.
inline constexpr float kPause = 0.5f;

inline std::string words(int number) { return phrase("tutorial_phrase_" + std::to_string(number)); }

// What the tutor adds when he is tapped.
inline std::string moreWords(int number) { return phrase("tutorial_extend_" + std::to_string(number)); }

// On the farm that is shown; null for none.
inline std::shared_ptr<MapObjectDataBase> lastObjectOf(int artikulId) {
    std::shared_ptr<MapObjectDataBase> last;
    for (const auto& [id, record] : *UserController::instance()->getMapObjects()) {
        if (record->getArtikulId() == artikulId) last = record;
    }
    return last;
}

}
