#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"

// Asks whether the player really means to give something away.
class GoodsWarning : public HeaderWindow {
public:
    virtual void onYes(Node* sender) = 0;
    virtual void onNo(Node* sender) { clcClose(sender); }

protected:
    void initWarning(const std::string& text, int resourceId);
    void initWarning(const std::string& text, const char* group, const std::string& picture);
};
