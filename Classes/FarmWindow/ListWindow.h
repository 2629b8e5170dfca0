#pragma once

#include "Classes/FarmWindow/FarmWindow.h"

#include <string>

class Batch;
class ScrollView2;

// A wide framed window around a list that scrolls. A tap outside closes it.
class ListWindow : public FarmWindow {
public:
    ListWindow();
    void clickOutsideWindow() override { clcClose(this); }

protected:
    // The list leaves so much room free below it.
    void initFrame(const std::string& title, float footerHeight = 0);

    // The atlas group "Interface".
    Batch* const batch;
    ScrollView2* list = nullptr;
    float plankHeight = 0;
    float windowHeight = 0;
};
