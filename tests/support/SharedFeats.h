#pragma once

#include "Classes/SocialNetwork/FacebookShareController.h"
#include "NQ/NQSettings.h"
#include "tests/support/GameTables.h"

#include <string>
#include <vector>

// Notes the feats that the game offers to tell the player's friends of; none is posted. A feat that may be
// told only once leaves a mark in the settings, so here all are such. The test needs TestFolders for them.
class SharedFeats {
public:
    SharedFeats() {
        NQ::NQAmfCpp table;
        for (int action = ShareLevelUp;; ++action) {
            const std::string type =
                FacebookShareController::getActionType(static_cast<FacebookShareAction>(action));
            if (type.empty()) break;
            table[std::to_string(action)] =
                Record{{"actionType", type}, {"isActive", 1}, {"frequency", "single"}};
        }
        setTable(&DataHolder::facebookOpenGraph, table);
    }

    // Those since the last time, each once.
    std::vector<FacebookShareAction> take() const {
        NQ::NQSettings& settings = *NQ::NQSettings::instance();
        std::vector<FacebookShareAction> actions;
        const NQ::NQAmfCpp marks = settings.objectForKey(kMarks);
        for (const auto& [mark, isSet] : marks)
            actions.push_back(static_cast<FacebookShareAction>(std::stoi(mark)));
        settings.setObject(Record{}, kMarks);
        return actions;
    }

private:
    static constexpr const char* kMarks = "FacebookShareControllerSettings";
};
