#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"

#include <initializer_list>
#include <string>

// What the menu of settings and its pages share: their size, and rows of wide buttons.
class SettingsPage : public HeaderWindow {
public:
    static ScaleButton* buttLabel(FarmWindow* window, Batch* group, int y, NodeSelector handler,
                                  const char* iconName, const std::string& text, bool enabled);

protected:
    struct Row {
        const char* phraseId;
        const char* icon;
        NodeSelector handler;
        bool enabled = true;
    };

    void initPage(const char* titleId);
    // From the top, or from so much below it.
    void addRows(std::initializer_list<Row> rows, float indent = 0);
    void addBackRow();
    void addBackRow(float y);

    float rowHeight() const;
    int rowY(int row, float indent = 0) const;
};
