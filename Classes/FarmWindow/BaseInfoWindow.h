#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"

// A list of explanations: rows of a text with an optional picture on its left.
class BaseInfoWindow : public HeaderWindow {
public:
    // In the units of big devices.
    void initialization(int width, int height, const std::string& title);
    // Does nothing before the initialization. The picture may be null.
    void addItem(engine::Sprite* picture, const std::string& text, const std::string& font);

    // The space above each row to come, in points.
    virtual float getVerticalIndent() const { return verticalIndent; }
    virtual void setVerticalIndent(float indent) { verticalIndent = indent; }

protected:
    engine::Ref<ScrollView2> scrollView;
    int margin = 0;
    int itemCount = 0;
    float verticalIndent = 0;
};
