/*
 * Lays out a framed window whose inner frame holds a scrolling list, with optional room for a
 * footer. The list exists only after initFrame.
 */
#include "Classes/FarmWindow/ListWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"

#include <cmath>

ListWindow::ListWindow() : batch(addBatch(this, "Interface")) {}

void ListWindow::initFrame(const std::string& title, float footerHeight) {
    WindowFrame frame(this, batch, static_cast<int>(byDevice(1640)));
    plankHeight = frame.plankHeight;
    windowHeight = std::trunc(frame.width * 44 / 80);
    frame.addOutline(title, windowHeight);
    setWindowRect({-frame.width / 2, -windowHeight / 2, frame.width, windowHeight});

    const float margin = static_cast<float>(frame.margin);
    const float width = frame.width - 2 * margin;
    const float height = windowHeight - 3 * margin - plankHeight - footerHeight;
    // For height 880, margin 10, plank 90 and footer 100, the frame is 660 high and centred at 0,
    // which leaves 110 below it: footer plus margin.
    const Placement middle = at(0, (footerHeight - margin - plankHeight) / 2).whole();
    addSkin(this, Skin::Frame, width, height, middle.z(Skin::kFrameZOrder));
    list = addTo(this, ScrollView2::create({width - 4 * margin, height - margin}, ScrollVertical), middle);
}
