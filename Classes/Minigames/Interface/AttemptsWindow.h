#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "EngineExtensions/Layout/Placement.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"

#include <string>
#include <vector>

// Base of the windows that list packs of attempts. Places in the list count from its upper left corner, y up.
class AttemptsWindow : public HeaderWindow {
protected:
    // The widths of the texts that all rows leave room for.
    struct Widest {
        float count = 0;
        float time = 0;
    };
    // Its nodes, and the sum of the widths of its bubble, its two captions and its count.
    struct Row {
        std::vector<Node*> pieces;
        float width = 0;
    };

    // In the units of big devices.
    void initList(int width, int height, const std::string& title);
    void addToList(Node* node, const Placement& place);
    static float widthOf(const std::string& text);
    float bubbleLength(const Widest& widest) const;
    // "Attempts: 2  Expires in: 7 d", from right to left.
    Row addRow(int count, const std::string& time, const Widest& widest, engine::Point rightEnd);
    void addSeparator(float y);
    static void moveLeft(const Row& row, float distance);

    engine::Ref<ScrollView2> list;
    float listWidth = 0;
};
