#pragma once

#include "Classes/Minigames/Interface/AttemptsWindow.h"
#include "Classes/Minigames/MinigameDescription.h"
#include "NQ/NQSingleton.h"

// The packs of attempts that are for rent.
class MinigameAttempts : public AttemptsWindow, public NQSingleton<MinigameAttempts> {
public:
    static bool show(const std::string& type);
    using AttemptsWindow::init;
    // False for a type without a description.
    bool init(const std::string& type);

    void onButtonPressed(Node* button);

private:
    void addOffers(float top);

    std::string minigameType_;
    // The tag of an offer's button is its place here, from 1.
    std::vector<AttemptBundle> rentOffers_;
};
