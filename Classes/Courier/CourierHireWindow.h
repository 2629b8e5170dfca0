#pragma once

#include "Classes/Courier/CourierBaseWindow.h"
#include "Classes/GameLogic/Money.h"

#include <vector>

// The terms on which the courier can be hired.
class CourierHireWindow : public CourierBaseWindow {
public:
    CourierHireWindow();
    void onClick(Node* button) override;

private:
    struct Term {
        int seconds;
        Money price;
    };

    std::vector<Term> employTypes_; // by the tags of their buttons
};
