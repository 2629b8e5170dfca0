#pragma once

#include "Classes/FarmWindow/ListWindow.h"

// Tells what the game is about.
class InfoDialog : public ListWindow {
public:
    static void show();
    void initialization();
};
