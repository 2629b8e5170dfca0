#pragma once

#include "NQ/NQSingleton.h"

// Leads a new player through his first minutes.
class TutorialManager : public NQSingleton<TutorialManager> {
public:
    bool isActive() const;
};
