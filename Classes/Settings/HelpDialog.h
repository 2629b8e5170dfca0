#pragma once

#include "Classes/FarmWindow/ListWindow.h"

// Questions and answers, with a way to the support.
class HelpDialog : public ListWindow {
public:
    static void show();
    void initialization();

    void onReport(Node* sender);
    // For buttons that a platform may add.
    void onForums(Node*) {}
    void onUpdates(Node*) {}
};
